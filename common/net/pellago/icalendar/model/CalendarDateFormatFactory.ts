/*
 * Turns a pattern string into a new DateFormat on each call, and holds the patterns that iCalendar
 * dates and times use.
 */
import { Log } from '#task/util/Log.ts';
import { DateFormat } from '../util/DateFormat.ts';

/** Creates formats for the date patterns of iCalendar values. */
export class CalendarDateFormatFactory {
  static readonly DATETIME_PATTERN = "yyyyMMdd'T'HHmmss";
  static readonly DATETIME_UTC_PATTERN = "yyyyMMdd'T'HHmmss'Z'";
  static readonly DATE_PATTERN = 'yyyyMMdd';
  static readonly TIME_PATTERN = 'HHmmss';
  static readonly TIME_UTC_PATTERN = "HHmmss'Z'";

  private constructor() {}

  static getInstance(pattern: string): DateFormat {
    // Object.values yields the pattern constants, as static methods aren't enumerable. Another
    // pattern is only logged, in debug mode, and still gets a format.
    if (Log.isDebugEnabled && !Object.values(CalendarDateFormatFactory).includes(pattern)) {
      Log.d('CalendarDateFormatFactory', `unexpected date format pattern: ${pattern}`);
    }
    return new DateFormat(pattern);
  }
}
