import type { OVCalendar } from '#task/OVCalendar.ts';
import type { CalendarEvent } from '../CalendarEvent.ts';
import { midnightOf } from './eventRecord.ts';

interface Override {
  readonly record: CalendarEvent;
  /** A RECURRENCE-ID with a time, in the zone in which it is written. */
  readonly writtenId: OVCalendar | null;
}

/** Links the records that override single occurrences to the master of their series, by UID. */
export class SeriesIndex {
  private readonly masters = new Map<string, CalendarEvent>();
  private readonly overrides = new Map<string, Override[]>();

  add(record: CalendarEvent, isCancelled: boolean, writtenId: OVCalendar | null): void {
    const { uid, recurrenceId } = record;
    if (!uid) return;
    if (recurrenceId) {
      if (!this.overrides.has(uid)) this.overrides.set(uid, []);
      this.overrides.get(uid)?.push({ record, writtenId });
    } else if (!isCancelled) {
      this.masters.set(uid, record);
    }
  }

  /** Adds moved and cancelled occurrences to their master's `exDates`, so that they don't show at their old time. */
  excludeOverrides(): void {
    for (const [uid, overrides] of this.overrides) {
      const master = this.masters.get(uid);
      if (!master) continue;
      const starts = new Map<number, OVCalendar>();
      for (const { record, writtenId } of overrides) {
        // Some servers identify an all-day occurrence by its midnight in their own zone.
        if (master.isAllDay && writtenId) record.originalStartTime = midnightOf(writtenId);
        const start = record.originalStartTime;
        if (start) starts.set(start.getTimeInMillis(), start);
      }
      master.exDates = [...(master.exDates ?? []), ...starts.values()];
    }
  }
}
