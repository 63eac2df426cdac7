import { NullPointerException } from '#core/errors.ts';
import type { DateConvert, WallClock } from './DateConvert.ts';
import type { OVCalendar } from './OVCalendar.ts';

/**
 * The library's only access to the clock, time zones and date formatting. The host must set `dateConvert` before
 * calling the library.
 */
export class CalendarWrapperUtils {
  static dateConvert: DateConvert | null = null;
  /** If positive, freezes the library's clock at this instant, in epoch milliseconds. */
  static initTime = -1;

  private constructor() {}

  static now(timeZone?: string): OVCalendar {
    const host = service();
    const frozen = CalendarWrapperUtils.initTime > 0;
    if (timeZone === undefined) {
      return frozen
        ? host.getInstanceByTimeAndZone(CalendarWrapperUtils.initTime, host.getCurrentTimeZoneID())
        : host.now();
    }
    const now = host.nowWithZone(timeZone);
    if (frozen) now.setTimeInMillis(CalendarWrapperUtils.initTime);
    return now;
  }

  static currentTimeMillis(): number {
    return CalendarWrapperUtils.initTime > 0 ? CalendarWrapperUtils.initTime : service().currentTimeMillis();
  }

  /** Returns the date's epoch milliseconds. A null date means now. */
  static convertDateToTime(date: OVCalendar | null | undefined): number {
    return (date ?? CalendarWrapperUtils.now()).getTimeInMillis();
  }

  /** Creates a calendar from epoch milliseconds, in the user's time zone. */
  static getInstance(millisSeconds: number): OVCalendar;
  /** Creates a calendar from local fields. The zone defaults to the user's, and out-of-range fields roll over. */
  static getInstance(
    year: number,
    month: number,
    day: number,
    hour?: number,
    minute?: number,
    second?: number,
    milliSecond?: number,
    timeZoneId?: string,
  ): OVCalendar;
  static getInstance(
    first: number,
    month?: number,
    day?: number,
    hour = 0,
    minute = 0,
    second = 0,
    milliSecond = 0,
    timeZoneId?: string,
  ): OVCalendar {
    const host = service();
    if (month === undefined || day === undefined) {
      return host.getInstanceByTimeAndZone(first, host.getCurrentTimeZoneID());
    }
    const zone = timeZoneId ?? host.getCurrentTimeZoneID();
    return host.getInstance(first, month, day, hour, minute, second, milliSecond, zone);
  }

  static getInstanceByTimeAndZone(millisSeconds: number, timeZoneId: string): OVCalendar {
    return service().getInstanceByTimeAndZone(millisSeconds, timeZoneId);
  }

  static getZoneOffset(zone: string, timeMillis: number): number {
    return service().getZoneOffset(zone, timeMillis);
  }

  static getCurrentTimeZoneID(): string {
    return service().getCurrentTimeZoneID();
  }

  static getFirstDayOfWeek(): number {
    return service().getFirstDayOfWeek();
  }

  static getGMTTimeZoneId(): string {
    return service().getGMTTimeZoneId();
  }

  static formatServerDate(value: OVCalendar): string {
    return service().formatServerDate(value);
  }

  static parseServerDate(date: string | null | undefined): OVCalendar | null {
    return service().parseServerDate(date);
  }

  static convertDateFromOneTimeZoneToAnotherTimeZone(
    oneTimeZone: string,
    oneStartDate: OVCalendar | null | undefined,
    anotherTimeZone: string,
  ): OVCalendar | null {
    return service().convertDateFromOneTimeZoneToAnotherTimeZone(oneTimeZone, oneStartDate, anotherTimeZone);
  }

  static convertDateToUTC(timeZone: string, date: OVCalendar | null | undefined): OVCalendar | null {
    return service().convertDateToUTC(timeZone, date);
  }

  static parseServerDateByPattern(pattern: string, value: string): OVCalendar | null {
    return service().parseServerDateByPattern(pattern, value);
  }

  static formatDateByTimeZone(pattern: string, timeInMillis: number, timeZoneId: string): string {
    return service().formatDateByTimeZone(pattern, timeInMillis, timeZoneId);
  }

  /** Returns the epoch milliseconds of the calendar's current fields, as an integer. NaN and -0 become 0. */
  static getTimeInMillisOfFields(value: OVCalendar): number {
    return Math.trunc(service().getTimeInMillisOfFields(value)) || 0;
  }

  static getDayOfWeek(value: OVCalendar): number {
    return service().getDayOfWeek(...fieldsOf(value));
  }

  static getWeekOfYear(value: OVCalendar): number {
    return service().getWeekOfYear(...fieldsOf(value));
  }

  /** Interprets the calendar's fields as UTC, and converts that instant to the user's time zone. */
  static convertUtcDateToLocalDate(dueStart: OVCalendar | null | undefined): OVCalendar | null {
    const host = service();
    return host.convertDateFromOneTimeZoneToAnotherTimeZone(
      host.getGMTTimeZoneId(),
      dueStart,
      host.getCurrentTimeZoneID(),
    );
  }
}

function fieldsOf(value: OVCalendar): WallClock {
  const { year, month, day, hour, minute, second, milliSecond, timeZoneId } = value;
  return [year, month, day, hour, minute, second, milliSecond, timeZoneId];
}

function service(): DateConvert {
  const { dateConvert } = CalendarWrapperUtils;
  if (!dateConvert) throw new NullPointerException('The host has not installed its date service.');
  return dateConvert;
}
