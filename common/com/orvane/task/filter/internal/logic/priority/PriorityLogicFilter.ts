import { FilterData } from '../../../filterInterface/data/FilterData.ts';
import type { LogicFilter } from '../../LogicFilter.ts';

/** Notes have no priority. */
export class PriorityLogicFilter implements LogicFilter {
  constructor(readonly expected: number) {}

  filter({ type, priority }: FilterData): boolean {
    return type !== FilterData.TYPE_NOTE && priority === this.expected;
  }
}
