/*
 * Compares an item's priority with one expected number. `build` makes a separate filter for each
 * number, so several priorities give several filters, and an empty list gives none.
 */
import { FilterData } from '../../../filterInterface/data/FilterData.ts';
import type { LogicFilter } from '../../LogicFilter.ts';

/** Matches one priority. Notes have no priority and never match. */
export class PriorityLogicFilter implements LogicFilter {
  constructor(readonly expected: number) {}

  static build(expected: readonly number[]): PriorityLogicFilter[] {
    return expected.map((priority) => new PriorityLogicFilter(priority));
  }

  filter({ type, priority }: FilterData): boolean {
    return type !== FilterData.TYPE_NOTE && priority === this.expected;
  }
}
