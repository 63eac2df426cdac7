import { NullPointerException } from '#core/errors.ts';
import type { DateConvert, WallClock } from './DateConvert.ts';
import type { OVCalendar } from './OVCalendar.ts';

/**
 * The one gate to clock, zones and date texts. The host installs its date service here before its first call;
 * with `initTime` above 0 the whole library takes that instant for now.
 */
export class CalendarWrapperUtils {
  static dateConvert: DateConvert | null = null;
  /** Epoch milliseconds. */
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

  /** Now, when there is no date. */
  static convertDateToTime(date: OVCalendar | null | undefined): number {
    return (date ?? CalendarWrapperUtils.now()).getTimeInMillis();
  }

  /** An instant as the user's clock shows it. */
  static getInstance(millisSeconds: number): OVCalendar;
  /** A wall-clock time in the given zone, or in the user's; fields outside their range carry over. */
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

  /** The instant of the fields as they stand, as a whole number. */
  static getTimeInMillisOfFields(value: OVCalendar): number {
    return Math.trunc(service().getTimeInMillisOfFields(value)) || 0;
  }

  static getDayOfWeek(value: OVCalendar): number {
    return service().getDayOfWeek(...fieldsOf(value));
  }

  static getWeekOfYear(value: OVCalendar): number {
    return service().getWeekOfYear(...fieldsOf(value));
  }

  /** The value's wall clock taken as UTC, as the user's clock shows it. */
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
