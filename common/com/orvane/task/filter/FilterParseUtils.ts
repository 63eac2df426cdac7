// The host's entry point for smart-list rules. Code inside the library imports the defining files instead.

export { checkInSpan, matchDueDate } from './rules/dueDateMatching.ts';
export {
  getDuedateTypeFromDueValue,
  parseOffsetFromRule,
  parseRelativeDaysFromRule,
  parseSpanFromRule,
} from './rules/dueValues.ts';
export { parseToDueDateSpanForEvents } from './rules/eventDays.ts';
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
} from './rules/inspection.ts';
export { getFilterConditionModelsByRule, isNewRule, parse } from './rules/readRule.ts';
export { getKeywordBySeparator, parseItem, parsePriorities } from './rules/values.ts';
export { upgradeFilterRuleVersion } from './rules/versionStamp.ts';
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
