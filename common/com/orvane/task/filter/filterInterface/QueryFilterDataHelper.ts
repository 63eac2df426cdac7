import { FilterUpgradeHelper } from '../FilterUpgradeHelper.ts';
import { InternalFilterData } from '../internal/InternalFilterData.ts';
import { lazyCurrentUser } from '../rules/currentUser.ts';
import { checkFilterShowCalendarEvent, checkFilterShowSubtasks } from '../rules/inspection.ts';
import { isNewRule } from '../rules/readRule.ts';
import { FilterData } from './data/FilterData.ts';

/** Filters the host's in-memory items by smart-list rules. */
export class QueryFilterDataHelper {
  /**
   * Returns one array per rule: tasks and notes, then checklist items, then calendar events, each in input order. A
   * blank rule returns all items. Mutates the input: a `dueDate` that equals `startDate` is set to null.
   */
  static filterData(
    allFilterData: readonly FilterData[],
    filters: readonly (string | null | undefined)[],
  ): FilterData[][] {
    const tasks: FilterData[] = [];
    const checklistItems: FilterData[] = [];
    const events: FilterData[] = [];
    for (const item of allFilterData) {
      if (item.startDate != null && item.dueDate === item.startDate) item.dueDate = null;
      if (item.type === FilterData.TYPE_CALENDAR) events.push(item);
      else if (item.type !== FilterData.TYPE_CHECKLIST) tasks.push(item);
      else if (item.startDate != null) checklistItems.push(item);
    }
    const currentUser = lazyCurrentUser();
    return filters.map((filter) => {
      if (!filter?.trim()) return [...allFilterData];
      const rule = isNewRule(filter) ? filter : FilterUpgradeHelper.upgrade(filter);
      if (!rule) return [];
      const candidates = tasks.concat(
        checkFilterShowSubtasks(rule) ? checklistItems : [],
        checkFilterShowCalendarEvent(rule) ? events : [],
      );
      return InternalFilterData.filterDataByFilter(candidates, rule, currentUser);
    });
  }
}
