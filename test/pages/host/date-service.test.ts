/*
 * Checks the conversions in CalendarWrapperUtils between instants, local times, zone names and
 * text. A host with a fixed zone, clock and locale is installed before each test, and a test that
 * needs other settings installs its own over it. One test compares random instants with the
 * platform's Intl formatter, while the others use tables of worked cases. The conversion from
 * local time back to an instant is tested both on single cases and by a sweep across several years
 * of DST changes.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { Log } from '#task/util/Log.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { randomNumbers } from '../../random.ts';

const NOW = Date.UTC(2024, 5, 15, 12);
/**
 * Passes null through, so that one table can hold both expected instants and failed parses.
 */
const iso = (value: OVCalendar | null) => value && new Date(value.getTimeInMillis()).toISOString();

beforeEach(() => installHost({ timeZone: 'Europe/Berlin', now: NOW, locale: 'de-DE', firstDayOfWeek: 2, userId: '7' }));

test('local times match Intl in every zone from 1900 to 2100', () => {
  const random = randomNumbers();
  for (const timeZone of Intl.supportedValuesOf('timeZone')) {
    const platform = new Intl.DateTimeFormat('en-US', {
      timeZone,
      hourCycle: 'h23',
      dateStyle: 'short',
      timeStyle: 'medium',
    });
    for (let i = 0; i < 40; i++) {
      // Date.UTC accepts day numbers far beyond the month's end, so one random day number reaches
      // across about 200 years. The second draw picks the time within that day.
      const instant = Date.UTC(1900, 0, 1 + random(73_000)) + random(86_400_000);
      const { year, month, day, hour, minute, second, milliSecond } = CalendarWrapperUtils.getInstanceByTimeAndZone(
        instant,
        timeZone,
      );
      const pad = (value: number) => String(value).padStart(2, '0');
      // Mirrors the short en-US format: the month and day have no leading zero, the year has two
      // digits, and the calendar's zero-based month needs 1 added.
      const formatted = `${month + 1}/${day}/${pad(year % 100)}, ${pad(hour)}:${pad(minute)}:${pad(second)}`;
      // The zone and the instant stand on both sides, so they can't cause a mismatch but do show
      // up in the failure message.
      expect(`${timeZone} ${instant} ${formatted}`).toBe(`${timeZone} ${instant} ${platform.format(instant)}`);
      // The remainder of a negative number is negative in JavaScript. For -1 this gives -1, then
      // 999, and the last remainder keeps it at 999; without the correction, instants before 1970
      // would fail.
      expect(milliSecond).toBe(((instant % 1000) + 1000) % 1000);
    }
  }
});

describe('converting a local time to an instant', () => {
  // Months count from 0. In the overflow row, month 12 of 2023 is January 2024, day 32 is 1
  // February, and 24:60 is 01:00 on the 2nd, which is 17:00 UTC on the 1st. In the gap row, 02:30
  // doesn't exist in Berlin and becomes 03:30 at UTC+2, so 01:30 UTC.
  test.each([
    ['moves a time in a DST gap forward', 'Europe/Berlin', [2024, 2, 31, 2, 30], '2024-03-31T01:30:00.000Z'],
    ['takes the earlier of two ambiguous times', 'Europe/Berlin', [2024, 9, 27, 2, 30], '2024-10-27T00:30:00.000Z'],
    [
      'takes the earlier of two ambiguous times west of UTC',
      'America/New_York',
      [2024, 10, 3, 1, 30],
      '2024-11-03T05:30:00.000Z',
    ],
    ['handles a skipped day', 'Pacific/Apia', [2011, 11, 30, 12, 0], '2011-12-30T22:00:00.000Z'],
    ['rolls over fields that are too large', 'Asia/Shanghai', [2023, 12, 32, 24, 60], '2024-02-01T17:00:00.000Z'],
    ['rolls back fields that are too small', 'Asia/Shanghai', [2024, 2, 0, -1, 0], '2024-02-28T15:00:00.000Z'],
    ['handles years below 100', 'UTC', [50, 0, 1, 0, 0], '0050-01-01T00:00:00.000Z'],
  ])('%s', (_, zone, [year = 0, month = 0, day = 0, hour, minute], instant) => {
    expect(iso(CalendarWrapperUtils.getInstance(year, month, day, hour, minute, 0, 0, zone))).toBe(instant);
  });

  test('round-trips across every DST change', () => {
    const mismatches: string[] = [];
    for (const zone of ['Europe/London', 'America/Sao_Paulo', 'Australia/Lord_Howe', 'Africa/Casablanca']) {
      // Steps of 30 minutes also land inside the repeated half hour of Lord Howe, whose clocks
      // shift by only that much.
      for (let instant = Date.UTC(2015, 0, 1); instant < Date.UTC(2020, 0, 1); instant += 1_800_000) {
        const back = CalendarWrapperUtils.getInstanceByTimeAndZone(instant, zone).getTimeInMillis();
        // The second occurrence of an ambiguous time resolves to the first.
        const earlier =
          CalendarWrapperUtils.getZoneOffset(zone, back) - CalendarWrapperUtils.getZoneOffset(zone, instant);
        // For a unique time both differences are 0. For the second 01:30 of an autumn night in
        // London, the result is one hour earlier and its offset one hour larger, so both are
        // 3,600,000. A negative value would mean that the later occurrence was chosen.
        if (instant - back !== earlier || earlier < 0) mismatches.push(`${zone} ${instant}`);
      }
    }
    expect(mismatches).toEqual([]);
  });
});

// The clock stands in June, so Berlin counts as 2 hours ahead. The Eastern Time row expects -4
// although its label says -05:00, because the named zone with its summer time takes precedence
// over the written offset. A name that can't be resolved gets the host zone's offset.
test.each([
  ['GMT+08:00', 8],
  ['+0530', 5.5],
  ['UTC-3', -3],
  ['Z', 0],
  ['UT', 0],
  ['/example.org/20250101/Europe/Berlin', 2],
  ['/example.org/America/Argentina/Ushuaia', -3],
  ['(GMT-05:00) Eastern Time (US & Canada)', -4],
  ['No/Such/Place', 2],
  ['', 2],
])('the zone "%s" is %d hours ahead of UTC', (name, hours) => {
  expect(CalendarWrapperUtils.getZoneOffset(name, NOW)).toBe(hours * 3_600_000);
});

test('an unknown zone is logged only once', () => {
  const log = vi.fn();
  Log.logArray = [{ log, sendErrorToServer() {} }];
  Log.IS_LOG_ENABLED = true;
  // No other test here uses this name, so an earlier lookup can't already have used up its single
  // log entry.
  for (let i = 0; i < 3; i++) CalendarWrapperUtils.getZoneOffset('Customized Time Zone', NOW);
  // The flag is static and shared, so it's reset before the assertion, which may throw.
  Log.IS_LOG_ENABLED = false;
  expect(log).toHaveBeenCalledTimes(1);
});

test('aliases of UTC resolve to Etc/UTC', () => {
  installHost({ timeZone: 'UTC', now: NOW });
  expect([CalendarWrapperUtils.getCurrentTimeZoneID(), CalendarWrapperUtils.getGMTTimeZoneId()]).toEqual([
    'Etc/UTC',
    'Etc/UTC',
  ]);
  expect(CalendarWrapperUtils.now('GMT').timeZoneId).toBe('Etc/UTC');
});

describe('date strings', () => {
  // A date without a time means midnight in the host's zone: 5 January in Berlin starts at 23:00
  // UTC on the 4th. Impossible dates such as 30 February give null instead of rolling over.
  test.each([
    ['2024-01-05T09:07:03.004+0000', '2024-01-05T09:07:03.004Z'],
    ['2024-01-05T09:07:03+02:00', '2024-01-05T07:07:03.000Z'],
    ['20240105T090703Z', '2024-01-05T09:07:03.000Z'],
    ['20240105', '2024-01-04T23:00:00.000Z'],
    ['20240230', null],
    ['2024-13-05T09:07:03.000+0000', null],
    ['2025-02-30T01:30:00.000+0000', null],
    ['tomorrow', null],
    ['', null],
  ])('parseServerDate("%s")', (text, instant) => {
    expect(iso(CalendarWrapperUtils.parseServerDate(text))).toBe(instant);
  });

  // These include an instant before 1970 and years that don't fit into four digits, one negative
  // and one above 9999.
  test.each([1_718_000_000_123, -1, Date.UTC(-1, 0), Date.UTC(12_000, 0)])(
    'the instant %i round-trips through the server format',
    (instant) => {
      const value = CalendarWrapperUtils.getInstance(instant);
      expect(CalendarWrapperUtils.parseServerDate(CalendarWrapperUtils.formatServerDate(value))?.equals(value)).toBe(
        true,
      );
    },
  );

  // Quoted parts of a pattern are literal text. A second of 60 is accepted and read as 59, but a
  // missing digit, a trailing space, 29 February in a common year or hour 24 gives null.
  test.each([
    ["yyyyMMdd'T'HHmmss'Z'", '20240229T235960Z', [2024, 1, 29, 23, 59, 59]],
    ["yyyy'-'MM'-'dd'T'HH':'mm':'ss'Z'", '2024-02-29T23:59:00Z', [2024, 1, 29, 23, 59, 0]],
    ['yyyyMMdd', '2024022', null],
    ['yyyyMMdd', '20240229 ', null],
    ["yyyyMMdd'T'HHmmss", '20230229T000000', null],
    ['HHmmss', '240000', null],
  ])('%s parses %s strictly', (pattern, text, fields) => {
    const value = CalendarWrapperUtils.parseServerDateByPattern(pattern, text);
    expect(value && [value.year, value.month, value.day, value.hour, value.minute, value.second]).toEqual(fields);
  });

  test('an instant is formatted in the requested zone', () => {
    expect(CalendarWrapperUtils.formatDateByTimeZone("yyyyMMdd'T'HHmmss", NOW, 'Asia/Tokyo')).toBe('20240615T210000');
  });
});

// Here 2 stands for Monday and 1 for Sunday. Week 1 is the first with at least four days in the
// new year: the Sunday week from 29 December 2024 has four days in January and counts as week 1,
// while the one ending on 3 January 2026 has three and stays week 53.
test.each([
  [2, '2021-01-03', 53],
  [2, '2021-01-04', 1],
  [2, '2024-12-30', 1],
  [1, '2024-12-28', 52],
  [1, '2024-12-29', 1],
  [1, '2026-01-03', 53],
])('if weeks start on weekday %i, %s is in week %i', (firstDayOfWeek, date, week) => {
  installHost({ timeZone: 'Europe/Berlin', firstDayOfWeek });
  const [year = 0, month = 0, day = 0] = date.split('-').map(Number);
  expect(CalendarWrapperUtils.getInstance(year, month - 1, day).get(OVCalendar.WEEK_OF_YEAR)).toBe(week);
});
