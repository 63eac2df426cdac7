import type { OVCalendar } from '#task/OVCalendar.ts';

/** A task or event of the host, as the recurrence generator reads it. */
export interface RecurringObject {
  /** The rule string; see `OrvRRule`. */
  readonly repeatFlag: string | null;
  /** One of `RepeatFromStatus`. Left out, it means "from the due date"; null means the default mode. */
  readonly repeatFrom?: string | null;
  /** The task's due date or the event's start. */
  readonly startDate: OVCalendar | null;
  /** The days on which the series is skipped, each in its own zone. */
  readonly exDates?: readonly OVCalendar[];
  readonly completedTime?: OVCalendar | null;
  /** The zone whose wall clock the series keeps; null for the user's zone. */
  readonly timeZoneId: string | null;
}
