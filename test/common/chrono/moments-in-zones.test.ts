/*
 * Checks how instants behave when they are read, changed or built through a time zone, with
 * Europe/Berlin installed as the host zone before each test. One helper turns UTC text into an
 * instant and another turns local text into pairs of element and value, so cases are written as
 * strings and compared with the printed result. The tests go from local time and back, through
 * operators bound to the system zone, UTC or a fixed offset, to building instants from parsed
 * elements. Leap seconds need their own cases because second 60 exists only on certain dates and
 * cannot be handled at every offset.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import type { ChronoElement } from '#chrono/engine/ChronoElement.ts';
import { Attributes } from '#chrono/format/Attributes.ts';
import { Moment } from '#chrono/Moment.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { TimeScale } from '#chrono/scale/TimeScale.ts';
import { Timezone } from '#chrono/tz/Timezone.ts';
import { ZonalOffset } from '#chrono/tz/ZonalOffset.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { noSettings, Parsed } from './Parsed.ts';

const { SECOND_OF_MINUTE, SECOND_OF_DAY, MINUTE_OF_HOUR, HOUR_FROM_0_TO_24, MILLI_OF_SECOND, NANO_OF_SECOND } =
  PlainTime;
const { DAY_OF_MONTH, MONTH_AS_NUMBER, YEAR } = PlainDate;

beforeEach(() => installHost({ timeZone: 'Europe/Berlin' }));

const twoDigits = (number: number) => String(number).padStart(2, '0');

/** Parses a UTC string such as "2016-12-31T23:59:60" or "2016-12-31T23:59:59.5". */
function moment(text: string): Moment {
  // Padding on the right turns the fraction into nanoseconds: "5" becomes 500000000, and a missing
  // fraction becomes 0.
  const [whole = '', fraction = ''] = text.split('.');
  const isLeapSecond = whole.endsWith(':60');
  // Date.parse rejects second 60 and POSIX time has no number of its own for it, so ":60" is
  // parsed as ":59" and the extra second is added on the UTC scale, which counts leap seconds.
  const start = Moment.of(Date.parse(`${whole.replace(/:60$/, ':59')}Z`) / 1000, TimeScale.POSIX);
  const seconds = start.getElapsedTime(TimeScale.UTC) + (isLeapSecond ? 1 : 0);
  return Moment.of(seconds, Number(fraction.padEnd(9, '0')), TimeScale.UTC);
}

test('local times in a sample of zones match Intl and convert back to the instant', () => {
  const zones = Intl.supportedValuesOf('timeZone').filter((_, i) => i % 12 === 0);
  for (const timeZone of zones) {
    const zone = Timezone.of(timeZone);
    // The Swedish locale formats dates like ISO-8601.
    const format = new Intl.DateTimeFormat('sv-SE', { timeZone, dateStyle: 'short', timeStyle: 'medium' });
    // The step is about 88.6 days, so the 105 samples per zone fall in different seasons and at
    // different times of day.
    for (let seconds = 1e9; seconds < 1.8e9; seconds += 7_654_321) {
      const instant = Moment.of(seconds, TimeScale.POSIX);
      const local = instant.in(zone);
      const date = `${local.calendarDate} ${[local.getHour(), local.getMinute(), local.getSecond()].map(twoDigits).join(':')}`;
      // The zone name stands on both sides only so that a mismatch shows which zone failed.
      expect(`${timeZone} ${date}`).toBe(`${timeZone} ${format.format(seconds * 1000)}`);
      expect(local.in(zone).equals(instant)).toBe(true);
    }
  }
});

// The inputs are UTC but the fields change in Berlin time. In the first row 12:00Z is 13:00 at
// +01:00; the next day 13:00 is at +02:00, hence 11:00Z. In the third row 23:30Z is already 00:30
// on 1 January 2025, so the floor of the year is 23:00Z and not a year earlier.
test.each([
  ['2024-03-30T12:00:00', '2024-03-31T11:00:00Z', DAY_OF_MONTH.incremented()],
  ['2024-03-30T12:00:00', '2024-03-29T23:00:00Z', HOUR_FROM_0_TO_24.newValue(0)],
  ['2024-12-31T23:30:00', '2024-12-31T23:00:00Z', YEAR.atFloor()],
  ['2024-06-30T12:00:00', '2024-06-30T21:59:59,999999999Z', DAY_OF_MONTH.atCeiling()],
  ['2024-06-30T12:00:00', '2024-06-30T00:00:00Z', SECOND_OF_DAY.setLenient(7200)],
  ['1960-06-30T12:00:00', '1960-06-30T11:59:59Z', SECOND_OF_MINUTE.decremented()],
])('an operator applied in the system zone changes %s to %s', (text, result, change) => {
  expect(String(moment(text).with(change.inStdTimezone()))).toBe(result);
});

describe('a leap second', () => {
  const last = '2016-12-31T23:59:59';
  const leap = '2016-12-31T23:59:60';

  // Second 60 survives a change only where the new date has one: moving the year to 2008 keeps it,
  // while 2009 falls back to second 59. Steps in fractions cross it like any other second, so .999
  // plus one millisecond enters it and one nanosecond less leaves it.
  test.each([
    ['2016-12-31T23:59:30.5', '2016-12-31T23:59:60,500000000Z', SECOND_OF_MINUTE.newValue(60)],
    [leap, '2016-12-31T23:59:60Z', SECOND_OF_MINUTE.newValue(60)],
    [leap, '2016-12-31T23:59:30Z', SECOND_OF_MINUTE.newValue(30)],
    ['2016-12-31T23:59:30', '2016-12-31T23:59:60Z', SECOND_OF_MINUTE.maximized()],
    ['2016-12-31T12:00:00', '2016-12-31T23:59:60,999999999Z', DAY_OF_MONTH.atCeiling()],
    [leap, '2016-12-31T00:00:00Z', DAY_OF_MONTH.atFloor()],
    [leap, '2008-12-31T23:59:60Z', YEAR.newValue(2008)],
    [leap, '2009-12-31T23:59:59Z', YEAR.newValue(2009)],
    [leap, '2016-12-31T23:58:59Z', MINUTE_OF_HOUR.newValue(58)],
    [leap, '2016-12-31T23:59:60,005000000Z', MILLI_OF_SECOND.newValue(5)],
    [`${last}.999`, '2016-12-31T23:59:60Z', MILLI_OF_SECOND.incremented()],
    [leap, '2016-12-31T23:59:59,999999999Z', NANO_OF_SECOND.decremented()],
    [`${last}.5`, '2016-12-31T23:59:59,500999999Z', MILLI_OF_SECOND.atCeiling()],
  ])('is entered, preserved or left by operators: %s becomes %s', (text, result, change) => {
    expect(String(moment(text).with(change.atUTC()))).toBe(result);
  });

  // At +00:00:30 the leap second falls at local second 30, so it cannot be second 60 of a local
  // minute. The message differs between leaving a leap second and trying to enter one.
  test.each([
    [
      leap,
      DAY_OF_MONTH.incremented(),
      'Leap second can only be adjusted  with timezone-offset in full minutes: +00:00:30',
    ],
    [
      last,
      SECOND_OF_MINUTE.newValue(60),
      'Leap second can only be set  with timezone-offset in full minutes: +00:00:30',
    ],
  ])('is rejected at an offset that is not whole minutes (%#)', (text, change, message) => {
    expect(() => moment(text).with(change.at(ZonalOffset.ofTotalSeconds(30)))).toThrow(message);
  });

  test('can only be set where UTC has one', () => {
    // Building the operator succeeds; the date is checked only when it is applied to an instant.
    const change = SECOND_OF_MINUTE.newValue(60).atUTC();
    expect(() => moment('2016-12-30T23:59:30').with(change)).toThrow(
      'Leap second invalid in context: 2016-12-30T23:59:30Z',
    );
  });
});

describe('an instant is created', () => {
  const { axis } = Moment;
  const berlin = new Attributes.Builder().setTimezone('Europe/Berlin').build();
  // Splitting at the non-digits gives the numbers in the order of the elements below, so the two
  // orders must agree.
  const local = (text: string): [ChronoElement<unknown>, unknown][] => {
    const numbers = text.split(/\D/).map(Number);
    const elements = [YEAR, MONTH_AS_NUMBER, DAY_OF_MONTH, HOUR_FROM_0_TO_24, MINUTE_OF_HOUR, SECOND_OF_MINUTE];
    return elements.map((element, i) => [element, numbers[i]]);
  };

  test('from POSIX seconds', () => {
    const parsed = new Parsed([Moment.POSIX_TIME, 37], [Moment.FRACTION, 7]);
    expect(String(axis().createFrom(parsed, noSettings, false))).toBe('1970-01-01T00:00:37,000000007Z');
  });

  test('from a local time and its zone', () => {
    const parsed = new Parsed(...local('2024-06-30T12:00:00'));
    expect(String(axis().createFrom(parsed, berlin, false))).toBe('2024-06-30T10:00:00Z');
    // The same local time read as TAI lies 37 seconds earlier in UTC in 2024: 12:00:00 becomes
    // 11:59:23.
    const tai = new Attributes.Builder().setTimezone('Z').set(Attributes.TIME_SCALE, TimeScale.TAI).build();
    expect(String(axis().createFrom(parsed, tai, false))).toBe('2024-06-30T11:59:23Z');
    expect(() => axis().createFrom(parsed, noSettings, false)).toThrow(new IllegalArgumentException(''));
    expect(() => axis().createFrom(new Parsed(), berlin, false)).toThrow(new IllegalArgumentException(''));
  });

  test('from a time with second 60', () => {
    const build = (text: string, lenient: boolean) =>
      String(axis().createFrom(new Parsed(...local(text)), berlin, lenient, true));
    // Berlin is one hour ahead in winter, so local 00:59:60 on New Year's Day is the UTC leap
    // second. A day later UTC has none: lenient mode rolls over to the next second, strict mode
    // throws.
    expect(build('2017-01-01T00:59:60', false)).toBe('2016-12-31T23:59:60Z');
    expect(build('2017-01-02T00:59:60', true)).toBe('2017-01-02T00:00:00Z');
    expect(() => build('2017-01-02T00:59:60', false)).toThrow(
      'SECOND_OF_MINUTE parsed as invalid leapsecond before 2017-01-02T00:00:00Z',
    );
  });
});
