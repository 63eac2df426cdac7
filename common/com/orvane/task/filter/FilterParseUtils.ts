// All that a host asks about the rules of smart lists. Inside the library nothing imports it.

export { checkInSpan, matchDueDate } from './dueDateMatching.ts';
export {
  getDuedateTypeFromDueValue,
  parseOffsetFromRule,
  parseRelativeDaysFromRule,
  parseSpanFromRule,
} from './dueValues.ts';
export { parseToDueDateSpanForEvents } from './eventDays.ts';
export {
  allowCalendarEvent,
  allowShowSubtasks,
  checkFilterShowCalendarEvent,
  checkFilterShowSubtasks,
  checkShowSubtasks,
  filterModels,
  isFilterEntityDateRule,
  isFilterRuleValid,
  isNoDateFilterRule,
  isProjectCategory,
  isTagCategory,
} from './ruleInspection.ts';
export { getFilterConditionModelsByRule, isNewRule, parse } from './ruleParsing.ts';
export { getKeywordBySeparator, parseItem, parsePriorities } from './values.ts';
export { upgradeFilterRuleVersion } from './versionStamp.ts';
export {
  ALL_FLAG,
  CategoryType,
  FilterAssignType,
  FilterDuedateType,
  FilterEditType,
  FilterTaskType,
  FilterTeamType,
  LogicType,
  NOTAG_FLAG,
  OffsetUnit,
  WITH_TAG_FLAG,
} from './vocabulary.ts';
