import { textHash } from '#core/hash.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';

const PRINTED_FIELDS = [
  ...(['uid', 'title', 'content', 'dueStart', 'dueEnd', 'isAllDay', 'sequence', 'repeatFlag'] as const),
  ...(['repeatFirstDate', 'timeZone', 'exDates', 'location', 'reminders', 'recurrenceId'] as const),
];

/** One event of a subscribed calendar, as a flat record for display. */
export class CalendarEvent {
  static readonly FLAG_GOOGLE_CALENDAR = 'flag_google_';
  static readonly FLAG_SYSTEM_CALENDAR = 'flag_system_';
  static readonly FLAG_URL_CALENDAR = 'flag_URL_';
  static readonly LOCAL_CALENDAR_EVENT_PREFIX = 'ov_local_event_';

  uid: string | null = null;
  title = '';
  content: string | null = null;
  dueStart: OVCalendar | null = null;
  dueEnd: OVCalendar | null = null;
  isAllDay = false;
  /** The revision number: -1 if the feed has none, -1001 if the record didn't come from an import. */
  sequence = -1001;
  /** The recurrence rule, prefixed with "RRULE:". */
  repeatFlag: string | null = null;
  repeatFirstDate: OVCalendar | null = null;
  timeZone: string | null = null;
  /** The occurrences that are cancelled or overridden by a separate record. */
  exDates: OVCalendar[] | null = null;
  location: string | null = null;
  reminders: unknown[] | null = null;
  calendarName = '';
  /** If this record overrides one occurrence of a series, that occurrence's RECURRENCE-ID in UTC. */
  recurrenceId: string | null = null;
  originalStartTime: OVCalendar | null = null;

  /** Returns an ID that stays the same when the feed is imported again. */
  static generateObjectId(
    uid: string | null,
    repeatRule: string | null,
    originalStartTime: OVCalendar | null,
    title: string | null,
    dueStart: OVCalendar | null,
    dueEnd: OVCalendar | null,
  ): string {
    const time = (date: OVCalendar | null) => date?.getTimeInMillis() ?? 0;
    const terms = uid
      ? [textHash(uid), ...(originalStartTime ? [time(originalStartTime)] : [])]
      : [...(title ? [textHash(title)] : []), time(dueStart), time(dueEnd), textHash(repeatRule ?? '')];
    return String(terms.reduce((id, term) => BigInt.asIntN(64, id * 31n + BigInt(term)), 1n));
  }

  toString(): string {
    const text = (value: unknown) => (Array.isArray(value) ? `[${value.join(', ')}]` : value);
    return `CalendarEvent(${PRINTED_FIELDS.map((name) => `${name}=${text(this[name])}`).join(', ')})`;
  }
}
