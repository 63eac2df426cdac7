import { GeneralException } from '#core/errors.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { DateYMD } from '#task/util/DateYMD.ts';

type Date = OVCalendar | null | undefined;

/** A half-open interval [start, end) in epoch milliseconds. */
export type Span = readonly [start: number, end: number];

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** Day, week and month helpers. Days run from one local midnight to the next, so they aren't always 24 hours long. */
export class DateTimeUtils {
  static readonly SECOND_IN_MILLIS = SECOND;
  static readonly MINUTE_IN_MILLIS = MINUTE;
  static readonly HOUR_IN_MILLIS = HOUR;
  static readonly DAY_IN_MILLIS = DAY;
  static readonly WEEK_IN_MILLIS = 7 * DAY;

  private constructor() {}

  static getTodayDate(timeZone?: string): OVCalendar {
    return atMidnight(CalendarWrapperUtils.now(timeZone));
  }

  static getCurrentDate(): OVCalendar {
    return DateTimeUtils.getTodayDate();
  }

  static getYestodayDate(): OVCalendar {
    return daysFromToday(-1);
  }

  static getTomorrowDate(): OVCalendar {
    return daysFromToday(1);
  }

  static getDayAfterTomorrowDate(): OVCalendar {
    return daysFromToday(2);
  }

  static getLastDayInThisWeek(): OVCalendar {
    return addDays(firstDayOfThisWeek(), 6);
  }

  static getLastDayInThisMonth(): OVCalendar {
    const today = DateTimeUtils.getTodayDate();
    today.day = today.getMaxDayOfMonth();
    return today;
  }

  static isAfter12H(lastTime: number): boolean {
    return CalendarWrapperUtils.currentTimeMillis() - lastTime > 12 * HOUR;
  }

  static isAfter5M(lastTime: number): boolean {
    return CalendarWrapperUtils.currentTimeMillis() - lastTime > 5 * MINUTE;
  }

  static isAfterOneDay(lastTime: number): boolean {
    return CalendarWrapperUtils.currentTimeMillis() - lastTime > DAY;
  }

  static isAfterNow(reminderTime?: Date): boolean {
    return (reminderTime?.getTimeInMillis() ?? 0) > CalendarWrapperUtils.now().getTimeInMillis();
  }

  static getSpanInWeek(): Span {
    return DateTimeUtils.getWeekOffsetSpan(0);
  }

  static getSpanInNextWeek(): Span {
    return DateTimeUtils.getWeekOffsetSpan(1);
  }

  static getWeekOffsetSpan(offset: number): Span {
    return span(addDays(firstDayOfThisWeek(), 7 * offset), 7);
  }

  static getSpanCurrentToMonthend(): Span {
    return DateTimeUtils.getMonthOffsetSpan(0);
  }

  static getMonthOffsetSpan(offset: number): Span {
    const first = DateTimeUtils.getTodayDate();
    first.day = 1;
    first.add(OVCalendar.MONTH, offset);
    const start = atMidnight(first).getTimeInMillis();
    first.add(OVCalendar.MONTH, 1);
    return [start, atMidnight(first).getTimeInMillis()];
  }

  static getSpanFromStartNextNDays(n: number): Span {
    return span(DateTimeUtils.getTodayDate(), n);
  }

  static getSpanNDaysToOneDayAfter(n: number): Span {
    return DateTimeUtils.getDateOffsetSpan(n);
  }

  static getSpanNegativeNDaysToOneDayAfter(n: number): Span {
    return DateTimeUtils.getDateOffsetSpan(-n);
  }

  static getDateOffsetSpan(offset: number): Span {
    return span(daysFromToday(offset), 1);
  }

  /** Returns the span covering the days `from` to `to` inclusive, as offsets from today. Null leaves that end open. */
  static getSpan(
    from: number | null | undefined,
    to: number | null | undefined,
  ): readonly [start: number | null, end: number | null] {
    return [
      from == null ? null : daysFromToday(from).getTimeInMillis(),
      to == null ? null : daysFromToday(to + 1).getTimeInMillis(),
    ];
  }

  /** Compares in the first date's time zone. Two nulls count as the same day. */
  static isInSameDay(date1: Date, date2: Date): boolean {
    if (!date1 || !date2) return !date1 && !date2;
    const inSameZone =
      date1.timeZoneId === date2.timeZoneId
        ? date2
        : CalendarWrapperUtils.getInstanceByTimeAndZone(date2.getTimeInMillis(), date1.timeZoneId);
    return date1.dateInt === inSameZone.dateInt;
  }

  static isEqual(date1: Date, date2: Date): boolean {
    if (!date1 || !date2) return !date1 && !date2;
    return date1 === date2 || date1.getTimeInMillis() === date2.getTimeInMillis();
  }

  static dateEqual(date1: Date, date2: Date): boolean {
    return DateTimeUtils.isEqual(date1, date2);
  }

  static isAfter(date0: Date, date1: Date): boolean {
    return !!date0 && !!date1 && date0.after(date1);
  }

  static hasSameHMS(dueDateRevise: Date, dueDateOrigin: Date): boolean {
    if (!dueDateRevise || !dueDateOrigin) return false;
    if (dueDateOrigin.equals(dueDateRevise)) return true;
    const [revised, origin] = [inUserZone(dueDateRevise), inUserZone(dueDateOrigin)];
    return revised.hour === origin.hour && revised.minute === origin.minute && revised.second === origin.second;
  }

  /** Returns the number of calendar days from the first date to the second. A null date means now. */
  static dayDiffBetween(startDate: Date, dueDate: Date): number;
  /** Counts in the time zone of `cal`, and leaves `cal` set to the second date. Throws if just one date is null. */
  static dayDiffBetween(cal: OVCalendar, date1: Date, date2: Date): number;
  static dayDiffBetween(...args: [Date, Date] | [OVCalendar, Date, Date]): number {
    if (args.length === 2) {
      const now = CalendarWrapperUtils.now();
      return daysBetween(now.copy(), args[0] ?? now, args[1] ?? now);
    }
    const [cal, date1, date2] = args;
    if (!date1 && !date2) return 0;
    if (!date1 || !date2) throw new GeneralException("IllegalArgumentException Date1 or date2 can't be null");
    return daysBetween(cal, date1, date2);
  }

  /** Returns the number of days from today to the date, which is negative for a past date. */
  static getCurrentDiff(date: Date): number;
  static getCurrentDiff(cal: Date, date: Date): number;
  static getCurrentDiff(...args: [Date] | [Date, Date]): number {
    if (args.length === 1) return args[0] ? DateTimeUtils.getCurrentDiff(null, args[0]) : 0;
    const now = CalendarWrapperUtils.now();
    return DateTimeUtils.dayDiffBetween(args[0] ?? now.copy(), now, args[1]);
  }

  static isExpireToday(date: Date): boolean {
    return !!date && DateTimeUtils.getCurrentDiff(date) < 0;
  }

  static isLastDayOfMonth(calendar: OVCalendar): boolean {
    return calendar.day === calendar.getMaxDayOfMonth();
  }

  static isNeedClearValueAfterDay({ hour, minute, second, milliSecond }: OVCalendar): boolean {
    return hour !== 0 || minute !== 0 || second !== 0 || milliSecond !== 0;
  }

  /** Returns week-based year × 100 + week number. Days around New Year count toward the year their week belongs to. */
  static getWeekKey(calendar: OVCalendar): number {
    const week = calendar.get(OVCalendar.WEEK_OF_YEAR);
    const { year, month } = calendar;
    if (month === OVCalendar.DECEMBER && week === 1) return (year + 1) * 100 + week;
    if (month === OVCalendar.JANUARY && week >= 52) return (year - 1) * 100 + week;
    return year * 100 + week;
  }

  /** Combines the date's year, month and day with the given time, in the user's time zone. */
  static composeDate({ year, month, day }: OVCalendar, hourOfDay: number, minute: number): OVCalendar {
    return CalendarWrapperUtils.getInstance(year, month, day, hourOfDay, minute);
  }

  /** Sets the argument to midnight in its own time zone, and returns a separate copy of the result. */
  static clearValueAfterDay(dateTime: OVCalendar): OVCalendar {
    const { year, month, day, timeZoneId } = dateTime;
    const midnight = CalendarWrapperUtils.getInstance(year, month, day, 0, 0, 0, 0, timeZoneId);
    dateTime.copy(midnight);
    return midnight;
  }

  static clearSecondOfDay(dateTime: OVCalendar): OVCalendar {
    dateTime.second = 0;
    dateTime.milliSecond = 0;
    return dateTime;
  }

  static clearValueAfterMinute(dateTime: OVCalendar): OVCalendar {
    return DateTimeUtils.clearSecondOfDay(dateTime);
  }

  /** Copies the year, month and day of `dueDate` into `targetDate`. */
  static setYMDToDay(dueDate: Date, targetDate: Date): OVCalendar | null {
    if (!dueDate) return null;
    if (!targetDate) return CalendarWrapperUtils.now();
    targetDate.year = dueDate.year;
    targetDate.month = dueDate.month;
    targetDate.day = dueDate.day;
    return targetDate;
  }

  /** Returns a copy of the date in the user's time zone, with the current hour and minute. */
  static copyDateHM(toDate: Date): OVCalendar {
    const now = CalendarWrapperUtils.now();
    if (!toDate) return now;
    const result = inUserZone(toDate);
    result.hour = now.hour;
    result.minute = now.minute;
    return result;
  }

  static addOffsetDayToDate(date: Date, offsetDay: number): OVCalendar | null {
    if (!date) return null;
    const result = date.copy();
    result.add(OVCalendar.DAY_OF_YEAR, offsetDay);
    return result;
  }

  /** Moves `calendar` in place to the last day of a week that starts on `day` (1 = Sunday to 7 = Saturday). */
  static getLastDayInWeekOfDate(calendar: OVCalendar, day: number): OVCalendar {
    return addDays(toFirstDayOfWeek(calendar, day), 6);
  }

  static formatYMDDate(cal: OVCalendar): string {
    return DateYMD.covertToDateYMD(cal).toDateString();
  }

  static isHMTimeStamp(timeStamp: string): boolean {
    const [, hour, minute] = /^([+-]\d|\d\d):([+-]\d|\d\d)$/.exec(timeStamp) ?? [];
    const within = (text: string, limit: number) => Number(text) >= 0 && Number(text) < limit;
    return hour !== undefined && minute !== undefined && within(hour, 24) && within(minute, 60);
  }
}

function inUserZone(date: OVCalendar): OVCalendar {
  return CalendarWrapperUtils.getInstance(date.getTimeInMillis());
}

/**
 * Sets the time to 00:00 in place. If DST starts at midnight, that day begins at 01:00, so call this after every step:
 * otherwise the following days would also begin an hour late.
 */
function atMidnight(date: OVCalendar): OVCalendar {
  date.hour = 0;
  date.minute = 0;
  date.second = 0;
  date.milliSecond = 0;
  return date;
}

function addDays(date: OVCalendar, days: number): OVCalendar {
  date.add(OVCalendar.DAY_OF_YEAR, days);
  return atMidnight(date);
}

function daysFromToday(days: number): OVCalendar {
  return addDays(DateTimeUtils.getTodayDate(), days);
}

function span(first: OVCalendar, days: number): Span {
  return [first.getTimeInMillis(), addDays(first, days).getTimeInMillis()];
}

function toFirstDayOfWeek(date: OVCalendar, weekday: number): OVCalendar {
  date.firstDayOfWeek = weekday;
  date.set(OVCalendar.DAY_OF_WEEK, weekday);
  return atMidnight(date);
}

function firstDayOfThisWeek(): OVCalendar {
  return toFirstDayOfWeek(DateTimeUtils.getTodayDate(), CalendarWrapperUtils.getFirstDayOfWeek());
}

/** Subtracts the UTC midnights of the two local dates, so that 23- and 25-hour days don't affect the count. */
function daysBetween(scratch: OVCalendar, date1: OVCalendar, date2: OVCalendar): number {
  const utc = CalendarWrapperUtils.getGMTTimeZoneId();
  const [first = 0, last = 0] = [date1.getTimeInMillis(), date2.getTimeInMillis()].map((instant) => {
    scratch.setTimeInMillis(instant);
    const { year, month, day } = scratch;
    return CalendarWrapperUtils.getInstance(year, month, day, 0, 0, 0, 0, utc).getTimeInMillis();
  });
  return (last - first) / DAY;
}
