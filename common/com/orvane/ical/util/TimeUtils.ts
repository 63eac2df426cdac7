import { GeneralException } from '#core/errors.ts';
import { dateOf, dayIn, dayOf, isLeapYear, lengthOfMonth, monthIn, yearIn } from '#core/gregorian.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { type DateTimeValue, DateTimeValueImpl, type DateValue, DateValueImpl, hasTime } from '../values/DateValue.ts';
import { DTBuilder } from './DTBuilder.ts';

/** The day number of 1970-01-01, counting 0001-01-01 as day 1. */
const EPOCH = 719_163;

/** Date arithmetic and time zone conversion in the proleptic Gregorian calendar. */
export class TimeUtils {
  /** The zero-based day of the year on which each month starts, in a non-leap year. */
  static readonly MONTH_START_TO_DOY: readonly number[] = [0, 31, 59, 90, 120, 151, 181, 212, 243, 273, 304, 334];
  static readonly SECS_PER_DAY = 86_400;

  private constructor() {}

  static fixedFromGregorian(date: DateValue): number;
  static fixedFromGregorian(year: number, month: number, day: number): number;
  static fixedFromGregorian(first: DateValue | number, month = 1, day = 1): number {
    return (
      EPOCH + (typeof first === 'number' ? dayOf(first, month, day) : dayOf(first.year(), first.month(), first.day()))
    );
  }

  static isLeapYear(year: number): boolean {
    return isLeapYear(year);
  }

  static yearLength(year: number): number {
    return isLeapYear(year) ? 366 : 365;
  }

  static monthLength(year: number, month: number): number {
    if (!(month >= 1 && month <= 12)) throw new GeneralException(`AssertionError month:${month}`);
    return lengthOfMonth(year, month);
  }

  /** Zero-based: 1 January is 0. */
  static dayOfYear(year: number, month: number, day: number): number {
    const start = TimeUtils.MONTH_START_TO_DOY[month - 1];
    if (start === undefined) throw new GeneralException(`AssertionError month:${month}`);
    return start + (month > 2 && isLeapYear(year) ? 1 : 0) + day - 1;
  }

  static secsSinceEpoch(date: DateValue): number {
    const time = hasTime(date) ? date.hour() * 3600 + date.minute() * 60 + date.second() : 0;
    return TimeUtils.fixedFromGregorian(date) * TimeUtils.SECS_PER_DAY + time;
  }

  static timeFromSecsSinceEpoch(secs: number): DateTimeValue {
    const hour = Math.trunc((secs % TimeUtils.SECS_PER_DAY) / 3600);
    if (secs < 0) throw new GeneralException(`AssertionError Input was: ${secs}to make hour: ${hour}`);
    const date = dateOf(Math.floor(secs / TimeUtils.SECS_PER_DAY) - EPOCH);
    return new DateTimeValueImpl(yearIn(date), monthIn(date), dayIn(date), hour, Math.floor(secs / 60) % 60, secs % 60);
  }

  /** Returns the first date minus the second, in days. */
  static daysBetween(first: DateValue, second: DateValue): number;
  static daysBetween(y1: number, m1: number, d1: number, y2: number, m2: number, d2: number): number;
  static daysBetween(...dates: [DateValue, DateValue] | [number, number, number, number, number, number]): number {
    if (dates.length === 2) return TimeUtils.fixedFromGregorian(dates[0]) - TimeUtils.fixedFromGregorian(dates[1]);
    const [y1, m1, d1, y2, m2, d2] = dates;
    return dayOf(y1, m1, d1) - dayOf(y2, m2, d2);
  }

  static dayStart(date: DateValue): DateTimeValue {
    return new DateTimeValueImpl(date.year(), date.month(), date.day(), 0, 0, 0);
  }

  static toDateValue(date: DateValue): DateValue {
    return hasTime(date) ? new DateValueImpl(date.year(), date.month(), date.day()) : date;
  }

  /** Adds a duration field by field, then normalizes: 31 January plus one month is 2 or 3 March. */
  static add(date: DateValue, period: DateValue): DateValue {
    const sum = new DTBuilder(date);
    const amount = new DTBuilder(period);
    sum.year += amount.year;
    sum.month += amount.month;
    sum.day += amount.day;
    sum.hour += amount.hour;
    sum.minute += amount.minute;
    sum.second += amount.second;
    return hasTime(period) || hasTime(date) ? sum.toDateTime() : sum.toDate();
  }

  /** Converts a local time in `tzid` to UTC. */
  static toUtc(date: DateValue, tzid: string | null): DateValue {
    const zone = conversionZone(date, tzid);
    if (zone === null) return date;
    const { year, month, day, hour, minute, second } = new DTBuilder(date);
    // Let the host resolve the instant. Subtracting the offset at that instant would be wrong for a time in a DST gap.
    const instant = new OVCalendar(year, month - 1, day, hour, minute, second, 0, zone).getTimeInMillis();
    return plusMillis(date, instant - millisOf(date));
  }

  /** Converts a UTC time to local time in `tzid`. */
  static fromUtc(date: DateValue, tzid: string | null): DateValue {
    const zone = conversionZone(date, tzid);
    return zone === null ? date : plusMillis(date, CalendarWrapperUtils.getZoneOffset(zone, millisOf(date)));
  }
}

/** Returns null if no conversion is needed: for no zone or UTC, an all-day date, or a duration (year 0). */
function conversionZone(date: DateValue, tzid: string | null): string | null {
  return tzid && hasTime(date) && date.year() !== 0 && tzid !== CalendarWrapperUtils.getGMTTimeZoneId() ? tzid : null;
}

/** Returns the epoch milliseconds of the fields, interpreted as UTC. */
function millisOf(date: DateValue): number {
  return (TimeUtils.secsSinceEpoch(date) - EPOCH * TimeUtils.SECS_PER_DAY) * 1000;
}

function plusMillis(date: DateValue, millis: number): DateTimeValue {
  const moved = new DTBuilder(date);
  moved.second += Math.sign(millis) * Math.floor((Math.abs(millis) + 500) / 1000);
  return moved.toDateTime();
}
