import type { OrvRRule } from '#core/date/recurrence/OrvRRule.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import type { HolidayCheckable } from '../HolidayCheckable.ts';
import { isCustomRepeatRule, isOfficialWorkDayRepeat } from './ruleKinds.ts';

type DateTest = (date: OVCalendar) => boolean;

function midnightOf({ year, month, day, timeZoneId }: OVCalendar): OVCalendar {
  return CalendarWrapperUtils.getInstance(year, month, day, 0, 0, 0, 0, timeZoneId);
}

function isWeekend(date: OVCalendar): boolean {
  const weekday = date.get(OVCalendar.DAY_OF_WEEK);
  return weekday === OVCalendar.SATURDAY || weekday === OVCalendar.SUNDAY;
}

/** Monday to Friday, unless the host's calendar says otherwise. */
export function isOfficialWorkDay(date: OVCalendar, holidays: HolidayCheckable): boolean {
  const day = midnightOf(date);
  return holidays.isWorkday(day) || !(holidays.isRest(day) || isWeekend(date));
}

/** Returns a predicate that is true for the dates that the rule's skip list excludes. */
export function skipTest(rule: OrvRRule, repeatFrom: string | null, holidays: HolidayCheckable): DateTest {
  const { isSkipLegalRestDay, isSkipWeekend, isSkipWorkDay4CN } = rule;
  // Skipping both holidays and weekends means "on working days", which includes official working days on a weekend.
  const keepsWorkDays =
    isOfficialWorkDayRepeat(rule, repeatFrom) ||
    (isCustomRepeatRule(rule, repeatFrom) && isSkipLegalRestDay && isSkipWeekend && !isSkipWorkDay4CN);
  const isDayOff: DateTest = keepsWorkDays
    ? (date) => !isOfficialWorkDay(date, holidays)
    : (date) => (isSkipLegalRestDay && holidays.isRest(midnightOf(date))) || (isSkipWeekend && isWeekend(date));
  return (date) => isDayOff(date) || (isSkipWorkDay4CN && isOfficialWorkDay(date, holidays));
}

/** Returns a predicate that is true for a date on the same day as an exception date, in the exception's zone. */
export function exceptionTest(exDates: readonly OVCalendar[]): DateTest {
  const daysByZone = new Map<string, Set<number>>();
  for (const { timeZoneId, dateInt } of exDates) {
    daysByZone.set(timeZoneId, (daysByZone.get(timeZoneId) ?? new Set<number>()).add(dateInt));
  }
  return (date) => {
    for (const [zone, days] of daysByZone) {
      const seen = zone === date.timeZoneId ? date : new OVCalendar(date.getTimeInMillis(), zone);
      if (days.has(seen.dateInt)) return true;
    }
    return false;
  };
}
