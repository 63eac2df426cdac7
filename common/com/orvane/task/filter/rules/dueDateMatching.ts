import type { OVCalendar } from '#task/OVCalendar.ts';
import type { Filter } from '../entity/Filter.ts';
import type { FilterRule } from '../entity/FilterRule.ts';
import { FilterDuedateType, LogicType } from '../vocabulary.ts';
import {
  getDayCountOrZero,
  getDuedateTypeFromDueValue,
  getSpanOfDueValue,
  type OpenSpan,
  parseSpanFromRule,
} from './dueValues.ts';

type Date = OVCalendar | null | undefined;

/** Whether an item with this date and duration (in milliseconds) matches a parsed smart list's due date condition. */
export function matchDueDate(filter: Filter | null | undefined, date: Date, duration: number): boolean;
/** Whether the item matches any of the due values. */
export function matchDueDate(date: Date, duration: number, dueDateRules: readonly FilterRule[]): boolean;
export function matchDueDate(
  ...args: [Filter | null | undefined, Date, number] | [Date, number, readonly FilterRule[]]
): boolean {
  if (typeof args[2] === 'object') {
    const [date, duration, rules] = args as [Date, number, readonly FilterRule[]];
    return rules.some(({ rule }) => matchesDueValue(date, duration, rule));
  }
  const [filter, date, duration] = args as [Filter | null | undefined, Date, number];
  if (!filter || filter.duedateRules.length === 0) return true;
  return matchDueDate(date, duration, filter.duedateRules) !== (filter.duedateLogicType === LogicType.NOT);
}

/** Whether the item falls within a value such as "span(-2~5)". */
export function checkInSpan(date: OVCalendar, duration: number, rule: string): boolean {
  return matchesSpan(date.getTimeInMillis(), duration, parseSpanFromRule(rule));
}

function matchesDueValue(date: Date, duration: number, value: string): boolean {
  if (!date) return value === FilterDuedateType.TYPE_NODUE;
  const span = getSpanOfDueValue(value, getDayCountOrZero);
  const isOffset = getDuedateTypeFromDueValue(value) === FilterDuedateType.TYPE_OFFSET;
  return span !== null && matchesSpan(date.getTimeInMillis(), isOffset ? 0 : duration, span);
}

/** Any overlap with the span matches, except that for a span with no start the item must be over by the span's end. */
function matchesSpan(from: number, duration: number, [start, end]: OpenSpan): boolean {
  const to = from + duration;
  if (start === null) return end === null || (duration > 0 ? to <= end : from < end);
  return (from >= start || to > start) && (end === null || from < end);
}
