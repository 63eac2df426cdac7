import type { FilterData } from '../filterInterface/data/FilterData.ts';

/** One node of a rule's tree: a condition on an item, or a group that joins others. */
export interface LogicFilter {
  /**
   * Whether the item matches. Date conditions add to `isDueDateMatch` whether they let a checklist item in, which
   * belongs to a smart list by its date only. `isNotLogic` is true for the direct children of a NOT group, and
   * `hasNoteTypeRule` when the rule asks for notes.
   */
  filter(filterData: FilterData, isDueDateMatch: boolean[], isNotLogic?: boolean, hasNoteTypeRule?: boolean): boolean;
}
