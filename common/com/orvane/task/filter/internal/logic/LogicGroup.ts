/*
 * Combines the results of child filters with AND, OR or NOT, and groups can be nested to any
 * depth. Each group tells its direct children whether they stand under NOT and passes the note
 * flag and the shared date results on unchanged.
 */
import { FilterData } from '../../filterInterface/data/FilterData.ts';
import type { LogicFilter } from '../LogicFilter.ts';

/** Combines child filters. An empty group matches every item. */
export abstract class LogicGroup implements LogicFilter {
  constructor(readonly logicFilters: readonly LogicFilter[]) {}

  abstract filter(
    filterData: FilterData,
    isDueDateMatch: boolean[],
    isNotLogic?: boolean,
    hasNoteTypeRule?: boolean,
  ): boolean;
}

export class AndLogicFilter extends LogicGroup {
  filter(filterData: FilterData, isDueDateMatch: boolean[], _isNotLogic = false, hasNoteTypeRule = false): boolean {
    for (const child of this.logicFilters) {
      // Passes false even if this group itself is under NOT, because the flag describes only the
      // direct parent. The first failing child ends the loop, so later date conditions record
      // nothing.
      if (!child.filter(filterData, isDueDateMatch, false, hasNoteTypeRule)) return false;
    }
    return true;
  }
}

export class OrLogicFilter extends LogicGroup {
  filter(filterData: FilterData, isDueDateMatch: boolean[], _isNotLogic = false, hasNoteTypeRule = false): boolean {
    // Starts as true only for an empty group. Otherwise at least one child has to match.
    let matches = this.logicFilters.length === 0;
    for (const child of this.logicFilters) {
      if (child.filter(filterData, isDueDateMatch, false, hasNoteTypeRule)) matches = true;
      // Don't short-circuit for a checklist item: a later date condition still has to record its result.
      if (matches && filterData.type !== FilterData.TYPE_CHECKLIST) return true;
    }
    return matches;
  }
}

export class NotLogicFilter extends LogicGroup {
  filter(filterData: FilterData, isDueDateMatch: boolean[], _isNotLogic = false, hasNoteTypeRule = false): boolean {
    for (const child of this.logicFilters) {
      // One matching child is enough to reject the item, so NOT over A and B means neither A nor
      // B.
      if (child.filter(filterData, isDueDateMatch, true, hasNoteTypeRule)) return false;
    }
    return true;
  }
}
