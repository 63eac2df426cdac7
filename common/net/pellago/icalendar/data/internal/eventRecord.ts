import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import type { VEvent } from '../../model/component/VEvent.ts';
import { DateTime, ICalDate } from '../../model/dateValues.ts';
import { Property } from '../../model/Property.ts';
import type { ExDate } from '../../model/property/dateLists.ts';
import type { RecurrenceId } from '../../model/property/dates.ts';
import { CalendarEvent } from '../CalendarEvent.ts';

/** Fills in the fields that depend on the event alone. Times stay in the zones in which they are written. */
export function recordOf(event: VEvent): CalendarEvent {
  const record = new CalendarEvent();
  record.uid = event.getProperty(Property.UID)?.value ?? null;
  record.title = event.summary?.value ?? '';
  record.content = event.description?.value ?? null;
  record.location = event.location?.value ?? null;
  record.sequence = event.sequence?.sequenceNo ?? -1;
  record.exDates = exceptionsOf(event);
  const [start, end] = [event.startDate?.getDate() ?? null, endOf(event)];
  record.isAllDay = isWholeDay(start ?? end);
  record.dueStart = start && record.isAllDay ? midnightOf(start) : start;
  record.dueEnd = end && record.isAllDay ? midnightOf(end) : end;
  if (start && record.dueStart && record.dueEnd && !record.dueEnd.after(record.dueStart)) {
    record.dueEnd = record.isAllDay ? midnightOf(start, 1) : new DateTime(start);
  }
  record.repeatFirstDate = record.dueStart;
  const occurrence = event.getProperty(Property.RECURRENCE_ID) as RecurrenceId | null;
  if (occurrence) {
    if (!occurrence.isUtc) occurrence.isUtc = true;
    record.recurrenceId = occurrence.value;
    record.originalStartTime = CalendarWrapperUtils.parseServerDate(record.recurrenceId);
  }
  return record;
}

/** Null also when a mistyped duration leads beyond the year 9999. */
function endOf(event: VEvent): OVCalendar | null {
  const end = event.getEndDate(false)?.getDate() ?? event.deriveEnd();
  return end && Math.abs(end.year) > 9999 ? null : end;
}

/** The event's EXDATE values. A date, or any value of an all-day event, gives the user's midnight on the written day. */
export function exceptionsOf(event: VEvent): OVCalendar[] {
  if (!event.getProperty(Property.EXDATE)) return [];
  const isAllDay = isWholeDay(event.startDate?.getDate() ?? null);
  const exceptions = event.getProperties(Property.EXDATE).toArrayList() as ExDate[];
  return exceptions
    .flatMap(({ dates }) => dates?.toArrayList() ?? [])
    .map((date) => (isAllDay || isWholeDay(date) ? midnightOf(date) : date));
}

export function isWholeDay(date: OVCalendar | null): boolean {
  return date instanceof ICalDate && !(date instanceof DateTime);
}

/** Midnight in the user's zone on the same date: an all-day event has the same date everywhere. */
export function midnightOf({ year, month, day }: OVCalendar, daysLater = 0): OVCalendar {
  return CalendarWrapperUtils.getInstance(year, month, day + daysLater, 0, 0, 0);
}

export function inZone(date: OVCalendar, timeZone: string): OVCalendar {
  if (date.timeZoneId === timeZone) return date;
  return CalendarWrapperUtils.getInstanceByTimeAndZone(date.getTimeInMillis(), timeZone);
}
