// All calls of the library's repeat calculator for the events of feeds.
import { RecurrenceGenerator, RepeatUtils } from '#recurrence/index.ts';
import { OVCalendar } from '#task/index.ts';
import type { StoredEvent } from '../../../shell/messages.ts';
import { calendarAt, dayAt, dayOfCalendar, MS_PER_DAY, midnightOf, taskDate } from '../dates/days.ts';
import { seriesStart } from '../repeat/series.ts';
import type { Workspace } from '../state/Workspace.ts';

/** What one feed's repeats may cost in one query. The calculator limits each rule, but a feed can have thousands. */
const MAX_EXPANSION_MS = 1500;
const MAX_OCCURRENCES = 250_000;
/** After a feed that took longer than this, the page gets to handle clicks before the next one. */
const SLOW_FEED_MS = 100;
/** The largest value that RFC 5545 allows in BYSETPOS. */
const MAX_SET_POSITION = 366;

/** One date of a feed's event. */
export interface Occurrence {
  /** Unique among all occurrences. */
  key: string;
  event: StoredEvent;
  isAllDay: boolean;
  /** Epoch milliseconds. An all-day occurrence has midnights in the current zone. */
  start: number;
  /** Exclusive. */
  end: number;
  /** The days on which the user sees it, both included. */
  firstDay: number;
  lastDay: number;
}

/**
 * The occurrences of all feeds that touch the days from `firstDay` to `lastDay`, ordered by their start. A feed that
 * exceeds its budget is marked as cut, and only its single events are returned.
 */
export async function eventsBetween(
  workspace: Workspace,
  firstDay: number,
  lastDay: number,
  { withContent = true } = {},
): Promise<Occurrence[]> {
  // No zone is more than a day away from UTC.
  const events = await workspace.call(
    'getEvents',
    (firstDay - 1) * MS_PER_DAY,
    (lastDay + 2) * MS_PER_DAY,
    withContent,
  );
  const [begin, end] = [midnightOf(firstDay), midnightOf(lastDay + 1) - 1];
  const expand = (event: StoredEvent) =>
    event.timeZone === null ? allDayOccurrences(event, firstDay, end) : timedOccurrences(event, begin, end);

  const { cutIds } = workspace.feeds;
  const byFeed: Occurrence[][] = [];
  for (const id of new Set(events.map(({ feedId }) => feedId))) {
    const own = events.filter(({ feedId }) => feedId === id);
    const started = performance.now();
    const wasCut = cutIds.value.includes(id);
    const withRepeats = wasCut ? null : expandWithinBudget(own, expand);
    if (!withRepeats && !wasCut) cutIds.value = [...cutIds.value, id];
    byFeed.push(withRepeats ?? own.filter(({ repeatRule }) => !repeatRule).flatMap(expand));
    if (performance.now() - started > SLOW_FEED_MS) await new Promise((resolve) => setTimeout(resolve));
  }
  return byFeed
    .flat()
    .filter((occurrence) => occurrence.lastDay >= firstDay && occurrence.firstDay <= lastDay)
    .sort((a, b) => a.start - b.start || Number(b.isAllDay) - Number(a.isAllDay) || a.event.id - b.event.id);
}

/** Null if the events take too long or have too many occurrences. */
function expandWithinBudget(events: StoredEvent[], expand: (event: StoredEvent) => Occurrence[]): Occurrence[] | null {
  const deadline = performance.now() + MAX_EXPANSION_MS;
  const occurrences: Occurrence[] = [];
  for (const event of events) {
    occurrences.push(...expand(event));
    if (event.repeatRule && (performance.now() > deadline || occurrences.length > MAX_OCCURRENCES)) return null;
  }
  return occurrences;
}

function allDayOccurrences(event: StoredEvent, windowFirstDay: number, windowEnd: number): Occurrence[] {
  const startDay = event.start / MS_PER_DAY;
  const length = event.end / MS_PER_DAY - startDay;
  const days = event.repeatRule
    ? seriesDates(event, seriesStart(taskDate(startDay)), midnightOf(windowFirstDay - length + 1), windowEnd).map(
        dayOfCalendar,
      )
    : [startDay];
  // A rule can be due more than once a day.
  return [...new Set(days)].map((firstDay) => ({
    key: `event ${event.id} ${firstDay}`,
    event,
    isAllDay: true,
    start: midnightOf(firstDay),
    end: midnightOf(firstDay + length),
    firstDay,
    lastDay: firstDay + length - 1,
  }));
}

function timedOccurrences(event: StoredEvent, windowBegin: number, windowEnd: number): Occurrence[] {
  const length = event.end - event.start;
  const starts = event.repeatRule
    ? seriesDates(event, new OVCalendar(event.start, event.timeZone as string), windowBegin - length, windowEnd).map(
        (date) => date.getTimeInMillis(),
      )
    : [event.start];
  return starts.map((start) => ({
    key: `event ${event.id} ${start}`,
    event,
    isAllDay: false,
    start,
    end: start + length,
    firstDay: dayAt(start),
    // An event that ends at midnight doesn't reach into the next day.
    lastDay: dayAt(start + Math.max(0, length - 1)),
  }));
}

/** The dates of a series between two instants, and its first date even if that lies outside them. */
function seriesDates(event: StoredEvent, startDate: OVCalendar, begin: number, end: number): OVCalendar[] {
  const { timeZoneId } = startDate;
  const exDates = event.exceptions.map(({ day, timeZone }) =>
    calendarAt(day, 0, event.timeZone === null ? timeZoneId : timeZone),
  );
  const dates = RecurrenceGenerator.getInstance().occurrenceDatesOfRecurrentObject(
    { repeatFlag: withoutMonthEndFallback(event.repeatRule as string, startDate), startDate, exDates, timeZoneId },
    new OVCalendar(begin),
    new OVCalendar(end),
    false,
  );
  // The calculator leaves the first date out of a series with COUNT=1, and of one whose rule it can't read.
  const start = startDate.getTimeInMillis();
  const isSkipped = exDates.some((date) => new OVCalendar(start, date.timeZoneId).dateInt === date.dateInt);
  const repeats = dates.filter((date) => date.getTimeInMillis() > start);
  return isSkipped ? repeats : [startDate, ...repeats];
}

/**
 * In a month that lacks the rule's day, the calculator uses the month's last day. That suits tasks, but an event has no
 * occurrence there (RFC 5545). Returns an equivalent rule that the calculator takes literally.
 */
function withoutMonthEndFallback(rule: string, start: OVCalendar): string {
  const valuesOf = (key: string) => RepeatUtils.getStringFromRRule(key, rule).split(',');
  const [[frequency], monthDays] = [valuesOf('FREQ'), valuesOf('BYMONTHDAY')];
  if (frequency === 'YEARLY' && `${valuesOf('BYMONTH')}/${monthDays}` === '2/29') {
    return rule.replace('BYMONTHDAY=29', 'BYYEARDAY=60');
  }
  const hasMonthDays = rule.includes('BYMONTHDAY=');
  if (frequency !== 'MONTHLY' || rule.includes('BYSETPOS=') || (rule.includes('BYDAY=') && !hasMonthDays)) return rule;
  if (!(hasMonthDays ? monthDays.map(Number) : [start.day]).some((day) => day >= 29)) return rule;
  // BYSETPOS turns the fallback off. Listing every position keeps all of the month's occurrences.
  const count = ['BYHOUR', 'BYMINUTE', 'BYSECOND'].reduce((all, key) => all * valuesOf(key).length, monthDays.length);
  const positions = Array.from({ length: Math.min(count, MAX_SET_POSITION) }, (_, index) => index + 1);
  return `${rule}${hasMonthDays ? '' : `;BYMONTHDAY=${start.day}`};BYSETPOS=${positions}`;
}
