/*
 * Binds the Persian calendar to the shared solar settings and leaves the search for dates to the
 * superclass, adding just a label and the calendar class.
 */
import { PersianCalendar } from '#chrono/calendar/PersianCalendar.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { BaseCalendarIterator } from './BaseCalendarIterator.ts';
import { solarCalendar } from './internal/chronoCalendars.ts';
import type { OrvRRule } from './OrvRRule.ts';

/** Repeats in the Persian calendar. */
export class PersianIterator extends BaseCalendarIterator {
  constructor(startDate: OVCalendar, rrule: OrvRRule) {
    super(startDate, rrule, solarCalendar('Persian', PersianCalendar));
  }
}
