import { dayIn, monthIn, yearIn } from '#core/gregorian.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';

/** A packed date of `gregorian.ts` with the hour, minute and zone of another value. */
export function atTimeOf(date: number, { hour, minute, timeZoneId }: OVCalendar): OVCalendar {
  return CalendarWrapperUtils.getInstance(yearIn(date), monthIn(date) - 1, dayIn(date), hour, minute, 0, 0, timeZoneId);
}
