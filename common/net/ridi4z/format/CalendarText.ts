/** What names the ISO calendar among the calendars of locale data. */
export class CalendarText {
  static readonly ISO_CALENDAR_TYPE = 'iso8601';

  private constructor() {}
}
