import { FilterUpgradeHelper } from '../FilterUpgradeHelper.ts';
import { InternalFilterData } from '../internal/InternalFilterData.ts';
import { askForCurrentUser } from '../rules/currentUser.ts';
import { checkFilterShowCalendarEvent, checkFilterShowSubtasks } from '../rules/inspection.ts';
import { isNewRule } from '../rules/readRule.ts';
import { FilterData } from './data/FilterData.ts';

/** Filters the items that the host holds in memory by the rules of its smart lists. */
export class QueryFilterDataHelper {
  /**
   * One list for each rule: tasks and notes, then checklist items, then calendar events, each in the order given. A
   * blank rule shows everything. An end that equals its start is taken off the host's own records.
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
    const currentUser = askForCurrentUser();
    return filters.map((filter) => {
      if (!filter?.trim()) return [...allFilterData];
      const rule = isNewRule(filter) ? filter : FilterUpgradeHelper.upgrade(filter);
      if (!rule) return [];
      const offered = tasks.concat(
        checkFilterShowSubtasks(rule) ? checklistItems : [],
        checkFilterShowCalendarEvent(rule) ? events : [],
      );
      return InternalFilterData.filterDataByFilter(offered, rule, currentUser);
    });
  }
}
