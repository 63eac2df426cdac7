import { NotImplementedError } from '#core/errors.ts';
import type { DateIterator } from '#ical/compat/javautil/DateIterator.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { LunarIterator } from './LunarIterator.ts';
import type { OrvRRule } from './OrvRRule.ts';
import { ShakaIterator } from './ShakaIterator.ts';

/**
 * The iterator for the rule's calendar, or null for a Gregorian rule. Its dates are in the start's zone, so a start
 * that holds the task's wall clock in GMT gives dates of the same kind.
 */
export function createCalendarIterator(
  start: OVCalendar,
  rule: OrvRRule,
  isLunarLeapMonthRepeat: boolean,
): DateIterator | null {
  switch (rule.calendarName) {
    case null:
      return null;
    case 'LUNAR':
      return new LunarIterator(start, rule, isLunarLeapMonthRepeat);
    case 'SHAKA':
      return new ShakaIterator(start, rule);
    default:
      throw new NotImplementedError(`${rule.calendarName} rules`);
  }
}
