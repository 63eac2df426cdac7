import type { FilterData } from '../filterInterface/data/FilterData.ts';

/** One node of a rule's tree: a condition on an item, or a group of other nodes. */
export interface LogicFilter {
  /**
   * Whether the item matches. A checklist item must also satisfy a date condition, so each date condition pushes its
   * result for such an item onto `isDueDateMatch`. `isNotLogic` is true for the direct children of a NOT group.
   * `hasNoteTypeRule` is true if the rule explicitly selects notes.
   */
  filter(filterData: FilterData, isDueDateMatch: boolean[], isNotLogic?: boolean, hasNoteTypeRule?: boolean): boolean;
}
