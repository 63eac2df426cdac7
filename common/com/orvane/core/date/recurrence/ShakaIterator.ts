/*
 * Works like the Persian iterator, with the same solar settings and superclass search, but passes
 * the Indian calendar class and its own label.
 */
import { IndianCalendar } from '#chrono/calendar/IndianCalendar.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { BaseCalendarIterator } from './BaseCalendarIterator.ts';
import { solarCalendar } from './internal/chronoCalendars.ts';
import type { OrvRRule } from './OrvRRule.ts';

/** Repeats in the Indian national calendar. */
export class ShakaIterator extends BaseCalendarIterator {
  constructor(startDate: OVCalendar, rrule: OrvRRule) {
    super(startDate, rrule, solarCalendar('Shaka', IndianCalendar));
  }
}
