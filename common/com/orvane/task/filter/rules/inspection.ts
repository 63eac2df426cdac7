import { EntityIdentify } from '#task/constant/records.ts';
import { FILTER_VERSION } from '#task/constant/vocabulary.ts';
import { Filter } from '../entity/Filter.ts';
import { FilterDuedateEntity } from '../entity/FilterDuedateEntity.ts';
import type { FilterItemBaseEntity } from '../entity/FilterItemBaseEntity.ts';
import { FilterConditionModel } from '../FilterConditionModel.ts';
import { QueryFilterHelper } from '../filterInterface/QueryFilterHelper.ts';
import { CategoryType, FilterDuedateType, FilterEditType, FilterTaskType, LogicType } from '../vocabulary.ts';
import { getFilterConditionModelsByRule, parse, readRule } from './readRule.ts';

type Rows = readonly FilterConditionModel[];
type NullableString = string | null | undefined;

const { FILTER_CALENDAR_ID, FILTER_HABIT_ID, PROJECT_ALL_SID } = EntityIdentify;
const { TYPE_NODUE, TYPE_OVERDUE, TYPE_RECURRING } = FilterDuedateType;

export function isProjectCategory(category: NullableString): boolean {
  return category === CategoryType.CATEGORY_LIST;
}

export function isTagCategory(category: NullableString): boolean {
  return category === CategoryType.CATEGORY_TAG;
}

/** Whether a parsed smart list can still match anything, given that its lists and groups may have been deleted. */
export function isFilterRuleValid(filter: Filter): boolean {
  if (filter.filterModel && filter.filterModel.getVersionN() > FILTER_VERSION) return false;
  const listsExist = anyStillExists(filter.projectIds, [
    FILTER_CALENDAR_ID,
    FILTER_HABIT_ID,
    PROJECT_ALL_SID,
    ...QueryFilterHelper.getAllProjectSids(),
  ]);
  const groupsExist = anyStillExists(filter.groupSids, QueryFilterHelper.getAllNotDeletedProjectGroupSid());
  return (listsExist && groupsExist) || (filter.isAdvanceRule && canMatchWithoutLists(filter.rule));
}

function anyStillExists(selected: readonly string[], existing: readonly string[]): boolean {
  return selected.length === 0 || selected.some((sid) => existing.includes(sid));
}

/** Whether the rule can still match an item when its list condition can't. */
function canMatchWithoutLists(rule: NullableString): boolean {
  const parts = partsOf(getFilterConditionModelsByRule(rule, true));
  const [first, second] = [isOr(parts[1]), isOr(parts[3])];
  if (parts.length !== 5) return parts.length === 3 && first;
  if (first === second) return first;
  const lastList = parts.findLastIndex((rows) => rows.some(({ entity }) => entity?.isListOrGroupEntity));
  return second || lastList !== 4;
}

/** Whether the smart list selects tasks that have no date. */
export function isNoDateFilterRule(filter: Filter): boolean {
  const date = getFilterConditionModelsByRule(filter.rule, true).find(
    ({ entity }) => entity?.isDuedateEntity && entity.mValue.length === 1,
  )?.entity;
  return !!date && date.mValue[0] === TYPE_NODUE && date.logicType !== LogicType.NOT;
}

/** Returns the part of an advanced rule that a date can satisfy, dropping OR operands with no due date condition. */
export function filterModels(models: Rows): FilterConditionModel[] {
  const [a = [], first, b, second, c, ...more] = partsOf(models);
  if (!first) return [...a];
  if (!b || !!second !== !!c || more.length > 0) return [];
  const left = isOr(first) ? datedOnly(a, first, b) : [...a, ...first, ...b];
  if (!second || !c) return left;
  if (isOr(second)) {
    const dated = datedOnly(left, second, c);
    return dated.length > 0 || isOr(first) ? dated : left;
  }
  return left.length > 0 ? [...left, ...second, ...c] : [...models];
}

function datedOnly(left: Rows, or: Rows, right: Rows): FilterConditionModel[] {
  const [keepLeft, keepRight] = [left, right].map((rows) => rows.some(({ entity }) => entity?.isDuedateEntity));
  return [...(keepLeft ? left : []), ...(keepLeft && keepRight ? or : []), ...(keepRight ? right : [])];
}

/** Groups rows into conditions and operators. A "due or completed" condition is three rows with no operator between. */
function partsOf(rows: Rows): Rows[] {
  const parts: FilterConditionModel[][] = [];
  let previous: FilterConditionModel | undefined;
  for (const row of rows) {
    if (previous?.entity && row.entity) parts.at(-1)?.push(row);
    else parts.push([row]);
    previous = row;
  }
  return parts;
}

/** Whether any due date or completion time condition selects days, rather than only "nodue" or "recurring". */
export function isFilterEntityDateRule(models: Rows | Filter): boolean {
  if (models instanceof Filter) {
    const rows = getFilterConditionModelsByRule(models.rule, models.isAdvanceRule);
    return isFilterEntityDateRule(models.isAdvanceRule ? filterModels(rows) : rows);
  }
  return models.some(({ entity }) => {
    if (!(entity instanceof FilterDuedateEntity)) return false;
    return entity.logicType === LogicType.NOT
      ? entity.mValue.some((value) => value !== 'span(~)')
      : selectsDays(entity.mValue);
  });
}

function selectsDays(values: readonly string[]): boolean {
  return values.some((value) => value !== TYPE_NODUE && value !== TYPE_RECURRING);
}

/** Whether the rule allows checklist items, which can only match through a date condition. */
export function checkShowSubtasks(models: Rows | null | undefined, isAdvance: boolean): boolean {
  if (!models || !isFilterEntityDateRule(models)) return false;
  const { TYPE_LOGIC_AND, TYPE_LOGIC_OR } = FilterConditionModel;
  let shown = true;
  // The first condition uses the operator after it, so that "note" has the same effect on either side of AND.
  let operator = isAdvance ? models[1]?.type : TYPE_LOGIC_AND;
  for (const { type, entity } of models) {
    if (!entity) {
      operator = type;
    } else if (entity instanceof FilterDuedateEntity) {
      if (operator === TYPE_LOGIC_OR && (selectsDays(entity.mValue) || isNotWithValues(entity))) shown = true;
    } else if (entity.isTaskTypeEntity && entity.hasValue()) {
      if (operator === TYPE_LOGIC_AND) shown &&= selectsTasks(entity);
      if (operator === TYPE_LOGIC_OR) shown ||= selectsTasks(entity);
    }
  }
  return shown;
}

/** Whether an item type condition selects tasks, and so also checklist items. */
function selectsTasks({ logicType, mValue }: FilterItemBaseEntity): boolean {
  return mValue.some((value) => value.toLowerCase() === FilterTaskType.TYPE_TASK) !== (logicType === LogicType.NOT);
}

function isNotWithValues({ logicType, mValue }: FilterItemBaseEntity): boolean {
  return logicType === LogicType.NOT && mValue.length > 0;
}

/** Whether the smart list shows checklist items: the user's setting must be on and the rule must allow them. */
export function checkFilterShowSubtasks(json: NullableString): boolean {
  return allowShowSubtasks(json) && QueryFilterHelper.isShowSubtask();
}

export function allowShowSubtasks(json: NullableString): boolean {
  const { models, isAdvance } = readRule(json);
  return checkShowSubtasks(models, isAdvance);
}

/** Whether the smart list shows events from subscribed calendars. */
export function checkFilterShowCalendarEvent(json: NullableString): boolean {
  return allowCalendarEvent(parse(new Filter(null, json)));
}

export function allowCalendarEvent(filter: Filter): boolean {
  if (filter.isAdvanceRule) {
    return alternatives(getFilterConditionModelsByRule(filter.rule, true)).some((entities) =>
      entities.every(allowsEvents),
    );
  }
  const { assigneeRules, priorityRules, tags, projectIds, groupSids, teamSids } = filter;
  if (assigneeRules.length + priorityRules.length + tags.length > 0) return false;
  return projectIds.length + groupSids.length + teamSids.length === 0 || projectIds.includes(FILTER_CALENDAR_ID);
}

/** Expands the rule into an OR of ANDs. It matches if every condition in any one of the sets matches. */
function alternatives(rows: Rows): (FilterItemBaseEntity | null)[][] {
  let sets: (FilterItemBaseEntity | null)[][] = [];
  let or = true;
  for (const { type, entity } of rows) {
    if (type !== FilterConditionModel.TYPE_VALID_EXPRESSION) or = type === FilterConditionModel.TYPE_LOGIC_OR;
    else if (or) sets.push([entity]);
    else sets = sets.map((set) => [...set, entity]);
  }
  return sets;
}

/** Events have a date, a list and text fields, but no tags, priority or assignee. */
function allowsEvents(entity: FilterItemBaseEntity | null): boolean {
  const not = entity?.logicType === LogicType.NOT;
  switch (entity?.type) {
    case FilterEditType.TYPE_DUEDATE:
      return not || entity.mValue.some((value) => !value.includes(TYPE_NODUE) && !value.includes(TYPE_OVERDUE));
    case FilterEditType.TYPE_LIST:
      return entity.mValue.includes(FILTER_CALENDAR_ID) !== not;
    case FilterEditType.TYPE_TAG:
    case FilterEditType.TYPE_PRIORITY:
    case FilterEditType.TYPE_ASSIGN:
      return false;
    default:
      return true;
  }
}

function isOr(part: Rows | undefined): boolean {
  return part?.[0]?.type === FilterConditionModel.TYPE_LOGIC_OR;
}
