// What a stored rule selects, and what it gives a new task.
import {
  Filter,
  FilterDuedateEntity,
  FilterListOrGroupEntity,
  FilterPriorityEntity,
  FilterTagEntity,
} from '#task/filter/entity/index.ts';
import { FilterData } from '#task/filter/filterInterface/data/index.ts';
import { QueryFilterDataHelper } from '#task/filter/filterInterface/index.ts';
import { FilterConditionModel, FilterParseUtils } from '#task/filter/index.ts';
import { SubtaskFilterQuery, TaskFilterQuery } from '#task/filter/query/index.ts';
import { Constants } from '#task/index.ts';
import { ToolsManager } from '#task/platform/index.ts';
import type { Task, TaskChanges } from '../../../shell/messages.ts';
import { dayOfCalendar, taskDate, today } from '../dates/days.ts';
import { eventsBetween, type Occurrence } from '../feeds/events.ts';
import type { Workspace } from '../state/Workspace.ts';

/** Why a rule isn't run. */
export type RuleProblem = 'unreadable' | 'newer' | 'listsDeleted';

export function parseRule(rule: string): Filter | RuleProblem {
  let filter: Filter;
  try {
    filter = FilterParseUtils.parse(new Filter(null, rule));
  } catch {
    return 'unreadable';
  }
  if (!FilterParseUtils.isFilterRuleValid(filter)) return filter.projectIds.length > 0 ? 'listsDeleted' : 'newer';
  // Text that isn't a rule at all has no conditions, and would otherwise select every task.
  return modelsOf(filter).length > 0 ? filter : 'unreadable';
}

const modelsOf = ({ rule, isAdvanceRule }: Filter) =>
  FilterParseUtils.getFilterConditionModelsByRule(rule, isAdvanceRule);

const hasStatusCondition = (filter: Filter): boolean => filter.taskStatusRules.length > 0;

/** The SQL contains today's midnight, so it must not be kept. */
export const taskCondition = (filter: Filter): string => new TaskFilterQuery(filter.rule).generateSql();

/** Unlike the task query, this one has to be told who "me" is. Without an account, the id is an empty string. */
function itemCondition({ rule }: Filter): string {
  const userId = String(ToolsManager.getInstance().getCurrentRemoteUserId());
  return new SubtaskFilterQuery(rule, userId).generateSql();
}

/** The ids of the tasks, and the checklist items as pairs of task id and position. */
export async function selectTasksAndItems({ call }: Workspace, filter: Filter) {
  const [tasks, items] = await Promise.all([
    call('getTaskIdsWhere', taskCondition(filter), hasStatusCondition(filter)),
    allowsOpenItems(filter) ? call('getItemsWhere', itemCondition(filter)) : [],
  ]);
  return { tasks, items };
}

/** The item query ignores a status, so "completed and due today" would list items that are still to be done. */
function allowsOpenItems(filter: Filter): boolean {
  const models = filter.isAdvanceRule ? FilterParseUtils.filterModels(modelsOf(filter)) : modelsOf(filter);
  return models.reduce((result, { entity }, index) => {
    if (!entity) return result;
    const allows = !entity.isStatusEntity || entity.getValue().includes(Constants.TaskStatusKey.UNCOMPLETED);
    return models[index - 1]?.type === FilterConditionModel.TYPE_LOGIC_OR ? result || allows : result && allows;
  }, true);
}

/** The occurrences of feed events from today on, ordered by their start. The library looks 90 days ahead at most. */
export async function selectEvents(workspace: Workspace, filter: Filter): Promise<Occurrence[]> {
  if (hasStatusCondition(filter) || !FilterParseUtils.allowCalendarEvent(filter)) return [];
  // The ranges count days from today and exclude their ends. One query over all of them finds a long event only once.
  const bounds = FilterParseUtils.parseToDueDateSpanForEvents(0, filter).flat();
  if (bounds.length === 0) return [];
  const candidates = await eventsBetween(workspace, today() + Math.min(...bounds), today() + Math.max(...bounds) - 1, {
    withContent: filter.keywordsRules.length > 0,
  });
  const listSid = Constants.EntityIdentify.FILTER_CALENDAR_ID;
  const data = candidates.map(({ key, start, end, event }) =>
    FilterData.createCalendarEvent(key, listSid, start, end, event.repeatRule, event.title, event.content),
  );
  const selected = new Set(QueryFilterDataHelper.filterData(data, [filter.rule])[0]);
  return candidates.filter((_, index) => selected.has(data[index]));
}

/** Tags add up. For the other fields, the first condition that proposes a value decides. */
export function newTaskDefaults(workspace: Workspace, filter: Filter): TaskChanges {
  const defaults: TaskChanges = {};
  for (const { entity } of modelsOf(filter)) {
    if (entity instanceof FilterListOrGroupEntity) {
      const sid = entity.defaultProject?.sid;
      defaults.listId ??= (workspace.lists.value.find((list) => list.sid === sid) ?? workspace.inbox).id;
    } else if (entity instanceof FilterTagEntity) {
      defaults.tags = [...new Set([...(defaults.tags ?? []), ...entity.defaultTagList])];
    } else if (entity instanceof FilterDuedateEntity) {
      const date = entity.defaultStartDate;
      defaults.date ??= date && taskDate(dayOfCalendar(date));
    } else if (entity instanceof FilterPriorityEntity) {
      defaults.priority ??= entity.defaultPriority as Task['priority'];
    }
  }
  return defaults;
}
