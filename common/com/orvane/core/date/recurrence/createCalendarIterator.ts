import { HijriAlgorithm } from '#chrono/calendar/HijriAlgorithm.ts';
import { HijriCalendar } from '#chrono/calendar/HijriCalendar.ts';
import type { DateIterator } from '#ical/compat/javautil/DateIterator.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { HebcalIterator } from './HebcalIterator.ts';
import { HijriIterator } from './HijriIterator.ts';
import { KoreanIterator } from './KoreanIterator.ts';
import { LunarIterator } from './LunarIterator.ts';
import type { OrvRRule } from './OrvRRule.ts';
import { PersianIterator } from './PersianIterator.ts';
import { ShakaIterator } from './ShakaIterator.ts';
import { VietnamIterator } from './VietnamIterator.ts';

/**
 * The iterator for the rule's calendar, or null for a Gregorian rule. Its dates are in the start's zone, so if the
 * start is a local time stored as GMT, so are they.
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
    case 'KOREAN':
      return new KoreanIterator(start, rule);
    case 'VIETNAM':
      return new VietnamIterator(start, rule);
    case 'HEBCAL':
      return new HebcalIterator(start, rule);
    case 'SHAKA':
      return new ShakaIterator(start, rule);
    case 'PERSIAN':
      return new PersianIterator(start, rule);
    case 'HIJRI':
      return new HijriIterator(start, rule, HijriAlgorithm.WEST_ISLAMIC_CIVIL.getVariant());
    case 'KUWAITI':
      return new HijriIterator(start, rule, HijriAlgorithm.WEST_ISLAMIC_ASTRO.getVariant());
    case 'SAUDI':
      return new HijriIterator(start, rule, HijriCalendar.VARIANT_UMALQURA);
  }
}
