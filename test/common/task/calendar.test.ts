/*
 * Checks calendar fields, date spans, day counts and date strings against fixed expected values.
 * The results depend on a time zone, a clock and a first day of the week, which installHost
 * supplies as shared state before each test; some tests then install a host of their own. Expected
 * instants come from at, and calendar fields are compared as text through format.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { DateTimeUtils } from '#core/utils/DateTimeUtils.ts';
import { exDateToCalendar, previousDay } from '#core/utils/dates.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar, toDateString, toOVCalendar } from '#task/index.ts';
import { DateYMD, minus, toCalendar } from '#task/util/DateYMD.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { fromJson, toJson } from '../../json.ts';

const SHANGHAI = 'Asia/Shanghai';
/**
 * Date.parse reads a bare date as midnight UTC, so subtracting the zone's offset gives local
 * midnight: 2024-01-29 in Shanghai becomes 28 January 16:00 UTC. The offset is looked up at
 * midnight UTC and must still be the one in force at local midnight.
 */
const at = (text: string, zone: string) =>
  Date.parse(text) - CalendarWrapperUtils.getZoneOffset(zone, Date.parse(text));
const calendarOf = (...dates: [number, number, number]) => CalendarWrapperUtils.getInstance(...dates);
/**
 * Months count from 0 in the calendar and from 1 in this text.
 */
const format = ({ year, month, day, hour }: OVCalendar) => `${year}-${month + 1}-${day} ${hour}h`;

// The clock stands at noon on Wednesday 31 January in Shanghai, and weeks start on Monday. Tests
// that change the host rely on this to restore it for the next one.
beforeEach(() => installHost({ timeZone: SHANGHAI, now: Date.UTC(2024, 0, 31, 4), firstDayOfWeek: 2 }));

describe('OVCalendar', () => {
  // Adding a month keeps the day number and lets the surplus run over: 31 February 2023 is three
  // days past the 28th, hence 3 March, and 2 March in a leap year.
  test.each([
    [[2023, 0, 31], OVCalendar.MONTH, 1, '2023-3-3 0h'],
    [[2024, 0, 31], OVCalendar.MONTH, 1, '2024-3-2 0h'],
    [[2024, 2, 1], OVCalendar.DAY_OF_MONTH, -1, '2024-2-29 0h'],
    [[2024, 11, 30], OVCalendar.WEEK_OF_MONTH, 1, '2025-1-6 0h'],
    [[2024, 11, 31], OVCalendar.HOUR_OF_DAY, 25, '2025-1-1 1h'],
  ])('%j with field %i moved by %i is %s', (date, field, amount, moved) => {
    const value = calendarOf(...(date as [number, number, number]));
    value.add(field, amount);
    expect(format(value)).toBe(moved);
  });

  // Berlin skips an hour on 31 March 2024, so adding 24 hours of milliseconds would give 10:00
  // instead of 9:00.
  test('keeps the time of day across a DST change', () => {
    const value = CalendarWrapperUtils.getInstance(2024, 2, 30, 9, 0, 0, 0, 'Europe/Berlin');
    const before = value.getTimeInMillis();
    value.add(OVCalendar.DAY_OF_YEAR, 1);
    expect(format(value)).toBe('2024-3-31 9h');
    expect(value.getTimeInMillis() - before).toBe(23 * 3_600_000);
  });

  // 1 January 2025 is a Wednesday. Setting the week keeps the weekday, so week 10 is 63 days
  // later, on 5 March. Day 60 is 1 March because January and February have 59 days.
  test.each([
    ['the first day of a week from Monday', OVCalendar.DAY_OF_WEEK, OVCalendar.MONDAY, '2024-12-30 0h'],
    ['the Sunday that ends this week', OVCalendar.DAY_OF_WEEK, OVCalendar.SUNDAY, '2025-1-5 0h'],
    ['a day of the year', OVCalendar.DAY_OF_YEAR, 60, '2025-3-1 0h'],
    ['a week of the year', OVCalendar.WEEK_OF_YEAR, 10, '2025-3-5 0h'],
    ['an out-of-range day without normalizing it', OVCalendar.DAY_OF_MONTH, 32, '2025-1-32 0h'],
  ])('sets %s', (_, field, target, moved) => {
    const value = calendarOf(2025, 0, 1);
    // Must come before set: in a week that starts on Sunday, the Sunday would be 29 December, not
    // 5 January.
    value.firstDayOfWeek = OVCalendar.MONDAY;
    value.set(field, target);
    expect(format(value)).toBe(moved);
  });

  test('throws on unsupported fields and stays unchanged', () => {
    const value = calendarOf(2024, 0, 5);
    expect(() => value.add(OVCalendar.HOUR, 1)).toThrow('add illegal argument:10, amount:1');
    expect(() => value.get(OVCalendar.DAY_OF_YEAR)).toThrow('get illegal argument:6');
    expect(() => value.set(OVCalendar.AM_PM, 1)).toThrow('set illegal argument:9');
    expect(value.toString()).toBe('Calendar(2024-0-5 0:0:0, 0, Asia/Shanghai)');
  });

  test('is ordered by instant but compared for equality by fields', () => {
    const here = new OVCalendar(0, SHANGHAI);
    const there = new OVCalendar(0, 'Europe/Berlin');
    class Subclass extends OVCalendar {}
    // Instant 0 is 8:00 in Shanghai and 1:00 in Berlin, so the two tie in order without being
    // equal.
    expect(here.compareTo(there)).toBe(0);
    expect(here.equals(there)).toBe(false);
    expect(here.equals(new Subclass(0, SHANGHAI))).toBe(false);
    expect(here.equals(here.copy())).toBe(true);
    expect(here.hashCode()).toBe(here.copy().hashCode());
    expect([here.before(null), here.before(new OVCalendar(1))]).toEqual([false, true]);
  });

  test('gets and sets its date as yyyymmdd', () => {
    const value = CalendarWrapperUtils.getInstance(2024, 0, 5, 9);
    expect(value.dateInt).toBe(20240105);
    value.dateInt = 20241231;
    expect(format(value)).toBe('2024-12-31 9h');
  });
});

describe('now', () => {
  test('is frozen in every zone by initTime', () => {
    CalendarWrapperUtils.initTime = 86_400_001;
    try {
      expect(
        [CalendarWrapperUtils.now(), CalendarWrapperUtils.now('Europe/Berlin')].map((now) => now.getTimeInMillis()),
      ).toEqual([86_400_001, 86_400_001]);
      expect(CalendarWrapperUtils.currentTimeMillis()).toBe(86_400_001);
      expect(format(DateTimeUtils.getTodayDate())).toBe('1970-1-2 0h');
    } finally {
      // initTime is static, so it is put back even if an expectation fails; the tests that follow
      // need the host's clock.
      CalendarWrapperUtils.initTime = -1;
    }
  });

  test('throws if no date service is installed', () => {
    CalendarWrapperUtils.dateConvert = null;
    expect(() => CalendarWrapperUtils.now()).toThrow('The host has not installed its date service.');
  });
});

describe('spans', () => {
  // These are functions because the spans depend on the clock that beforeEach installs, which
  // happens after this object is built.
  const spans = {
    'this week': () => DateTimeUtils.getSpanInWeek(),
    'next week': () => DateTimeUtils.getSpanInNextWeek(),
    'this month': () => DateTimeUtils.getSpanCurrentToMonthend(),
    'the month before': () => DateTimeUtils.getMonthOffsetSpan(-1),
    'the next 7 days': () => DateTimeUtils.getSpanFromStartNextNDays(7),
    'the day before yesterday': () => DateTimeUtils.getSpanNegativeNDaysToOneDayAfter(2),
    'yesterday to tomorrow': () => DateTimeUtils.getSpan(-1, 1),
    'until tomorrow': () => DateTimeUtils.getSpan(null, 1),
  };

  // 31 January 2024 is a Wednesday.
  test.each([
    ['this week', '2024-01-29', '2024-02-05'],
    ['next week', '2024-02-05', '2024-02-12'],
    ['this month', '2024-01-01', '2024-02-01'],
    ['the month before', '2023-12-01', '2024-01-01'],
    ['the next 7 days', '2024-01-31', '2024-02-07'],
    ['the day before yesterday', '2024-01-29', '2024-01-30'],
    ['yesterday to tomorrow', '2024-01-30', '2024-02-02'],
    ['until tomorrow', null, '2024-02-02'],
  ] as const)('%s', (name, start, end) => {
    // The end is exclusive, the midnight after the last day, so the span of January ends at 1
    // February. A null start leaves the span open and skips the conversion.
    expect(spans[name]()).toEqual([start && at(start, SHANGHAI), at(end, SHANGHAI)]);
  });

  test('a week that starts on Monday ends on Sunday', () => {
    // 4 February 2024 is a Sunday. The last day is the 4th itself, while the span ends at the
    // midnight after it.
    installHost({ timeZone: SHANGHAI, now: Date.UTC(2024, 1, 4, 4), firstDayOfWeek: 2 });
    expect(DateTimeUtils.getSpanInWeek()).toEqual([at('2024-01-29', SHANGHAI), at('2024-02-05', SHANGHAI)]);
    expect(format(DateTimeUtils.getLastDayInThisWeek())).toBe('2024-2-4 0h');
  });

  test('the day after a DST gap at midnight starts at 00:00 again', () => {
    const cairo = 'Africa/Cairo';
    installHost({ timeZone: cairo, now: Date.UTC(2025, 3, 24, 10) });
    // Cairo's clocks jump from 00:00 to 01:00 on 25 April 2025, so that day begins at 22:00 UTC on
    // the 24th. The instant is written out because at would apply the summer offset and land an
    // hour early. The 26th must not inherit the 01:00 start.
    expect(DateTimeUtils.getDateOffsetSpan(1)).toEqual([Date.UTC(2025, 3, 24, 22), at('2025-04-26', cairo)]);
    expect(DateTimeUtils.getDateOffsetSpan(2)[0]).toBe(at('2025-04-26', cairo));
    expect(DateTimeUtils.getSpanFromStartNextNDays(1)[1]).toBe(Date.UTC(2025, 3, 24, 22));
  });
});

describe('days between dates', () => {
  test('are counted as calendar days, even across a DST change', () => {
    const berlin = 'Europe/Berlin';
    installHost({ timeZone: berlin, now: Date.UTC(2024, 2, 31, 12) });
    const late = CalendarWrapperUtils.getInstance(2024, 2, 30, 23, 59);
    const early = CalendarWrapperUtils.getInstance(2024, 3, 1, 0, 1);
    // Only 23 hours and 2 minutes lie between the two, so dividing the elapsed milliseconds by a
    // day would give 0 whole days instead of 2.
    expect(DateTimeUtils.dayDiffBetween(late, early)).toBe(2);
    expect(DateTimeUtils.dayDiffBetween(early, late)).toBe(-2);
    expect([late, early, null].map((date) => DateTimeUtils.getCurrentDiff(date))).toEqual([-1, 1, 0]);
    expect([late, early].map((date) => DateTimeUtils.isExpireToday(date))).toEqual([true, false]);
    expect(() => DateTimeUtils.dayDiffBetween(early, late, null)).toThrow(
      "IllegalArgumentException Date1 or date2 can't be null",
    );
  });

  test('isInSameDay compares in the first date’s zone', () => {
    const here = CalendarWrapperUtils.getInstance(2024, 0, 5, 1, 0, 0, 0, SHANGHAI);
    const utc = CalendarWrapperUtils.getInstance(2024, 0, 4, 20, 0, 0, 0, 'Etc/UTC');
    // 20:00 UTC on the 4th is 4:00 on the 5th in Shanghai. With utc first, 9:00 in Shanghai
    // becomes 1:00 UTC on the 5th, a day after the 4th.
    expect(DateTimeUtils.isInSameDay(here, utc)).toBe(true);
    expect(DateTimeUtils.isInSameDay(utc, CalendarWrapperUtils.getInstance(2024, 0, 5, 9))).toBe(false);
    expect([DateTimeUtils.isInSameDay(null, undefined), DateTimeUtils.isInSameDay(here, null)]).toEqual([true, false]);
  });
});

// The key is the ISO year times 100 plus the ISO week, and a week belongs to the year of its
// Thursday. Sunday 1 January 2023 thus falls in week 52 of 2022.
test.each([
  ['2023-01-01', 202252],
  ['2024-12-30', 202501],
  ['2026-12-31', 202653],
  ['2027-01-02', 202653],
  ['2024-06-01', 202422],
])('%s has the week key %i', (date, key) => {
  const [year = 0, month = 0, day = 0] = date.split('-').map(Number);
  expect(DateTimeUtils.getWeekKey(calendarOf(year, month - 1, day))).toBe(key);
});

// A sign may take the place of the leading digit, so '+9:30' passes while the shorter '9:30' does
// not.
test.each([
  ['09:30', true],
  ['+9:30', true],
  ['24:00', false],
  ['23:60', false],
  ['9:30', false],
  ['12:3x', false],
  ['1:2:3', false],
])('isHMTimeStamp(%s) is %s', (text, valid) => {
  expect(DateTimeUtils.isHMTimeStamp(text)).toBe(valid);
});

test('yyyyMMdd dates are parsed, moved and formatted', () => {
  expect(format(exDateToCalendar('20240301'))).toBe('2024-3-1 0h');
  expect(format(previousDay(exDateToCalendar('20240301')))).toBe('2024-2-29 0h');
  expect(DateTimeUtils.formatYMDDate(exDateToCalendar('20240301'))).toBe('20240301');
  // This text has eight characters like a yyyyMMdd date, yet it is refused. The shorter '2024'
  // yields the current time instead, which can be compared exactly because the host's clock stands
  // still.
  expect(() => exDateToCalendar('2024-3-1')).toThrow('Not a date');
  expect(exDateToCalendar('2024').getTimeInMillis()).toBe(CalendarWrapperUtils.currentTimeMillis());
  expect(minus(new DateYMD(2024, 3, 1), 1).toDateInt()).toBe(20240229);
  expect(format(toCalendar(new DateYMD(2024, 4, 30)))).toBe('2024-4-30 12h');
  // The day is not checked against the length of its month, so 30 February passes.
  expect([20241231, 20240230, 20241301, 20240100].map(DateYMD.isDateInt)).toEqual([true, true, false, false]);
});

test('dates round-trip through strings, and null is serialized as "-1" or ""', () => {
  expect([toDateString(null), toOVCalendar('-1'), toOVCalendar('')]).toEqual(['-1', null, null]);
  const date = calendarOf(2024, 0, 5);
  expect(toOVCalendar(toDateString(date))?.equals(date)).toBe(true);
  const serializer = OVCalendar.serializer();
  expect([date, null].map((value) => toJson(serializer, value))).toEqual([toDateString(date), '']);
  expect(fromJson(serializer, toDateString(date))?.equals(date)).toBe(true);
});
