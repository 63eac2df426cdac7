import { IllegalArgumentException, IndexOutOfBoundsException } from '#core/errors.ts';
import { isLeapYear } from '#core/gregorian.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { DateTime, ICalDate } from '../model/dateValues.ts';
import type { ICalTimeZone } from '../model/ICalTimeZone.ts';
import type { ICalValue } from '../model/parameter/ICalValue.ts';
import { TimeZones } from './TimeZones.ts';

/** Instants, precisions and the counting of weeks and days from the end of their year or month. */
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

  /** The current second, in epoch milliseconds. */
  static get currentTimeRounded(): number {
    return Dates.round(CalendarWrapperUtils.currentTimeMillis(), Dates.PRECISION_SECOND);
  }

  /** The beginning of the second, or of the day in the given zone or the user's. */
  static round(millis: number, precision: number, zone: ICalTimeZone | null = null): number {
    const second = Math.floor(millis / Dates.MILLIS_PER_SECOND) * Dates.MILLIS_PER_SECOND;
    if (precision !== Dates.PRECISION_DAY) return second;
    const { year, month, day, timeZoneId } = new OVCalendar(second, zone?.getLocalId());
    return new OVCalendar(year, month, day, 0, 0, 0, 0, timeZoneId).getTimeInMillis();
  }

  /** A date, or a date with time, at the same instant; today without one. */
  static getInstance(date: OVCalendar | null, type: ICalValue | null): ICalDate {
    if (!date) return new ICalDate(CalendarWrapperUtils.currentTimeMillis());
    return type?.value === 'DATE' ? new ICalDate(date) : new DateTime(date);
  }

  /** Now, on the clock by which the date counts. */
  static getCalendarInstance(date: ICalDate): OVCalendar {
    return CalendarWrapperUtils.now(clockOf(date));
  }

  /** Of a negative number, the week that is so many from the end of the date's year; -1 is the last. */
  static getAbsWeekNo(date: OVCalendar | null, weekNo: number): number {
    return fromStart('week number', weekNo, Dates.MAX_WEEKS_PER_YEAR, () => {
      const { year, timeZoneId } = date ?? CalendarWrapperUtils.now();
      // Whichever day weeks begin on, that of 28 December is the last of its year.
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

/** The host's name of the zone in which a date's days count: for a value without one of its own, the user's. */
export function clockOf(date: OVCalendar): string {
  if (date instanceof DateTime && (date.isUtc || date.timeZone)) return date.timeZoneId;
  return date instanceof DateTime || !(date instanceof ICalDate)
    ? CalendarWrapperUtils.getCurrentTimeZoneID()
    : TimeZones.dateTimeZone.getLocalId();
}

/**
 * An instant on the clock of a time, or on the user's for a mere date. On the user's clock some instants look like the one
 * an hour before: between two other clocks this way never leads over it.
 */
export function timeOnClockOf(date: ICalDate, instant: number): DateTime {
  const time = new DateTime(date);
  time.setTimeInMillis(instant);
  return time;
}

export function utcTime(instant: number): DateTime {
  return timeOnClockOf(new DateTime(true), instant);
}

function fromStart(what: string, place: number, most: number, count: () => number): number {
  if (place === 0 || Math.abs(place) > most) throw new IllegalArgumentException(`Invalid ${what} [${place}]`);
  if (place > 0) return place;
  const found = count() + 1 + place;
  if (found < 1) throw new IndexOutOfBoundsException(`No ${what} ${place}`);
  return found;
}
