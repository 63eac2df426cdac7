import { VietnameseCalendar } from '#chrono/calendar/VietnameseCalendar.ts';
import { NullPointerException } from '#core/errors.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { BaseCalendarIterator } from './BaseCalendarIterator.ts';
import { eastAsianCalendar } from './internal/chronoCalendars.ts';
import type { OrvRRule } from './OrvRRule.ts';

/** Repeats in the Vietnamese lunisolar calendar. A yearly rule also falls in the leap month of its month's number. */
export class VietnamIterator extends BaseCalendarIterator {
  constructor(startDate: OVCalendar, rrule: OrvRRule) {
    super(startDate, rrule, eastAsianCalendar('Vietnam', VietnameseCalendar));
  }

  protected override exhaustedError(): Error {
    return new NullPointerException();
  }
}
