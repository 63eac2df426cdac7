/** Series are expanded on local (wall-clock) times stored as GMT values, so that DST can't shift the time of day. */
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { cloneCalendar } from './cloneCalendar.ts';

/** Copies the date and time fields, without milliseconds, to another zone. They are not converted or normalised. */
export function relabel({ year, month, day, hour, minute, second }: OVCalendar, zone: string): OVCalendar {
  return new OVCalendar(year, month, day, hour, minute, second, 0, zone);
}

/** The local time of an instant in a zone, stored as GMT. */
export function wallClockAt(instant: number, zone: string): OVCalendar {
  return relabel(CalendarWrapperUtils.getInstanceByTimeAndZone(instant, zone), CalendarWrapperUtils.getGMTTimeZoneId());
}

/** A date's local time in a zone, stored as GMT. A date already in that zone keeps its time even in a DST gap. */
export function wallClockOf(date: OVCalendar, zone: string): OVCalendar {
  return date.timeZoneId === zone
    ? cloneCalendar(relabel(date, CalendarWrapperUtils.getGMTTimeZoneId()))
    : wallClockAt(date.getTimeInMillis(), zone);
}

/** Converts a local time in a zone to an instant. The host resolves times in a DST gap or overlap. */
export function instantOf(wallClock: OVCalendar, zone: string): number {
  return relabel(wallClock, zone).getTimeInMillis();
}
