/** Series are expanded on wall-clock values labelled as GMT, where no clock change can shift a time of day. */
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';

/** The same date and time of day, to the second, labelled with another zone. The fields are not normalised. */
export function relabel({ year, month, day, hour, minute, second }: OVCalendar, zone: string): OVCalendar {
  return new OVCalendar(year, month, day, hour, minute, second, 0, zone);
}

/** What the clocks of a zone show at an instant, labelled as GMT. */
export function wallClockAt(instant: number, zone: string): OVCalendar {
  return relabel(CalendarWrapperUtils.getInstanceByTimeAndZone(instant, zone), CalendarWrapperUtils.getGMTTimeZoneId());
}

/** The instant at which the clocks of a zone show this time. The host resolves times that are skipped or repeated. */
export function instantOf(wallClock: OVCalendar, zone: string): number {
  return relabel(wallClock, zone).getTimeInMillis();
}
