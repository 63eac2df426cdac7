import type { CalendarEvent } from '#icalendar/data/index.ts';
import { TooComplexException } from '#icalendar/model/index.ts';
import { CalendarUtils } from '#icalendar/util/index.ts';
import type { OVCalendar } from '#task/index.ts';
import type { FeedEvent } from '../../../shell/messages.ts';
import { dayOfCalendar, MS_PER_DAY } from '../dates/days.ts';

/** Laying out a title of a megabyte takes seconds. */
const MAX_LABEL_LENGTH = 500;

const MAX_COMPONENTS = 100_000;
const MAX_LIST_VALUES = 200_000;
/** Limits the lines, and also the escapes such as `\n`. A real feed of 20 MB, the largest download, has far fewer. */
const MAX_LINES = 2_000_000;

const shorten = (text: string): string =>
  text.length > MAX_LABEL_LENGTH ? `${text.slice(0, MAX_LABEL_LENGTH).toWellFormed()}…` : text;

/**
 * Whether parsing would block the page for many seconds. This is a cheap estimate: it counts the components (events,
 * alarms, zones), the rules, dates and comma-separated values, the lines and the escapes. Folds can hide values from it,
 * so the parser also limits what it finds.
 */
export function isTooComplex(text: string): boolean {
  const hasMoreThan = (limit: number, pattern: RegExp) => {
    let count = 0;
    while (count <= limit && pattern.test(text)) count++;
    return count > limit;
  };
  return (
    hasMoreThan(MAX_COMPONENTS, /^BEGIN:/gim) ||
    hasMoreThan(MAX_LIST_VALUES, /^(?:EXDATE|RDATE|RRULE)|\w,[-+\w]/gim) ||
    hasMoreThan(MAX_LINES, /\r\n?|\n/g) ||
    hasMoreThan(MAX_LINES, /\\/g)
  );
}

/**
 * A feed's own name and its events as they are stored. Throws if the text isn't a complete calendar, or too complex after
 * all. When its results change, raise `PARSER_VERSION` in `shell/store/downloadFeed.ts`.
 */
export function parseFeed(text: string): { name: string; events: FeedEvent[] } {
  const records = CalendarUtils.parseStringToCalendar(text);
  if (records.length > MAX_COMPONENTS) throw new TooComplexException('The feed has too many events');
  return {
    name: shorten(records[0]?.calendarName.trim() ?? ''),
    events: withoutSuperseded(records).flatMap((record) =>
      record.repeatFirstDate ? eventOf(record, record.repeatFirstDate) : [],
    ),
  };
}

/** Of the records with the same UID and RECURRENCE-ID, keeps those with the highest sequence number, one per start. */
function withoutSuperseded(records: CalendarEvent[]): CalendarEvent[] {
  const keyOf = ({ uid, recurrenceId }: CalendarEvent) => `${recurrenceId ?? ''} ${uid}`;
  const latest = new Map<string, number>();
  for (const record of records) {
    const key = keyOf(record);
    latest.set(key, Math.max(record.sequence, latest.get(key) ?? record.sequence));
  }
  const seen = new Set<string>();
  return records.filter((record) => {
    if (!record.uid) return true;
    const keyWithStart = `${record.repeatFirstDate?.getTimeInMillis()} ${keyOf(record)}`;
    if (record.sequence !== latest.get(keyOf(record)) || seen.has(keyWithStart)) return false;
    seen.add(keyWithStart);
    return true;
  });
}

function eventOf(record: CalendarEvent, firstDate: OVCalendar): FeedEvent {
  const { isAllDay, dueEnd } = record;
  const timeOf = (date: OVCalendar) => (isAllDay ? dayOfCalendar(date) * MS_PER_DAY : date.getTimeInMillis());
  const start = timeOf(firstDate);
  return {
    title: shorten(record.title),
    content: record.content ?? '',
    location: shorten(record.location ?? ''),
    start,
    end: dueEnd ? timeOf(dueEnd) : start + (isAllDay ? MS_PER_DAY : 0),
    // Not the record's `timeZone`, which is that of the whole feed.
    timeZone: isAllDay ? null : firstDate.timeZoneId,
    // A record that overrides one occurrence may quote the rule of its series.
    repeatRule: record.recurrenceId ? null : record.repeatFlag,
    exceptions: (record.exDates ?? []).map((date) => ({ day: dayOfCalendar(date), timeZone: date.timeZoneId })),
  };
}
