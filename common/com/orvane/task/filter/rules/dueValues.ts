import { DateTimeUtils } from '#core/utils/DateTimeUtils.ts';
import { Utils } from '#task/Utils.ts';
import { FilterDuedateType, OffsetUnit } from '../vocabulary.ts';
import { toInt } from './text.ts';

const {
  TYPE_TODAY,
  TYPE_TOMORROW,
  TYPE_THISWEEK,
  TYPE_NEXTWEEK,
  TYPE_THISMONTH,
  TYPE_OVERDUE,
  TYPE_NDAYS,
  TYPE_NDAYS_LATER,
  TYPE_NDAYSFROMTODAY,
  TYPE_NEGATIVE_NDAYSFROMTODAY,
  TYPE_SPAN,
  TYPE_OFFSET,
} = FilterDuedateType;

/** A half-open interval [start, end) in epoch milliseconds. Null means unbounded on that side. */
export type OpenSpan = readonly [start: number | null, end: number | null];

/** Returns the type of a due value with numbers in it, such as "ndays" for "7days". Other values are returned as is. */
export function getDuedateTypeFromDueValue(dueValue: string): string {
  if (dueValue.endsWith('days')) return TYPE_NDAYS;
  if (dueValue.endsWith('dayslater')) return TYPE_NDAYS_LATER;
  if (dueValue.endsWith('daysfromtoday')) {
    return dueValue.startsWith('-') ? TYPE_NEGATIVE_NDAYSFROMTODAY : TYPE_NDAYSFROMTODAY;
  }
  if (dueValue.startsWith(TYPE_SPAN)) return TYPE_SPAN;
  return dueValue.startsWith(TYPE_OFFSET) ? TYPE_OFFSET : dueValue;
}

/** Parses a value like "span(-2~5)" into day offsets from today. A missing bound is null. */
export function parseRelativeDaysFromRule(rule: string): readonly [from: number | null, to: number | null] {
  const [, from, to] = /span\((-?\d+)?~(-?\d+)?\)/.exec(rule) ?? [];
  return [from ? Utils.stringToInt(from) : null, to ? Utils.stringToInt(to) : null];
}

export function parseSpanFromRule(rule: string): OpenSpan {
  return DateTimeUtils.getSpan(...parseRelativeDaysFromRule(rule));
}

/** Parses a value like "offset(-1W)" into a day, week or month relative to now. An invalid value is unbounded. */
export function parseOffsetFromRule(rule: string): OpenSpan {
  const [, digits, unit] = /offset\((-?\d+)([DWM])\)/.exec(rule) ?? [];
  const offset = digits === undefined ? null : toInt(digits);
  if (offset === null) return [null, null];
  if (unit === OffsetUnit.DAY) return DateTimeUtils.getDateOffsetSpan(offset);
  return unit === OffsetUnit.WEEK ? DateTimeUtils.getWeekOffsetSpan(offset) : DateTimeUtils.getMonthOffsetSpan(offset);
}

/** Parses the number in "7days", "7dayslater" or "7daysfromtoday". For "-7daysfromtoday" it also returns 7. */
function getDayCount(dueValue: string): number {
  return Utils.stringToInt(countText(dueValue));
}

/** Like `getDayCount`, but returns 0 instead of throwing on an invalid number. */
export function getDayCountOrZero(dueValue: string): number {
  return toInt(countText(dueValue)) ?? 0;
}

function countText(dueValue: string): string {
  const past = getDuedateTypeFromDueValue(dueValue) === TYPE_NEGATIVE_NDAYSFROMTODAY;
  return dueValue.slice(past ? 1 : 0, dueValue.indexOf('d'));
}

/**
 * Returns the interval that a due value covers, or null for "nodue", "recurring" and unknown values. `parseCount`
 * parses the number in values like "7days" and "7dayslater".
 */
export function getSpanOfDueValue(dueValue: string, parseCount = getDayCount): OpenSpan | null {
  switch (getDuedateTypeFromDueValue(dueValue)) {
    case TYPE_TODAY:
      return DateTimeUtils.getDateOffsetSpan(0);
    case TYPE_TOMORROW:
      return DateTimeUtils.getDateOffsetSpan(1);
    case TYPE_THISWEEK:
      return DateTimeUtils.getSpanInWeek();
    case TYPE_NEXTWEEK:
      return DateTimeUtils.getSpanInNextWeek();
    case TYPE_THISMONTH:
      return DateTimeUtils.getSpanCurrentToMonthend();
    case TYPE_NDAYS:
      return DateTimeUtils.getSpanFromStartNextNDays(parseCount(dueValue));
    case TYPE_NDAYS_LATER:
      return [DateTimeUtils.getSpanFromStartNextNDays(parseCount(dueValue))[1], null];
    case TYPE_NDAYSFROMTODAY:
      return DateTimeUtils.getSpanNDaysToOneDayAfter(getDayCount(dueValue));
    case TYPE_NEGATIVE_NDAYSFROMTODAY:
      return DateTimeUtils.getSpanNegativeNDaysToOneDayAfter(getDayCount(dueValue));
    case TYPE_OVERDUE:
      return [null, DateTimeUtils.getTodayDate().getTimeInMillis()];
    case TYPE_SPAN:
      return parseSpanFromRule(dueValue);
    case TYPE_OFFSET:
      return parseOffsetFromRule(dueValue);
    default:
      return null;
  }
}
