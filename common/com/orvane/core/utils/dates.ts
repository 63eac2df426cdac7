import { NumberFormatException } from '#core/errors.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { DateTimeUtils } from './DateTimeUtils.ts';

/**
 * Converts a "yyyyMMdd" string or a calendar to a date in the user's time zone. A string of another length means now.
 */
export function exDateToCalendar(date: string | OVCalendar | null | undefined): OVCalendar {
  if (typeof date !== 'string') return CalendarWrapperUtils.getInstance(CalendarWrapperUtils.convertDateToTime(date));
  if (date.length !== 8) return CalendarWrapperUtils.now();
  if (!/^\d{8}$/.test(date)) throw new NumberFormatException(`Not a date: ${date}`);
  return CalendarWrapperUtils.getInstance(
    Number(date.slice(0, 4)),
    Number(date.slice(4, 6)) - 1,
    Number(date.slice(6)),
  );
}

/** Moves `date` in place to midnight of the previous day. */
export function previousDay(date: OVCalendar): OVCalendar {
  date.add(OVCalendar.DAY_OF_YEAR, -1);
  DateTimeUtils.clearValueAfterDay(date);
  return date;
}
