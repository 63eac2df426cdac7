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

/** From the first instant to the last, which is no longer part of it, in epoch milliseconds; null leaves a side open. */
export type OpenSpan = readonly [start: number | null, end: number | null];

/** The kind of a due value that carries numbers; any other value is its own kind. */
export function getDuedateTypeFromDueValue(dueValue: string): string {
  if (dueValue.endsWith('days')) return TYPE_NDAYS;
  if (dueValue.endsWith('dayslater')) return TYPE_NDAYS_LATER;
  if (dueValue.endsWith('daysfromtoday')) {
    return dueValue.startsWith('-') ? TYPE_NEGATIVE_NDAYSFROMTODAY : TYPE_NDAYSFROMTODAY;
  }
  if (dueValue.startsWith(TYPE_SPAN)) return TYPE_SPAN;
  return dueValue.startsWith(TYPE_OFFSET) ? TYPE_OFFSET : dueValue;
}

/** The days of "span(-2~5)", counted from today. */
export function parseRelativeDaysFromRule(rule: string): readonly [from: number | null, to: number | null] {
  const [, from, to] = /span\((-?\d+)?~(-?\d+)?\)/.exec(rule) ?? [];
  return [from ? Utils.stringToInt(from) : null, to ? Utils.stringToInt(to) : null];
}

export function parseSpanFromRule(rule: string): OpenSpan {
  return DateTimeUtils.getSpan(...parseRelativeDaysFromRule(rule));
}

/** The day, week or month of "offset(-1W)", counted from the current one; open on both sides when it doesn't read. */
export function parseOffsetFromRule(rule: string): OpenSpan {
  const [, digits, unit] = /offset\((-?\d+)([DWM])\)/.exec(rule) ?? [];
  const offset = digits === undefined ? null : toInt(digits);
  if (offset === null) return [null, null];
  if (unit === OffsetUnit.DAY) return DateTimeUtils.getDateOffsetSpan(offset);
  return unit === OffsetUnit.WEEK ? DateTimeUtils.getWeekOffsetSpan(offset) : DateTimeUtils.getMonthOffsetSpan(offset);
}

/** The number in "7days", "7dayslater" and "7daysfromtoday"; in "-7daysfromtoday" it is 7 too. */
function getDayCount(dueValue: string): number {
  return Utils.stringToInt(countText(dueValue));
}

/** The same, with 0 for anything that is no number. */
export function getDayCountOrZero(dueValue: string): number {
  return toInt(countText(dueValue)) ?? 0;
}

function countText(dueValue: string): string {
  const past = getDuedateTypeFromDueValue(dueValue) === TYPE_NEGATIVE_NDAYSFROMTODAY;
  return dueValue.slice(past ? 1 : 0, dueValue.indexOf('d'));
}

/**
 * The time that a due value stands for, whatever an item's own span must have to do with it. Nothing for "nodue",
 * "recurring" and unknown words. `readCount` reads the numbers of "7days" and "7dayslater".
 */
export function getSpanOfDueValue(dueValue: string, readCount = getDayCount): OpenSpan | null {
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
      return DateTimeUtils.getSpanFromStartNextNDays(readCount(dueValue));
    case TYPE_NDAYS_LATER:
      return [DateTimeUtils.getSpanFromStartNextNDays(readCount(dueValue))[1], null];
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
