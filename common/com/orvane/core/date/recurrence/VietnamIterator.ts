import { VietnameseCalendar } from '#chrono/calendar/VietnameseCalendar.ts';
import { NullPointerException } from '#core/errors.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { BaseCalendarIterator } from './BaseCalendarIterator.ts';
import { eastAsianCalendar } from './internal/chronoCalendars.ts';
import type { OrvRRule } from './OrvRRule.ts';

/** Repeats in the Vietnamese lunisolar calendar. A yearly rule is also due in a leap month that follows its month. */
export class VietnamIterator extends BaseCalendarIterator {
  constructor(startDate: OVCalendar, rrule: OrvRRule) {
    super(startDate, rrule, eastAsianCalendar('Vietnam', VietnameseCalendar));
  }

  protected override exhaustedError(): Error {
    return new NullPointerException();
  }
}
