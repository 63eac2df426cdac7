/*
 * Tests an item's type for membership in a list. `build` wraps the whole list in a single filter,
 * so an empty list gives a filter that matches nothing.
 */
import type { FilterData } from '../../../filterInterface/data/FilterData.ts';
import type { LogicFilter } from '../../LogicFilter.ts';

/** Matches any of several item types. */
export class TaskTypeLogicFilter implements LogicFilter {
  constructor(readonly expected: readonly number[]) {}

  static build(expected: readonly number[]): TaskTypeLogicFilter[] {
    return [new TaskTypeLogicFilter(expected)];
  }

  filter({ type }: FilterData): boolean {
    return this.expected.includes(type);
  }
}
