import { checkInSpan, matchDueDate } from './dueDateMatching.ts';
import {
  getDuedateTypeFromDueValue,
  parseOffsetFromRule,
  parseRelativeDaysFromRule,
  parseSpanFromRule,
} from './dueValues.ts';
import { parseToDueDateSpanForEvents } from './eventDays.ts';
import {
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
import { getFilterConditionModelsByRule, isNewRule, parse } from './ruleParsing.ts';
import { getKeywordBySeparator, parseItem, parsePriorities } from './values.ts';
import { upgradeFilterRuleVersion } from './versionStamp.ts';
import {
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

/** All that a host asks about the rules of smart lists. Inside the library nothing imports it. */
export const FilterParseUtils = {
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
  allowCalendarEvent,
  allowShowSubtasks,
  checkFilterShowCalendarEvent,
  checkFilterShowSubtasks,
  checkInSpan,
  checkShowSubtasks,
  filterModels,
  getDuedateTypeFromDueValue,
  getFilterConditionModelsByRule,
  getKeywordBySeparator,
  isFilterEntityDateRule,
  isFilterRuleValid,
  isNewRule,
  isNoDateFilterRule,
  isProjectCategory,
  isTagCategory,
  matchDueDate,
  parse,
  parseItem,
  parseOffsetFromRule,
  parsePriorities,
  parseRelativeDaysFromRule,
  parseSpanFromRule,
  parseToDueDateSpanForEvents,
  upgradeFilterRuleVersion,
} as const;
