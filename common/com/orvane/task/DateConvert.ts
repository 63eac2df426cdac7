import type { OVCalendar } from './OVCalendar.ts';

/** What the clocks of a zone show. */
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
 * What the library asks of its host about clock, zones and date texts. Months count from 0, instants are epoch
 * milliseconds, zones IANA names; every calendar value given back is a new one, which the library changes freely.
 */
export interface DateConvert {
  now(): OVCalendar;
  nowWithZone(timeZone: string): OVCalendar;
  currentTimeMillis(): number;
  getInstanceByTimeAndZone(millis: number, timeZoneId: string): OVCalendar;
  /** Fields outside their range carry into the next larger one, in either direction. */
  getInstance(...time: WallClock): OVCalendar;
  /** Milliseconds east of UTC, daylight saving included. */
  getZoneOffset(zone: string, timeMillis: number): number;
  getCurrentTimeZoneID(): string;
  /** Lets the library test a zone name without the warning that using an unknown one may log. */
  isKnownTimeZone?(name: string): boolean;
  /** 1 = Sunday to 7 = Saturday. */
  getFirstDayOfWeek(): number;
  getGMTTimeZoneId(): string;
  /** Never empty and never "-1": those two texts stand for no date. */
  formatServerDate(value: OVCalendar): string;
  parseServerDate(date: string | null | undefined): OVCalendar | null;
  convertDateFromOneTimeZoneToAnotherTimeZone(
    oneTimeZone: string,
    oneStartDate: OVCalendar | null | undefined,
    anotherTimeZone: string,
  ): OVCalendar | null;
  convertDateToUTC(timeZone: string, date: OVCalendar | null | undefined): OVCalendar | null;
  /** The fields as written, without any change of zone. */
  parseServerDateByPattern(pattern: string, value: string): OVCalendar | null;
  formatDateByTimeZone(pattern: string, timeInMillis: number, timeZoneId: string): string;
  getTimeInMillisOfFields(value: OVCalendar): number;
  getDayOfWeek(...time: WallClock): number;
  getWeekOfYear(...time: WallClock): number;
}
