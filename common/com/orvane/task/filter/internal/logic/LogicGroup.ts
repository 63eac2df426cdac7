import { FilterData } from '../../filterInterface/data/FilterData.ts';
import type { LogicFilter } from '../LogicFilter.ts';

/** Joins conditions. A group without any lets every item through. */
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
      if (!child.filter(filterData, isDueDateMatch, false, hasNoteTypeRule)) return false;
    }
    return true;
  }
}

export class OrLogicFilter extends LogicGroup {
  filter(filterData: FilterData, isDueDateMatch: boolean[], _isNotLogic = false, hasNoteTypeRule = false): boolean {
    let matches = this.logicFilters.length === 0;
    for (const child of this.logicFilters) {
      if (child.filter(filterData, isDueDateMatch, false, hasNoteTypeRule)) matches = true;
      // A checklist item may match by its list first and by its date only further on.
      if (matches && filterData.type !== FilterData.TYPE_CHECKLIST) return true;
    }
    return matches;
  }
}

export class NotLogicFilter extends LogicGroup {
  filter(filterData: FilterData, isDueDateMatch: boolean[], _isNotLogic = false, hasNoteTypeRule = false): boolean {
    for (const child of this.logicFilters) {
      if (child.filter(filterData, isDueDateMatch, true, hasNoteTypeRule)) return false;
    }
    return true;
  }
}
