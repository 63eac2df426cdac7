/*
 * Checks clocks against a host whose time and zone the tests control. Before each test a host in
 * New York is installed that reads the variable now on every request, so a test moves time by
 * assigning to it. System clocks turn that value into moments, and zonal clocks turn the moments
 * into local dates and times. The last table reads single fields of a leap second in several
 * zones.
 */
import { beforeEach, expect, test } from 'vitest';
import type { ChronoElement } from '#chrono/engine/ChronoElement.ts';
import { Moment } from '#chrono/Moment.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { SystemClock } from '#chrono/SystemClock.ts';
import { TimeScale } from '#chrono/scale/TimeScale.ts';
import { Timezone } from '#chrono/tz/Timezone.ts';
import { ZonalClock } from '#chrono/ZonalClock.ts';
import { ZonalQuery } from '#chrono/ZonalQuery.ts';
import { installHost } from '../../../pages/main/host/index.ts';

/**
 * Midnight in UTC is still 19:00 on 31 December 2016 in New York, so the zones disagree on the day
 * and even the year.
 */
const NEW_YEAR = Date.UTC(2017, 0, 1);
/**
 * The UTC scale counts seconds from 1972 with leap seconds included. 2017 begins at 1,420,156,827,
 * so one less is 2016-12-31T23:59:60Z.
 */
const LEAP_SECOND = Moment.of(1_420_156_826, TimeScale.UTC);
let now: number;

beforeEach(() => {
  now = NEW_YEAR;
  installHost({ timeZone: 'America/New_York', now: () => now });
});

// The row with -1 checks that times before 1970 round down to second -1 plus 999 ms, not to second
// 0 with a negative fraction.
test.each([
  [1500, '1970-01-01T00:00:01,500000000Z'],
  [-1, '1969-12-31T23:59:59,999000000Z'],
  [NEW_YEAR, '2017-01-01T00:00:00Z'],
])('the system clock returns the host’s time of %i ms', (millis, text) => {
  now = millis;
  for (const clock of [SystemClock.INSTANCE, SystemClock.MONOTONIC.recalibrated()]) {
    expect(String(clock.currentTime())).toBe(text);
    expect(clock.currentTimeInMillis()).toBe(millis);
    expect(clock.currentTimeInMicros()).toBe(millis * 1000);
  }
});

test('only a monotonic clock can be synchronized with another clock', () => {
  const slow = { currentTime: () => ({ posixTime: 1000, nanosecond: 7 }) };
  const set = SystemClock.MONOTONIC.synchronizedWith(slow);
  // Five seconds pass on the host, so the synchronized clock goes from 1000 to 1005 seconds, which
  // is 16 min 45 s, and keeps the 7 nanoseconds of its source.
  now += 5000;
  expect(String(set.currentTime())).toBe('1970-01-01T00:16:45,000000007Z');
  expect(SystemClock.INSTANCE.synchronizedWith(slow).currentTimeInMillis()).toBe(now);
  now = NEW_YEAR;
  // Leap seconds inserted from 1972 to the end of 2016; real time counts them, POSIX time does
  // not.
  const leapSeconds = 27;
  const micros = (NEW_YEAR - Date.UTC(1972, 0, 1) + leapSeconds * 1000) * 1000;
  expect(SystemClock.INSTANCE.realTimeInMicros()).toBe(micros);
});

test('a zonal clock returns the local date and time', () => {
  const clocks = [SystemClock.inLocalView(), SystemClock.inZonalView('Asia/Tokyo'), SystemClock.inZonalView('Z')];
  expect(clocks.map((clock) => String(clock.now()))).toEqual(['2016-12-31T19', '2017-01-01T09', '2017-01-01T00']);
  expect(clocks.map((clock) => String(clock.today()))).toEqual(['2016-12-31', '2017-01-01', '2017-01-01']);
  expect(clocks.map((clock) => String(clock.now(PlainDate.axis())))).toEqual([
    '2016-12-31',
    '2017-01-01',
    '2017-01-01',
  ]);
  expect(clocks.map((clock) => String(clock.now(PlainTime.axis())))).toEqual(['T19', 'T09', 'T00']);
  expect(clocks.map((clock) => String(clock.currentMoment()))).toEqual(Array(3).fill('2017-01-01T00:00:00Z'));
  expect(clocks[1]?.getTimezone().canonical()).toBe('Asia/Tokyo');
  expect(() => new ZonalClock(SystemClock.INSTANCE, null as never)).toThrow('Missing timezone.');
});

test('the platform view follows a change of the host’s zone', () => {
  const clock = SystemClock.inPlatformView();
  installHost({ timeZone: 'Asia/Tokyo', now });
  // The platform view made before the change shows Tokyo, while the local view still shows New
  // York even though it is requested afterwards.
  expect([String(clock.now()), String(SystemClock.inLocalView().now())]).toEqual(['2017-01-01T09', '2016-12-31T19']);
});

// An offset of whole minutes keeps the 60. With 30 extra seconds the leap second is treated as
// second 59, and 59 + 30 - 60 = 29. The hour at +08:00 is 23 + 8 - 24 = 7.
test.each<[ChronoElement<unknown>, string, unknown]>([
  [PlainTime.SECOND_OF_MINUTE, '+08:00', 60],
  [PlainTime.SECOND_OF_MINUTE, '+00:00:30', 29],
  [PlainTime.HOUR_FROM_0_TO_24, '+08:00', 7],
  [PlainDate.YEAR, '+08:00', 2017],
  [PlainDate.YEAR, 'America/New_York', 2016],
])('%s of a leap second at %s', (element, zone, value) => {
  expect(LEAP_SECOND.get(new ZonalQuery(element, Timezone.of(zone)))).toBe(value);
});
