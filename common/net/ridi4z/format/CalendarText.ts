/** Holds the key of the ISO calendar in locale data. */
export class CalendarText {
  static readonly ISO_CALENDAR_TYPE = 'iso8601';

  private constructor() {}
}
