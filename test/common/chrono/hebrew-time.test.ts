/*
 * Checks a time of day that counts 24 hours of 1080 parts from the evening, first as plain
 * arithmetic and then against real moments. Values come from a digital hour, or from a clock hour
 * in the night or the day, and print as digital hour and part. Later groups map them through a
 * time zone, where the day starts at 18:00, and through a location, where sunset and sunrise bound
 * night and day.
 */
import { beforeAll, describe, expect, test } from 'vitest';
import { SolarTime } from '#chrono/calendar/astro/SolarTime.ts';
import { HebrewCalendar } from '#chrono/calendar/HebrewCalendar.ts';
import { HebrewTime } from '#chrono/calendar/HebrewTime.ts';
import { TimeUnit } from '#chrono/custom/TimeUnit.ts';
import { StdOperator } from '#chrono/engine/StdOperator.ts';
import type { Moment } from '#chrono/Moment.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTimestamp } from '#chrono/PlainTimestamp.ts';
import { NamedID } from '#chrono/tz/NamedID.ts';
import { Timezone } from '#chrono/tz/Timezone.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { noSettings, Parsed } from './Parsed.ts';

const { ofDigital, ofNight, ofDay, CLOCK_CYCLE, CLOCK_HOUR, DIGITAL_HOUR, PART_OF_HOUR } = HebrewTime;
const { HOURS, HALAKIM } = HebrewTime.Unit;
const { DAY } = HebrewTime.ClockCycle;
const date = PlainDate.of(2024, 6, 10);

// Tables and describe bodies are evaluated while tests are collected, before this hook runs, so
// the host’s clock may be read only inside test bodies.
beforeAll(() => installHost({ timeZone: 'Asia/Jerusalem', now: Date.UTC(2024, 5, 10) }));

// Clock hour 12 stands for zero, so 12 of the night is 0H and 12 of the day is 12H. Added hours
// wrap modulo 24, and the bigint amount is a multiple of 24 far above the safe integers. The
// lenient setter moves by the difference: from 12 to 1 is 11 hours back, so 0H becomes 13H.
test.each([
  ['the first hour of the night', ofNight(12, 0), '0H0P'],
  ['the last part of the day', ofDay(11, 1079), '23H1079P'],
  ['a part after the last', ofDay(11, 1079).plus(1, HALAKIM), '0H0P'],
  ['an hour before the first', ofDigital(0, 7).minus(1, HOURS), '23H7P'],
  ['whole days later', ofDigital(5, 7).plus(24n * 10n ** 17n, HOURS), '5H7P'],
  ['a step back', ofDigital(1, 0).with(PART_OF_HOUR.decremented()), '0H1079P'],
  ['another cycle', ofDigital(3, 100).with(CLOCK_CYCLE, DAY), '15H100P'],
  ['another clock hour', ofDigital(15, 100).with(CLOCK_HOUR, 12), '12H100P'],
  ['a lenient clock hour', ofDigital(0, 0).with(StdOperator.setLenient(1, CLOCK_HOUR)), '13H0P'],
  ['the end of an hour', ofDigital(3, 100).with(DIGITAL_HOUR.atCeiling()), '3H1079P'],
])('%s is %s', (_, time, text) => {
  expect(time.toString()).toBe(text);
});

test('the distance between times does not wrap around', () => {
  const distances = (start: HebrewTime, end: HebrewTime) => [HOURS.between(start, end), HALAKIM.between(start, end)];
  // 1080 + 539 - 540 is 1079 parts, one short of an hour, so the hour count truncates to 0.
  expect(distances(ofDigital(0, 540), ofDigital(1, 539))).toEqual([0, 1079]);
  expect(distances(ofDigital(23, 0), ofDigital(0, 0))).toEqual([-23, -24_840]);
});

test.each([
  [() => ofDigital(24, 1080), 'DIGITAL_HOUR out of range: 24'],
  [() => ofNight(0, 0), 'CLOCK_HOUR out of range: 0'],
  [() => ofDay(1, 0.5), 'PART_OF_HOUR out of range: 0.5'],
  [() => ofDay(1, 0).with(PART_OF_HOUR, 1080), 'PART_OF_HOUR out of range: 1080'],
  [() => ofDay(1, 0).with(CLOCK_CYCLE, null), 'Missing Hebrew cycle.'],
])('invalid input throws (%#)', (attempt, message) => {
  expect(attempt).toThrow(message);
});

// A cycle with a clock hour takes precedence over the digital hour, giving 12 + 3 = 15. Without a
// cycle the digital hour is used, and a missing part counts as 0.
test.each([
  ['15H9P', new Parsed([CLOCK_CYCLE, DAY], [CLOCK_HOUR, 3], [DIGITAL_HOUR, 1], [PART_OF_HOUR, 9])],
  ['1H0P', new Parsed([CLOCK_HOUR, 3], [DIGITAL_HOUR, 1])],
  ['CLOCK_HOUR out of range: 0', new Parsed([CLOCK_CYCLE, DAY], [CLOCK_HOUR, 0])],
  ['PART_OF_HOUR out of range: 1080', new Parsed([DIGITAL_HOUR, 24], [PART_OF_HOUR, 1080])],
  ['Missing cycle or hour of cycle.', new Parsed([CLOCK_HOUR, 3])],
])('parsed values give %s', (wanted, parsed) => {
  expect(HebrewTime.axis().createFrom(parsed, noSettings, false)?.toString() ?? parsed.message).toBe(wanted);
});

describe('in clock time', () => {
  const zone = new NamedID('Asia/Jerusalem');

  test.each([
    [18, 0, 0, '0H0P'],
    [18, 20, 0, '0H359P'],
    [5, 59, 59, '11H1079P'],
    [6, 0, 0, '12H0P'],
  ])('%i:%i:%i is %s', (hour, minute, second, wanted) => {
    const moment = PlainTimestamp.of(2024, 6, 10, hour, minute, second).inTimezone(zone);
    expect(moment.get(HebrewTime.at(zone)).toString()).toBe(wanted);
  });

  // The Hebrew date begins on the evening before, so the first time lands on 9 June. It lies 360
  // times 3,333,333,330 ns after 18:00, which is 1200 ns short of 18:20.
  test.each([
    [ofDigital(0, 360), '2024-06-09T18:19:59,999998800'],
    [ofDigital(6, 0), '2024-06-10T00'],
    [ofDigital(23, 540), '2024-06-10T17:30'],
  ])('%s of 10 June is %s', (time, wanted) => {
    expect(time.on(date.transform(HebrewCalendar), Timezone.of(zone)).toZonalTimestamp(zone).toString()).toBe(wanted);
  });

  test('now is in the host’s zone', () => {
    // The host’s clock stands at midnight UTC, which is 03:00 in Jerusalem in June, nine hours
    // after 18:00.
    expect(HebrewTime.nowInSystemTime().toString()).toBe('9H0P');
  });
});

describe('in solar time', () => {
  const western = (
    latitude: 'northernLatitude' | 'southernLatitude',
    degrees: number,
    longitude: number,
    zone: string,
  ) =>
    SolarTime.ofLocation()
      [latitude](degrees, 30, 0)
      .westernLongitude(longitude, 30, 0)
      .inTimezone(new NamedID(zone))
      .build();
  const auckland = SolarTime.ofLocation(-36.85, 174.76);

  test.each([
    ['Jerusalem', () => SolarTime.ofJerusalem()],
    ['Auckland', () => auckland],
    ['Samoa, whose date is a day ahead of its longitude', () => western('southernLatitude', 13, 171, 'Pacific/Apia')],
    ['Nome, where the sun sets after midnight', () => western('northernLatitude', 64, 165, 'America/Nome')],
  ])('in %s the night begins at sunset, and every hour round-trips', (_, place) => {
    const location = place();
    const timeOf = (moment: Moment | null) => String(moment?.get(HebrewTime.at(location)));
    const [sunrise, sunset] = [date.get(location.sunrise()), date.get(location.sunset())];
    expect([timeOf(sunrise), timeOf(sunset)]).toEqual(['12H0P', '0H0P']);
    expect(timeOf(sunset?.minus(1, TimeUnit.NANOSECONDS) ?? null)).toBe('23H1079P');
    expect(ofDay(12, 0).on(date, location)).toEqual(sunrise);
    for (let hour = 0; hour < 24; hour++) {
      // The trip to a moment and back may lose up to two of the 540 parts, but must stay in the
      // same hour.
      expect(timeOf(ofDigital(hour, 540).on(date, location))).toMatch(new RegExp(`^${hour}H5(3[89]|40)P$`));
    }
  });

  test('now works near the date line', () => {
    expect(String(HebrewTime.now(auckland))).toMatch(/^17H62\dP$/);
  });

  test('conversions return null during the midnight sun', () => {
    // In June the sun does not set this far north, so there is no night or day to divide into
    // hours.
    const svalbard = SolarTime.ofLocation(78.2, 15.6);
    expect([HebrewTime.now(svalbard), ofDay(1, 0).on(date, svalbard)]).toEqual([null, null]);
  });
});
