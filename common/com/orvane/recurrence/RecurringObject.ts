import type { OVCalendar } from '#task/OVCalendar.ts';

/** A task or event of the host, as the recurrence generator reads it. */
export interface RecurringObject {
  /** The rule string; see `OrvRRule`. */
  readonly repeatFlag: string | null;
  /** One of `RepeatFromStatus`. Undefined means "from the due date"; null means the default mode. */
  readonly repeatFrom?: string | null;
  /** The task's due date or the event's start. */
  readonly startDate: OVCalendar | null;
  /** The exception dates (EXDATE). Each excludes one calendar day, in that value's own zone. */
  readonly exDates?: readonly OVCalendar[];
  readonly completedTime?: OVCalendar | null;
  /** The zone in which the series keeps its local time of day; null for the user's zone. */
  readonly timeZoneId: string | null;
}
