// Corrections to the UNTIL of a feed's recurrence rules. `Recur` reads every UNTIL with a time as UTC.
import { dayOf } from '#core/gregorian.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { ICalDate } from '../../model/dateValues.ts';
import type { Recur } from '../../model/Recur.ts';
import { Dates, utcTime } from '../../util/Dates.ts';
import { inZone, isWholeDay } from './eventRecord.ts';

/** An UNTIL that was written without a zone is in the zone of the event's start. */
export function placeFloatingUntil(rule: Recur, start: OVCalendar | null): void {
  const until = rule.getUntil();
  if (!until || !start) return;
  rule.setUntil(isWholeDay(start) ? dateOf(until) : reinterpret(until, start.timeZoneId));
}

/** Corrects an UNTIL that was written in UTC. A feed that names no zone is in the user's. */
export function correctUntil(rule: Recur, isAllDay: boolean, feedZone: string, feedNamesZone: boolean): void {
  const until = rule.getUntil();
  if (!until) return;
  if (isAllDay) {
    // West of Greenwich, the user's zone would turn midnight UTC into the day before.
    const isMidnight = until.getTimeInMillis() % Dates.MILLIS_PER_DAY === 0;
    const keepsDay = isEndOfDay(until) || (isMidnight && !feedNamesZone);
    rule.setUntil(dateOf(keepsDay ? until : inZone(until, feedZone)));
    return;
  }
  // Some feeds write 23:59:59 UTC as their local time and still mark it with a Z.
  if (until.minute !== 59 || until.second !== 59 || isEndOfDay(until) || isEndOfDay(inZone(until, feedZone))) return;
  const meant = reinterpret(until, feedZone);
  if (isEndOfDay(meant)) rule.setUntil(meant);
}

function isEndOfDay({ hour, minute, second }: OVCalendar): boolean {
  return hour === 23 && minute === 59 && second === 59;
}

function dateOf({ year, month, day }: OVCalendar): ICalDate {
  return new ICalDate(dayOf(year, month + 1, day) * Dates.MILLIS_PER_DAY);
}

/** Reads the fields as a local time in the zone, and returns that instant in UTC. */
function reinterpret(time: OVCalendar, zone: string): ICalDate {
  const utc = CalendarWrapperUtils.getGMTTimeZoneId();
  const converted = CalendarWrapperUtils.convertDateFromOneTimeZoneToAnotherTimeZone(zone, time, utc);
  return utcTime((converted ?? time).getTimeInMillis());
}
