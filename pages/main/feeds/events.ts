// The one place where a feed's events meet the library's repeat calculator.
import { RecurrenceGenerator } from '#recurrence/index.ts';
import { OVCalendar } from '#task/index.ts';
import type { StoredEvent } from '../../../shell/messages.ts';
import { calendarAt, dayAt, dayOfCalendar, MS_PER_DAY, midnightOf, taskDate } from '../dates/days.ts';
import { seriesStart } from '../repeat/series.ts';
import type { Workspace } from '../state/Workspace.ts';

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

/** The occurrences of all feeds that touch the days from `firstDay` to `lastDay`, ordered by their start. */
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
  return expandEvents(events, firstDay, lastDay);
}

function expandEvents(events: readonly StoredEvent[], firstDay: number, lastDay: number): Occurrence[] {
  const [begin, end] = [midnightOf(firstDay), midnightOf(lastDay + 1) - 1];
  return events
    .flatMap((event) =>
      event.timeZone === null ? allDayOccurrences(event, firstDay, end) : timedOccurrences(event, begin, end),
    )
    .filter((occurrence) => occurrence.lastDay >= firstDay && occurrence.firstDay <= lastDay)
    .sort((a, b) => a.start - b.start || Number(b.isAllDay) - Number(a.isAllDay) || a.event.id - b.event.id);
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
    { repeatFlag: event.repeatRule, startDate, exDates, timeZoneId },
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
