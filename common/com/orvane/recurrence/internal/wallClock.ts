/** Series are expanded on wall-clock values labelled as GMT, where no clock change can shift a time of day. */
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { cloneCalendar } from './cloneCalendar.ts';

/** The same date and time of day, to the second, labelled with another zone. The fields are not normalised. */
export function relabel({ year, month, day, hour, minute, second }: OVCalendar, zone: string): OVCalendar {
  return new OVCalendar(year, month, day, hour, minute, second, 0, zone);
}

/** What the clocks of a zone show at an instant, labelled as GMT. */
export function wallClockAt(instant: number, zone: string): OVCalendar {
  return relabel(CalendarWrapperUtils.getInstanceByTimeAndZone(instant, zone), CalendarWrapperUtils.getGMTTimeZoneId());
}

/** A date's wall clock in a zone, labelled as GMT. A date of that zone keeps its time even if the clocks skip it. */
export function wallClockOf(date: OVCalendar, zone: string): OVCalendar {
  return date.timeZoneId === zone
    ? cloneCalendar(relabel(date, CalendarWrapperUtils.getGMTTimeZoneId()))
    : wallClockAt(date.getTimeInMillis(), zone);
}

/** The instant at which the clocks of a zone show this time. The host resolves times that are skipped or repeated. */
export function instantOf(wallClock: OVCalendar, zone: string): number {
  return relabel(wallClock, zone).getTimeInMillis();
}
