import { IllegalArgumentException, IndexOutOfBoundsException } from '#core/errors.ts';
import { isLeapYear } from '#core/gregorian.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { DateTime, ICalDate } from '../model/dateValues.ts';
import type { ICalTimeZone } from '../model/ICalTimeZone.ts';
import type { ICalValue } from '../model/parameter/ICalValue.ts';
import { TimeZones } from './TimeZones.ts';

/** Helpers for rounding instants, and for week and day numbers that count from the end. */
export class Dates {
  static readonly MILLIS_PER_SECOND = 1000;
  static readonly MILLIS_PER_MINUTE = 60_000;
  static readonly MILLIS_PER_HOUR = 3_600_000;
  static readonly MILLIS_PER_DAY = 86_400_000;
  static readonly MILLIS_PER_WEEK = 604_800_000;
  static readonly DAYS_PER_WEEK = 7;
  static readonly PRECISION_SECOND = 0;
  static readonly PRECISION_DAY = 1;
  static readonly MAX_WEEKS_PER_YEAR = 53;
  static readonly MAX_DAYS_PER_YEAR = 366;
  static readonly MAX_DAYS_PER_MONTH = 31;

  private constructor() {}

  /** The current time, truncated to the second, in epoch milliseconds. */
  static get currentTimeRounded(): number {
    return Dates.round(CalendarWrapperUtils.currentTimeMillis(), Dates.PRECISION_SECOND);
  }

  /** Truncates to the second, or to midnight in the given zone or else the user's. */
  static round(millis: number, precision: number, zone: ICalTimeZone | null = null): number {
    const second = Math.floor(millis / Dates.MILLIS_PER_SECOND) * Dates.MILLIS_PER_SECOND;
    if (precision !== Dates.PRECISION_DAY) return second;
    const { year, month, day, timeZoneId } = new OVCalendar(second, zone?.getLocalId());
    return new OVCalendar(year, month, day, 0, 0, 0, 0, timeZoneId).getTimeInMillis();
  }

  /** Converts to a DATE or DATE-TIME value, according to `type`. A null date gives today. */
  static getInstance(date: OVCalendar | null, type: ICalValue | null): ICalDate {
    if (!date) return new ICalDate(CalendarWrapperUtils.currentTimeMillis());
    return type?.value === 'DATE' ? new ICalDate(date) : new DateTime(date);
  }

  /** The current time in the zone of the date. */
  static getCalendarInstance(date: ICalDate): OVCalendar {
    return CalendarWrapperUtils.now(zoneIdOf(date));
  }

  /** Converts a negative week number, where -1 is the last week of the date's year, to a positive one. */
  static getAbsWeekNo(date: OVCalendar | null, weekNo: number): number {
    return fromStart('week number', weekNo, Dates.MAX_WEEKS_PER_YEAR, () => {
      const { year, timeZoneId } = date ?? CalendarWrapperUtils.now();
      // 28 December is always in the last week of its year, whichever day the week starts on.
      return new OVCalendar(year, 11, 28, 0, 0, 0, 0, timeZoneId).get(OVCalendar.WEEK_OF_YEAR);
    });
  }

  static getAbsYearDay(date: OVCalendar | null, yearDay: number): number {
    return fromStart('year day', yearDay, Dates.MAX_DAYS_PER_YEAR, () =>
      isLeapYear((date ?? CalendarWrapperUtils.now()).year) ? 366 : 365,
    );
  }

  static getAbsMonthDay(date: OVCalendar | null, monthDay: number): number {
    return fromStart('month day', monthDay, Dates.MAX_DAYS_PER_MONTH, () =>
      (date ?? CalendarWrapperUtils.now()).getMaxDayOfMonth(),
    );
  }
}

/** The host's ID for the zone of a date; the user's zone for a floating value. */
export function zoneIdOf(date: OVCalendar): string {
  if (date instanceof DateTime && (date.isUtc || date.timeZone)) return date.timeZoneId;
  return date instanceof DateTime || !(date instanceof ICalDate)
    ? CalendarWrapperUtils.getCurrentTimeZoneID()
    : TimeZones.dateTimeZone.getLocalId();
}

/**
 * An instant as a `DateTime` in the zone of `date`, or in the user's zone if `date` has no time. Converting by way of
 * the user's zone instead would be an hour off when daylight saving time ends there.
 */
export function inZoneOf(date: ICalDate, instant: number): DateTime {
  const time = new DateTime(date);
  time.setTimeInMillis(instant);
  return time;
}

export function utcTime(instant: number): DateTime {
  return inZoneOf(new DateTime(true), instant);
}

function fromStart(what: string, position: number, max: number, count: () => number): number {
  if (position === 0 || Math.abs(position) > max) throw new IllegalArgumentException(`Invalid ${what} [${position}]`);
  if (position > 0) return position;
  const found = count() + 1 + position;
  if (found < 1) throw new IndexOutOfBoundsException(`No ${what} ${position}`);
  return found;
}
