import { KoreanCalendar } from '#chrono/calendar/KoreanCalendar.ts';
import { NullPointerException } from '#core/errors.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { BaseCalendarIterator } from './BaseCalendarIterator.ts';
import { eastAsianCalendar } from './internal/chronoCalendars.ts';
import type { OrvRRule } from './OrvRRule.ts';

/** Repeats in the Korean lunisolar calendar. A yearly rule is also due in a leap month that follows its month. */
export class KoreanIterator extends BaseCalendarIterator {
  constructor(startDate: OVCalendar, rrule: OrvRRule) {
    super(startDate, rrule, eastAsianCalendar('Korean', KoreanCalendar));
  }

  protected override exhaustedError(): Error {
    return new NullPointerException();
  }
}
