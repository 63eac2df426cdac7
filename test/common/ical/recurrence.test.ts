/*
 * Pins down exact dates for hand-picked recurrences, from whole recurrence sets and single rules
 * to the calendars returned by `DateIteratorFactory`. Most tests parse a start, build an iterator,
 * perhaps call `advanceTo`, and compare the joined output of `take` with a string. Iterators are
 * stateful: `take` and `advanceTo` both move the position, so their order within a test matters.
 * With a zone, timed dates come out in UTC, while all-day dates stay as they are.
 */
import { beforeAll, describe, expect, test } from 'vitest';
import { DateIteratorFactory } from '#ical/compat/javautil/DateIteratorFactory.ts';
import type { RecurrenceIterator } from '#ical/iter/RecurrenceIterator.ts';
import { RecurrenceIteratorFactory as factory } from '#ical/iter/RecurrenceIteratorFactory.ts';
import { IcalParseUtil } from '#ical/values/IcalParseUtil.ts';
import { RRule } from '#ical/values/RRule.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const UTC = 'Etc/UTC';
// In Shanghai this is 18:00 on 2 January, which the tests with a null start or target rely on.
beforeAll(() => installHost({ timeZone: 'Asia/Shanghai', now: Date.UTC(2024, 0, 2, 10) }));

const parseDate = (text: string) => IcalParseUtil.parseDateValue(text);

function take(dates: RecurrenceIterator, limit = 6): string {
  const taken: string[] = [];
  while (taken.length < limit && dates.hasNext()) taken.push(String(dates.next()));
  return taken.join(' ');
}

const iterateSet = (rdata: string, start: string, zone: string | null = null) =>
  factory.createRecurrenceIterator(rdata, parseDate(start), zone);
/**
 * A lone rule yields its start only if the start matches, unlike the sets above.
 */
const iterateRule = (text: string, start: string) =>
  factory.createRecurrenceIterator(new RRule(`RRULE:FREQ=${text}`), parseDate(start), null);

describe('a recurrence set', () => {
  // A start that doesn't match isn't counted: Wednesday, 3 January comes on top of the two Mondays
  // that COUNT=2 allows.
  test.each([
    ['yields only the start if it is empty', '', '20240105', '20240105'],
    [
      'includes a start that doesn’t match the rule',
      'RRULE:FREQ=WEEKLY;BYDAY=MO;COUNT=2',
      '20240103',
      '20240103 20240108 20240115',
    ],
    ['includes a start that is after UNTIL', 'RRULE:FREQ=DAILY;UNTIL=20240101', '20240103', '20240103'],
    [
      'merges RDATE dates without duplicates',
      'RRULE:FREQ=DAILY;COUNT=2\nRDATE:20240105,20240102,20240102',
      '20240101',
      '20240101 20240102 20240105',
    ],
    ['omits EXDATE dates', 'RRULE:FREQ=DAILY;COUNT=4\nEXDATE:20240101,20240103', '20240101', '20240102 20240104'],
    [
      'omits EXRULE dates',
      'RRULE:FREQ=DAILY;COUNT=9\nEXRULE:FREQ=DAILY;INTERVAL=2',
      '20240101',
      '20240102 20240104 20240106 20240108',
    ],
    ['keeps a date-time despite an all-day EXDATE', 'EXDATE:20240101', '20240101T090000', '20240101T090000'],
    [
      'accepts folded lines',
      'RRULE:FREQ=DAI\r\n LY;COUNT=2\r\n\r\nRDATE:20240109',
      '20240101',
      '20240101 20240102 20240109',
    ],
  ])('%s', (_, rdata, start, dates) => {
    expect(take(iterateSet(rdata, start))).toBe(dates);
  });

  test('throws on an invalid line in strict mode, and otherwise skips it', () => {
    const rdata = 'RRULE:FREQ=DAILY;COUNT=2\nrrule:FREQ=DAILY\nRRULE:FREQ=NEVER';
    // The number is the zero-based index of the bad line. Names must be in upper case here,
    // although `RRule` itself accepts "rrule".
    expect(() => iterateSet(rdata, '20240101')).toThrow('ParseException rrule:FREQ=DAILY, 1');
    expect(take(factory.createRecurrenceIterator(rdata, parseDate('20240101'), null, false))).toBe('20240101 20240102');
  });

  test('restarts with each new iterator', () => {
    const dates = factory.createRecurrenceIterable('RRULE:FREQ=DAILY;COUNT=2', parseDate('20240101'), null, true);
    expect([take(dates.iterator()), take(dates.iterator())]).toEqual(['20240101 20240102', '20240101 20240102']);
  });

  test('ends when everything is excluded', () => {
    // Both rules are endless and cancel each other out, so `hasNext` must give up at some point
    // instead of searching forever.
    expect(take(iterateSet('RRULE:FREQ=HOURLY\nEXRULE:FREQ=HOURLY', '20240101T000000'))).toBe('');
  });

  test('interprets times in the zone, and yields no duplicates in a DST gap', () => {
    // Clocks skip from 02:00 to 03:00. The steps at 02:00 and 02:30 move to 03:00 and 03:30, which
    // are 01:00 and 01:30 UTC. The regular steps at 03:00 and 03:30 are the same instants and must
    // not appear again, so 04:00, or 02:00 UTC, comes next.
    const dates = iterateSet('RRULE:FREQ=MINUTELY;INTERVAL=30', '20240331T013000', 'Europe/Berlin');
    expect(take(dates, 4)).toBe('20240331T003000 20240331T010000 20240331T013000 20240331T020000');
  });
});

describe('advanceTo', () => {
  // Skipped dates still use up COUNT: DAILY;COUNT=5 from 1 January ends on the 5th, so advancing
  // to the 4th leaves two dates. A target one second past 09:00 rules out that day's occurrence.
  test.each([
    ['works on a rule that started a century ago', 'YEARLY', '19210505', '20250101', '20250505 20260505'],
    ['counts skipped dates toward COUNT', 'DAILY;COUNT=5', '20240101', '20240104', '20240104 20240105'],
    ['ends the rule if COUNT runs out', 'DAILY;COUNT=3', '20240101', '20240104', ''],
    [
      'doesn’t skip the first time of the target day',
      'DAILY;BYHOUR=9,17',
      '20240101T120000',
      '20240301',
      '20240301T090000 20240301T170000',
    ],
    ['respects BYSETPOS', 'MONTHLY;BYDAY=MO,TU,WE,TH,FR;BYSETPOS=-1', '19900131', '20240301', '20240329 20240430'],
    ['never moves backward', 'DAILY', '20240101', '20231201', '20240101 20240102'],
    [
      'respects the target’s time of day',
      'DAILY',
      '20240101T090000',
      '20240105T090001',
      '20240106T090000 20240107T090000',
    ],
  ])('%s', (_, text, start, from, dates) => {
    const iterator = iterateRule(text, start);
    iterator.advanceTo(parseDate(from));
    expect(take(iterator, 2)).toBe(dates);
  });

  test('continues from the current position', () => {
    const dates = iterateSet('RRULE:FREQ=DAILY\nRDATE:20240110T120000', '20240101');
    expect(take(dates, 2)).toBe('20240101 20240102');
    // 2 January was already returned, so this target changes nothing and the next date is the 3rd.
    dates.advanceTo(parseDate('20240102'));
    expect(take(dates, 1)).toBe('20240103');
    dates.advanceTo(parseDate('20240110'));
    // An all-day date sorts before a timed one on the same day.
    expect(take(dates, 3)).toBe('20240110 20240110T120000 20240111');
  });
});

// Timed dates are compared with the target in UTC. 23:00 on 4 January in New York is 04:00 UTC on
// the 5th, and thus not before the target. In Berlin, 02:30 falls in the gap and becomes 03:30, or
// 01:30 UTC, which is still after 01:15.
test.each([
  [
    'an evening in New York is the next day in UTC',
    'America/New_York',
    '20240101T230000',
    '20240105',
    '20240105T040000',
  ],
  ['all-day dates aren’t converted', 'Asia/Kolkata', '20240101', '20240104T200000', '20240105'],
  ['a time in a DST gap moves forward', 'Europe/Berlin', '20240301T023000', '20240331T011500', '20240331T013000'],
])('advanceTo with a time zone: %s', (_, zone, start, from, date) => {
  const dates = iterateSet('RRULE:FREQ=DAILY', start, zone);
  dates.advanceTo(parseDate(from));
  expect(take(dates, 1)).toBe(date);
});

describe('a rule', () => {
  // Steps of 90 seconds reach minute 1 only at 1:30 past each hour, since 40 steps make exactly an
  // hour. BYSECOND=0 therefore never matches, while without it the first two dates are 00:01:30
  // and 01:01:30. With INTERVAL=36 and an all-day start, the steps at hours 0, 36, 72 and 108 fall
  // on 1, 2, 4 and 5 January.
  test.each([
    ['with an all-day start includes the UNTIL day', 'DAILY;UNTIL=20240102T080000Z', '20240101', '20240101 20240102'],
    ['with a timed start ends at 00:00 of an UNTIL date', 'DAILY;UNTIL=20240102', '20240101T090000', '20240101T090000'],
    [
      'with an all-day start and hourly steps yields dates',
      'HOURLY;INTERVAL=36;COUNT=4',
      '20240101',
      '20240101 20240102 20240104 20240105',
    ],
    [
      'applies BYSETPOS to BYHOUR on each day',
      'HOURLY;BYHOUR=9,17;BYSETPOS=-1;COUNT=2',
      '20240101T090000',
      '20240101T170000 20240102T170000',
    ],
    ['is empty if BYSETPOS exceeds the number of hours', 'HOURLY;BYHOUR=9,17;BYSETPOS=3', '20240101T090000', ''],
    ['is empty if BYSETPOS exceeds the times per day', 'DAILY;BYHOUR=1,2;BYSETPOS=3', '20240101T000000', ''],
    ['is empty if its date doesn’t exist', 'YEARLY;BYMONTH=2;BYMONTHDAY=30', '20240101', ''],
    [
      'is empty if the required time falls between its steps',
      'SECONDLY;INTERVAL=90;BYMINUTE=1;BYSECOND=0',
      '20240101T000000',
      '',
    ],
    ['is empty if even steps must hit an odd second', 'SECONDLY;INTERVAL=2;BYSECOND=1', '20240101T000000', ''],
    ['is empty if its steps skip the required hours', 'HOURLY;INTERVAL=6;BYHOUR=7,8', '20240101T000000', ''],
    [
      'matches BYMINUTE when a step is longer than a minute',
      'SECONDLY;INTERVAL=90;BYMINUTE=1;COUNT=2',
      '20240101T000000',
      '20240101T000130 20240101T010130',
    ],
    ['with a huge interval has one occurrence', 'YEARLY;INTERVAL=2147483647', '20240101', '20240101'],
  ])('%s', (_, text, start, dates) => {
    expect(take(iterateRule(text, start))).toBe(dates);
  });

  // `RRule` accepts 13 when parsing; it's creating the iterator that throws.
  test('throws on BYMONTH=13', () => {
    expect(() => iterateRule('YEARLY;BYMONTH=13', '20240101')).toThrow('AssertionError month:13');
  });
});

describe('DateIteratorFactory', () => {
  // Months are zero-based. Neither the 250 nor the Tokyo zone survives: the expected calendars
  // show 0 and Etc/UTC, with the hour unchanged.
  const at = (day: number, hour: number, minute = 0) =>
    new OVCalendar(2024, 0, day, hour, minute, 0, 250, 'Asia/Tokyo');
  const firstTwo = (rdata: string, start: OVCalendar | null, from?: OVCalendar | null) => {
    const dates = DateIteratorFactory.createDateIterator(rdata, start, UTC, true);
    // Leaving out `from` skips this call, whereas null is passed on and means now.
    if (from !== undefined) dates.advanceTo(from);
    // Calling `remove` before the first `next` must neither throw nor use up a date.
    dates.remove();
    return [dates.next(), dates.next()].map(String);
  };

  test.each([
    ['returns local times unconverted', 'RRULE:FREQ=WEEKLY;BYDAY=MO,WE', at(3, 9, 30), ['3 9:30', '8 9:30']],
    ['treats a midnight start as all-day', 'RRULE:FREQ=DAILY', at(1, 0), ['1 0:0', '2 0:0']],
    ['treats midnight as a time in an hourly rule', 'RRULE:FREQ=HOURLY;INTERVAL=6', at(1, 0), ['1 0:0', '1 6:0']],
    ['treats midnight as a time if there is a BYHOUR', 'RRULE:FREQ=DAILY;BYHOUR=0,12', at(1, 0), ['1 0:0', '1 12:0']],
    ['treats a null start as now in the user’s zone', 'RRULE:FREQ=DAILY', null, ['2 18:0', '3 18:0']],
  ] as const)('%s', (_, rdata, start, dates) => {
    expect(firstTwo(rdata, start)).toEqual(dates.map((date) => `Calendar(2024-0-${date}:0, 0, Etc/UTC)`));
  });

  test('advanceTo accepts an all-day date, or null for now', () => {
    expect(firstTwo('RRULE:FREQ=DAILY', at(1, 9), at(5, 0))[0]).toContain('2024-0-5 9:0:0');
    // Now is 18:00 on 2 January, so that day's 09:00 has passed and the 3rd comes first.
    expect(firstTwo('RRULE:FREQ=DAILY', at(1, 9), null)[0]).toContain('2024-0-3 9:0:0');
  });
});
