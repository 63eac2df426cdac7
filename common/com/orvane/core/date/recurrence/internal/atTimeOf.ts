import { dayIn, monthIn, yearIn } from '#core/gregorian.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';

/** Combines a packed date (see `gregorian.ts`) with the hour, minute and zone of an `OVCalendar`. */
export function atTimeOf(date: number, { hour, minute, timeZoneId }: OVCalendar): OVCalendar {
  return CalendarWrapperUtils.getInstance(yearIn(date), monthIn(date) - 1, dayIn(date), hour, minute, 0, 0, timeZoneId);
}
