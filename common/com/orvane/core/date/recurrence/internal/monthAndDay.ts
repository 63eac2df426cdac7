import { OtherCalendar } from '#chrono/custom/OtherCalendar.ts';
import { Lunar } from '#recurrence/lunar/Lunar.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { Log } from '#task/util/Log.ts';
import type { CalendarRuleName } from '../OrvRRule.ts';

/** The keys of `OtherCalendar`. LUNAR rules use the built-in table instead, as their iterator does. */
const CALENDAR_KEYS = {
  KOREAN: 'korean-lunar',
  HEBCAL: 'hebcal',
  SHAKA: 'shaka',
  PERSIAN: 'persian',
  VIETNAM: 'vietnam',
  HIJRI: 'hijri',
  KUWAITI: 'hijri-kuwaiti',
  SAUDI: 'hijri-saudi',
} as const;

/**
 * The BYMONTH and BYMONTHDAY values of a date in a rule's calendar; null if the date is outside the calendar's range. A
 * leap month has the number of the month that it follows.
 */
export function monthAndDayIn(
  calendar: CalendarRuleName | null,
  date: OVCalendar,
): { month: number; day: number } | null {
  if (!calendar) return { month: date.month + 1, day: date.day };
  if (calendar === 'LUNAR') {
    const { month, day } = new Lunar(date);
    return day === 0 ? null : { month, day };
  }
  try {
    const [, month, day] = OtherCalendar.calendarToOtherCalendar(CALENDAR_KEYS[calendar], date);
    return { month, day };
  } catch (error) {
    Log.e('OrvRRule', `The ${calendar} calendar has no date for ${date}`, error);
    return null;
  }
}
