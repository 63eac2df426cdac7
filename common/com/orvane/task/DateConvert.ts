import type { OVCalendar } from './OVCalendar.ts';

/** The fields of a local date and time, with its time zone. */
export type WallClock = readonly [
  year: number,
  month: number,
  day: number,
  hour: number,
  minute: number,
  second: number,
  milliSecond: number,
  timeZoneId: string,
];

/**
 * The clock, time zone and date formatting service that the host provides. Months are 0-based, instants are epoch
 * milliseconds, and zones are IANA names. Methods must return new calendars, because the library mutates them.
 */
export interface DateConvert {
  now(): OVCalendar;
  nowWithZone(timeZone: string): OVCalendar;
  currentTimeMillis(): number;
  getInstanceByTimeAndZone(millis: number, timeZoneId: string): OVCalendar;
  /** Out-of-range fields, including negative ones, roll over into the next larger field. */
  getInstance(...time: WallClock): OVCalendar;
  /** Returns the offset in milliseconds east of UTC, including daylight saving time. */
  getZoneOffset(zone: string, timeMillis: number): number;
  getCurrentTimeZoneID(): string;
  /** Lets the library check a zone name without triggering the warning that using an unknown zone may log. */
  isKnownTimeZone?(name: string): boolean;
  /** 1 = Sunday to 7 = Saturday. */
  getFirstDayOfWeek(): number;
  getGMTTimeZoneId(): string;
  /** Must not return "" or "-1", which are reserved for a null date. */
  formatServerDate(value: OVCalendar): string;
  parseServerDate(date: string | null | undefined): OVCalendar | null;
  convertDateFromOneTimeZoneToAnotherTimeZone(
    oneTimeZone: string,
    oneStartDate: OVCalendar | null | undefined,
    anotherTimeZone: string,
  ): OVCalendar | null;
  convertDateToUTC(timeZone: string, date: OVCalendar | null | undefined): OVCalendar | null;
  /** Returns the fields as written, without time zone conversion. */
  parseServerDateByPattern(pattern: string, value: string): OVCalendar | null;
  formatDateByTimeZone(pattern: string, timeInMillis: number, timeZoneId: string): string;
  getTimeInMillisOfFields(value: OVCalendar): number;
  getDayOfWeek(...time: WallClock): number;
  getWeekOfYear(...time: WallClock): number;
}
