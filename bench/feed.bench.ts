/*
 * Times the import of a generated iCalendar text and then estimates its memory use. `feed` builds
 * the text, `read` and `split` wrap it in functions for `compare`, and the second comparison
 * doubles the events to show whether the time grows in proportion. The memory part needs a `gc`
 * function on the global object, which Node provides with `--expose-gc`.
 */
import { CalendarUtils } from '../common/net/pellago/icalendar/util/CalendarUtils.ts';
import { installHost } from '../pages/main/host/index.ts';
import { compare } from './measure.ts';

installHost({ timeZone: 'Europe/Berlin', now: Date.parse('2025-04-04T12:00:00Z') });

/** A typical company calendar: meetings in two zones, all-day events, and series with exceptions and overrides. */
function feed(events: number): string {
  const lines = ['BEGIN:VCALENDAR', 'VERSION:2.0', 'PRODID:-//Example//Calendar//EN', 'X-WR-TIMEZONE:Europe/Berlin'];
  for (const zone of ['Europe/Berlin', 'America/New_York'])
    lines.push('BEGIN:VTIMEZONE', `TZID:${zone}`, 'END:VTIMEZONE');
  for (let i = 0; i < events; i++) {
    // The day stops at 28, so it exists in every month. Event 40 falls on 20240513: 2020 + 4, 4 +
    // 1 and 12 + 1.
    const day = `${2020 + (i % 6)}${String((i % 12) + 1).padStart(2, '0')}${String((i % 28) + 1).padStart(2, '0')}`;
    const zone = i % 3 === 0 ? 'America/New_York' : 'Europe/Berlin';
    lines.push('BEGIN:VEVENT');
    if (i % 5 === 0) lines.push(`DTSTART;VALUE=DATE:${day}`);
    else lines.push(`DTSTART;TZID=${zone}:${day}T093000`, `DTEND;TZID=${zone}:${day}T101500`);
    if (i % 10 === 1) lines.push('RRULE:FREQ=WEEKLY;BYDAY=MO,WE', `EXDATE;TZID=${zone}:${day}T093000`);
    if (i % 10 === 2) lines.push(`RECURRENCE-ID;TZID=${zone}:${day}T093000`);
    // Event 12 takes the UID of event 11, the series before it, which together with its
    // RECURRENCE-ID makes it an override.
    lines.push(
      `UID:${i % 10 === 2 ? i - 1 : i}@example.com`,
      `DTSTAMP:${day}T080000Z`,
      `SUMMARY:Meeting ${i}\\, room ${i % 40}`,
    );
    // The leading space of the second line marks a folded line, so a reader has to join `Wh` and
    // `at` into one word.
    lines.push(
      `DESCRIPTION:Agenda\\n1. Numbers of the week\\n2. Wh`,
      ` at is next`,
      'SEQUENCE:1',
      'STATUS:CONFIRMED',
      'END:VEVENT',
    );
  }
  return [...lines, 'END:VCALENDAR', ''].join('\r\n');
}

let sum = 0;
const read = (text: string) => () => {
  sum += CalendarUtils.parseStringToCalendar(text).length;
};
/** The baseline: only splits the text into lines, and each line at its first colon. */
const split = (text: string) => () => {
  for (const line of text.split('\r\n')) {
    const colon = line.indexOf(':');
    sum += line.slice(0, colon).length + line.slice(colon + 1).length;
  }
};

const [feed20, feed40] = [feed(20_000), feed(40_000)];
console.log(`20,000 events take ${(feed20.length / 1e6).toFixed(1)} MB`);
compare('importing 20,000 events', read(feed20), 'splitting its lines', split(feed20));
compare('importing 40,000 events', read(feed40), 'importing 20,000', read(feed20));
const collect = (globalThis as { gc?: () => void }).gc as () => void;
collect();
const before = process.memoryUsage().heapUsed;
const kept = CalendarUtils.parseStringToCalendar(feed20);
/**
 * Read before the second collection, so it still counts garbage that the import left behind;
 * `after` is mostly what `kept` holds.
 */
const full = process.memoryUsage().heapUsed;
collect();
const after = process.memoryUsage().heapUsed;
console.log(
  `memory: ${((full - before) / feed20.length).toFixed(1)} times the text, of which ${((after - before) / feed20.length).toFixed(1)} stay with the ${kept.length} records`,
);
if (Number.isNaN(sum)) throw new Error('nothing was measured');
