import { beforeAll, describe, expect, test } from 'vitest';
import { DateIteratorFactory } from '#ical/compat/javautil/DateIteratorFactory.ts';
import type { RecurrenceIterator } from '#ical/iter/RecurrenceIterator.ts';
import { RecurrenceIteratorFactory as factory } from '#ical/iter/RecurrenceIteratorFactory.ts';
import { IcalParseUtil } from '#ical/values/IcalParseUtil.ts';
import { RRule } from '#ical/values/RRule.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { installHost } from '../../../pages/main/host/index.ts';

const UTC = 'Etc/UTC';
beforeAll(() => installHost({ timeZone: 'Asia/Shanghai', now: Date.UTC(2024, 0, 2, 10) }));

const value = (text: string) => IcalParseUtil.parseDateValue(text);

function draw(dates: RecurrenceIterator, most = 6): string {
  const drawn: string[] = [];
  while (drawn.length < most && dates.hasNext()) drawn.push(String(dates.next()));
  return drawn.join(' ');
}

const set = (rdata: string, start: string, zone: string | null = null) =>
  factory.createRecurrenceIterator(rdata, value(start), zone);
const rule = (text: string, start: string) =>
  factory.createRecurrenceIterator(new RRule(`RRULE:FREQ=${text}`), value(start), null);

describe('a set of rules and dates', () => {
  test.each([
    ['nothing but the start', '', '20240105', '20240105'],
    [
      'the start beside the rule’s own dates',
      'RRULE:FREQ=WEEKLY;BYDAY=MO;COUNT=2',
      '20240103',
      '20240103 20240108 20240115',
    ],
    ['the start even after the end', 'RRULE:FREQ=DAILY;UNTIL=20240101', '20240103', '20240103'],
    [
      'extra dates, each once',
      'RRULE:FREQ=DAILY;COUNT=2\nRDATE:20240105,20240102,20240102',
      '20240101',
      '20240101 20240102 20240105',
    ],
    ['no excluded ones', 'RRULE:FREQ=DAILY;COUNT=4\nEXDATE:20240101,20240103', '20240101', '20240102 20240104'],
    [
      'none of an excluded rule',
      'RRULE:FREQ=DAILY;COUNT=9\nEXRULE:FREQ=DAILY;INTERVAL=2',
      '20240101',
      '20240102 20240104 20240106 20240108',
    ],
    ['a time though its day is excluded', 'EXDATE:20240101', '20240101T090000', '20240101T090000'],
    ['folded lines', 'RRULE:FREQ=DAI\r\n LY;COUNT=2\r\n\r\nRDATE:20240109', '20240101', '20240101 20240102 20240109'],
  ])('has %s', (_, rdata, start, dates) => {
    expect(draw(set(rdata, start))).toBe(dates);
  });

  test('fails at a line that it can’t use, or does without it', () => {
    const rdata = 'RRULE:FREQ=DAILY;COUNT=2\nrrule:FREQ=DAILY\nRRULE:FREQ=NEVER';
    expect(() => set(rdata, '20240101')).toThrow('ParseException rrule:FREQ=DAILY, 1');
    expect(draw(factory.createRecurrenceIterator(rdata, value('20240101'), null, false))).toBe('20240101 20240102');
  });

  test('starts again with every iterator', () => {
    const dates = factory.createRecurrenceIterable('RRULE:FREQ=DAILY;COUNT=2', value('20240101'), null, true);
    expect([draw(dates.iterator()), draw(dates.iterator())]).toEqual(['20240101 20240102', '20240101 20240102']);
  });

  test('ends when everything is excluded', () => {
    expect(draw(set('RRULE:FREQ=HOURLY\nEXRULE:FREQ=HOURLY', '20240101T000000'))).toBe('');
  });

  test('reads its times in the zone, and gives those that the clocks skip once', () => {
    const dates = set('RRULE:FREQ=MINUTELY;INTERVAL=30', '20240331T013000', 'Europe/Berlin');
    expect(draw(dates, 4)).toBe('20240331T003000 20240331T010000 20240331T013000 20240331T020000');
  });
});

describe('advanced, a rule', () => {
  test.each([
    ['of a century ago is still alive', 'YEARLY', '19210505', '20250101', '20250505 20260505'],
    ['counts what it passes over', 'DAILY;COUNT=5', '20240101', '20240104', '20240104 20240105'],
    ['is over when its count is', 'DAILY;COUNT=3', '20240101', '20240104', ''],
    [
      'keeps its first time of day',
      'DAILY;BYHOUR=9,17',
      '20240101T120000',
      '20240301',
      '20240301T090000 20240301T170000',
    ],
    ['keeps its places', 'MONTHLY;BYDAY=MO,TU,WE,TH,FR;BYSETPOS=-1', '19900131', '20240301', '20240329 20240430'],
    ['never goes back', 'DAILY', '20240101', '20231201', '20240101 20240102'],
    ['begins at the time asked for', 'DAILY', '20240101T090000', '20240105T090001', '20240106T090000 20240107T090000'],
  ])('%s', (_, text, start, from, dates) => {
    const iterator = rule(text, start);
    iterator.advanceTo(value(from));
    expect(draw(iterator, 2)).toBe(dates);
  });

  test('goes on from where it stands', () => {
    const dates = set('RRULE:FREQ=DAILY\nRDATE:20240110T120000', '20240101');
    expect(draw(dates, 2)).toBe('20240101 20240102');
    dates.advanceTo(value('20240102'));
    expect(draw(dates, 1)).toBe('20240103');
    dates.advanceTo(value('20240110'));
    expect(draw(dates, 3)).toBe('20240110 20240110T120000 20240111');
  });
});

test.each([
  [
    'an evening west of UTC is the next day there',
    'America/New_York',
    '20240101T230000',
    '20240105',
    '20240105T040000',
  ],
  ['a whole day is the same everywhere', 'Asia/Kolkata', '20240101', '20240104T200000', '20240105'],
  ['a time that clocks skip comes later', 'Europe/Berlin', '20240301T023000', '20240331T011500', '20240331T013000'],
])('advanced in a zone, %s', (_, zone, start, from, date) => {
  const dates = set('RRULE:FREQ=DAILY', start, zone);
  dates.advanceTo(value(from));
  expect(draw(dates, 1)).toBe(date);
});

describe('a rule', () => {
  test.each([
    ['of whole days ends with its last one', 'DAILY;UNTIL=20240102T080000Z', '20240101', '20240101 20240102'],
    ['of times ends as its last day begins', 'DAILY;UNTIL=20240102', '20240101T090000', '20240101T090000'],
    ['of hours gives a day once', 'HOURLY;INTERVAL=36;COUNT=4', '20240101', '20240101 20240102 20240104 20240105'],
    [
      'picks hours day by day',
      'HOURLY;BYHOUR=9,17;BYSETPOS=-1;COUNT=2',
      '20240101T090000',
      '20240101T170000 20240102T170000',
    ],
    ['picks nothing from too few hours', 'HOURLY;BYHOUR=9,17;BYSETPOS=3', '20240101T090000', ''],
    ['picks nothing from too few times a day', 'DAILY;BYHOUR=1,2;BYSETPOS=3', '20240101T000000', ''],
    ['for a day that never comes is empty', 'YEARLY;BYMONTH=2;BYMONTHDAY=30', '20240101', ''],
    [
      'waiting for a time between its steps is empty',
      'SECONDLY;INTERVAL=90;BYMINUTE=1;BYSECOND=0',
      '20240101T000000',
      '',
    ],
    ['waiting for an odd second in even steps is empty', 'SECONDLY;INTERVAL=2;BYSECOND=1', '20240101T000000', ''],
    ['waiting for an hour that its steps leave out is empty', 'HOURLY;INTERVAL=6;BYHOUR=7,8', '20240101T000000', ''],
    [
      'meets minutes within its longer steps',
      'SECONDLY;INTERVAL=90;BYMINUTE=1;COUNT=2',
      '20240101T000000',
      '20240101T000130 20240101T010130',
    ],
    ['of two thousand million years has one date', 'YEARLY;INTERVAL=2147483647', '20240101', '20240101'],
  ])('%s', (_, text, start, dates) => {
    expect(draw(rule(text, start))).toBe(dates);
  });

  test('with a month that the calendar lacks fails', () => {
    expect(() => rule('YEARLY;BYMONTH=13', '20240101')).toThrow('AssertionError month:13');
  });
});

describe('for callers with calendar values', () => {
  const at = (day: number, hour: number, minute = 0) =>
    new OVCalendar(2024, 0, day, hour, minute, 0, 250, 'Asia/Tokyo');
  const next = (rdata: string, start: OVCalendar | null, from?: OVCalendar | null) => {
    const dates = DateIteratorFactory.createDateIterator(rdata, start, UTC, true);
    if (from !== undefined) dates.advanceTo(from);
    dates.remove();
    return [dates.next(), dates.next()].map(String);
  };

  test.each([
    ['the wall clock comes out as it went in', 'RRULE:FREQ=WEEKLY;BYDAY=MO,WE', at(3, 9, 30), ['3 9:30', '8 9:30']],
    ['midnight is a whole day', 'RRULE:FREQ=DAILY', at(1, 0), ['1 0:0', '2 0:0']],
    ['but a time of day among others', 'RRULE:FREQ=HOURLY;INTERVAL=6', at(1, 0), ['1 0:0', '1 6:0']],
    ['also in a list', 'RRULE:FREQ=DAILY;BYHOUR=0,12', at(1, 0), ['1 0:0', '1 12:0']],
    ['no start means now, in the user’s zone', 'RRULE:FREQ=DAILY', null, ['2 18:0', '3 18:0']],
  ] as const)('%s', (_, rdata, start, dates) => {
    expect(next(rdata, start)).toEqual(dates.map((date) => `Calendar(2024-0-${date}:0, 0, Etc/UTC)`));
  });

  test('a date to advance to may be a whole day, or now', () => {
    expect(next('RRULE:FREQ=DAILY', at(1, 9), at(5, 0))[0]).toContain('2024-0-5 9:0:0');
    expect(next('RRULE:FREQ=DAILY', at(1, 9), null)[0]).toContain('2024-0-3 9:0:0');
  });
});
