/*
 * Checks instants on their own, without a zone: their text form, range, arithmetic, time scales
 * and elements. Most expected values come from a second source, either the platform's Date or
 * plain BigInt sums, applied to random input; the rest are fixed cases around the leap second at
 * the end of 2016. The recurring distinction is between POSIX time, where a leap second shares its
 * number with the second before, and the UTC scale, where it has its own. SI units follow the
 * second, ordinary time units the first.
 */
import { describe, expect, test } from 'vitest';
import { IndianCalendar } from '#chrono/calendar/IndianCalendar.ts';
import { TimeUnit } from '#chrono/custom/TimeUnit.ts';
import { StartOfDay } from '#chrono/engine/StartOfDay.ts';
import { Moment } from '#chrono/Moment.ts';
import { SI } from '#chrono/SI.ts';
import { TimeScale } from '#chrono/scale/TimeScale.ts';
import { ZonalOffset } from '#chrono/tz/ZonalOffset.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { randomNumbers } from '../../random.ts';

const { POSIX, UTC, TAI, GPS, TT, UT } = TimeScale;
/**
 * The UTC scale counts from 1972, so this offset of 63072000 seconds converts between it and POSIX
 * time wherever no leap second intervenes.
 */
const UTC_START = Date.UTC(1972, 0, 1) / 1000;
/**
 * From 1972 to 2016-12-31T23:59:59 POSIX time counts 1420156799 seconds. Adding the 26 earlier
 * leap seconds and one more step gives this number.
 */
const LEAP_SECOND = Moment.of(1_420_156_826, UTC);

/** Parses a UTC string such as "2016-12-31T23:59:59.5". */
function moment(text: string): Moment {
  // The text is read as POSIX time, so it cannot name second 60; cases that need it use
  // LEAP_SECOND.
  const [whole = '', fraction = ''] = text.split('.');
  return Moment.of(Date.parse(`${whole}Z`) / 1000, Number(fraction.padEnd(9, '0')), POSIX);
}

describe('an instant', () => {
  test('is formatted like Date.toISOString', () => {
    const random = randomNumbers();
    for (let i = 0; i < 10_000; i++) {
      const millis = (random(2 ** 30) - 2 ** 29) * 2 ** 14 + random(2 ** 14);
      // Rounding down keeps the fraction non-negative before 1970: -1 ms becomes second -1 plus
      // 999 ms.
      const seconds = Math.floor(millis / 1000);
      const actual = Moment.of(seconds, (millis - seconds * 1000) * 1e6, POSIX);
      // Date writes years outside 0 to 9999 with a sign and six digits. Dropping the padding down
      // to four digits turns "+012345-" into "+12345-".
      const platform = new Date(millis).toISOString().replace(/^([+-])0*(\d{4,}-)/, (_, sign, year) => sign + year);
      // The pattern has a single group, so "$1000000" means that group followed by six zeros:
      // ".123" becomes ",123000000".
      expect(String(actual)).toBe(platform.replace('.000', '').replace(/\.(\d{3})/, ',$1000000'));
      expect(actual.posixTime).toBe(seconds);
    }
    expect(Moment.of(0, POSIX)).toBe(Moment.UNIX_EPOCH);
  });

  test('is exact up to both ends of its range', () => {
    // The last second is above 2 ** 53, where a number can no longer hold each integer, hence the
    // bigint.
    const last = 31_556_889_832_780_799n;
    expect(String(Moment.of(last - 1n, POSIX))).toBe('+999999999-12-31T23:59:58Z');
    expect(Moment.of(last, 999_999_999, POSIX).equals(Moment.MAX)).toBe(true);
    expect(Moment.MAX.get(Moment.POSIX_TIME)).toBe(last);
    expect(String(Moment.MAX.toZonalTimestamp(ZonalOffset.UTC))).toBe('+999999999-12-31T23:59:59,999999999');
    expect(String(Moment.MIN)).toBe('-999999999-01-01T00:00:00Z');
    expect(() => Moment.of(last + 1n, POSIX)).toThrow(`UNIX time (UT) out of supported range: ${last + 1n}`);
    expect(() => Moment.of(0, 1e9, POSIX)).toThrow('Nanosecond out of range: 1000000000');
    expect(() => Moment.of(Number.NaN, POSIX)).toThrow('Not a whole number: NaN');
  });

  test('can be within a leap second', () => {
    expect(String(LEAP_SECOND)).toBe('2016-12-31T23:59:60Z');
    expect([LEAP_SECOND, Moment.of(1_420_156_826n, UTC)].map((second) => second.isLeapSecond())).toEqual([true, true]);
    const before = moment('2016-12-31T23:59:59');
    // Both seconds have the same POSIX time, so equality and order must look beyond it, and a copy
    // made from posixTime and nanosecond alone falls back to second 59.
    expect(LEAP_SECOND.posixTime).toBe(before.posixTime);
    expect(LEAP_SECOND.equals(before)).toBe(false);
    expect(LEAP_SECOND.isAfter(before)).toBe(true);
    expect(LEAP_SECOND.isBefore(moment('2017-01-01T00:00:00'))).toBe(true);
    // A local timestamp has no second 60, so at +08:00 the leap second reads 07:59:59.
    expect(String(LEAP_SECOND.toZonalTimestamp('+08:00'))).toBe('2017-01-01T07:59:59');
    expect(Moment.from({ posixTime: LEAP_SECOND.posixTime, nanosecond: 0 }).equals(before)).toBe(true);
  });
});

describe('instant arithmetic', () => {
  test('counts leap seconds only in SI units', () => {
    const last = moment('2016-12-31T23:59:59');
    expect(last.plus(1, SI.SECONDS).equals(LEAP_SECOND)).toBe(true);
    expect(String(last.plus(2, SI.SECONDS))).toBe('2017-01-01T00:00:00Z');
    expect(String(last.plus(1_500_000_000, SI.NANOSECONDS))).toBe('2016-12-31T23:59:60,500000000Z');
    expect(String(last.plus(1, TimeUnit.SECONDS))).toBe('2017-01-01T00:00:00Z');
    // Ordinary units work on POSIX time, where the leap second counts as 23:59:59, so a day later
    // it is 23:59:59 again.
    expect(String(LEAP_SECOND.plus(1, TimeUnit.DAYS))).toBe('2017-01-01T23:59:59Z');
    const next = moment('2017-01-01T00:00:00');
    expect([last.until(next, SI.SECONDS), last.until(next, TimeUnit.SECONDS)]).toEqual([2, 1]);
    // A duration given as an object is counted in SI seconds: 2.5 seconds after 23:59:59 is
    // 00:00:00.5, not 00:00:01.5.
    const span = { getSeconds: () => 2, getFraction: () => 5e8 };
    expect(String(last.plus(span))).toBe('2017-01-01T00:00:00,500000000Z');
    expect(last.plus(span).minus(span).equals(last)).toBe(true);
  });

  test('is exact in every unit', () => {
    const random = randomNumbers();
    const units = [...TimeUnit.values(), ...SI.values()];
    const randomMoment = () => Moment.of(UTC_START + random(2 ** 31), random(1e9), POSIX);
    // Up to 2 ** 31 seconds in nanoseconds is far beyond what a number holds exactly, so the
    // reference sums use BigInt.
    const nanosOf = (instant: Moment, scale: TimeScale) =>
      BigInt(instant.getElapsedTime(scale)) * 1_000_000_000n + BigInt(instant.nanosecond);
    for (let i = 0; i < 20_000; i++) {
      const [start, end] = [randomMoment(), randomMoment()];
      const unit = units[i % units.length] as TimeUnit | SI;
      // SI units are checked on the scale that includes leap seconds, the others on the one that
      // leaves them out.
      const scale = unit instanceof SI ? UTC : POSIX;
      const length = BigInt(Math.round(unit.getLength() * 1e9));
      const amount = start.until(end, unit);
      // BigInt division drops the remainder towards zero, so until must do so too: 90 minutes are
      // 1 hour and -90 minutes are -1.
      expect(BigInt(amount)).toBe((nanosOf(end, scale) - nanosOf(start, scale)) / length);
      const moved = start.plus(amount, unit);
      // Adding the truncated amount need not reach the end, so the distance moved is compared and
      // not the end itself.
      expect(nanosOf(moved, scale) - nanosOf(start, scale)).toBe(BigInt(amount) * length);
    }
  });

  test('throws for SI units before 1972 and beyond the maximum', () => {
    const message = 'Cannot calculate SI-duration before 1972-01-01.';
    expect(() => moment('1972-01-01T00:00:00').minus(1, SI.SECONDS)).toThrow(message);
    // The result would be 1972-01-01 itself, but the start also has to lie in the supported range.
    expect(() => moment('1971-12-31T23:59:59').plus(1, SI.SECONDS)).toThrow(message);
    expect(() => moment('1971-12-31T23:59:59').until(LEAP_SECOND, SI.SECONDS)).toThrow(message);
    for (const unit of [SI.NANOSECONDS, TimeUnit.DAYS]) {
      expect(() => Moment.MAX.plus(1, unit)).toThrow('Result beyond boundaries of time axis.');
    }
  });
});

describe('a time scale', () => {
  // Each scale has its own epoch and offset. At the start of 2017 TAI is 37 seconds ahead of UTC,
  // GPS 18, and TT another 32.184 after TAI, which gives 69.184. In 1972 TAI was 10 ahead, so TT
  // reads 42.184.
  test.each([
    ['2017-01-01T00:00:00', TAI, 1_861_920_037, 0, 'TAI-2017-01-01T00:00:37Z'],
    ['2017-01-01T00:00:00', GPS, 1_167_264_018, 0, 'GPS-2017-01-01T00:00:18Z'],
    ['2017-01-01T00:00:00', TT, 1_420_156_869, 184_000_000, 'TT-2017-01-01T00:01:09,184Z'],
    ['1972-01-01T00:00:00', TT, 42, 184_000_000, 'TT-1972-01-01T00:00:42,184Z'],
    ['1970-01-01T00:00:00', POSIX, 0, 0, 'POSIX-1970-01-01T00Z'],
    ['1970-01-01T00:00:00', UTC, -UTC_START, 0, 'UTC-1970-01-01T00Z'],
    ['1970-01-01T00:05:00', UT, 300 - UTC_START, 0, 'UT-1970-01-01T00:05Z'],
  ])('expresses %s in %s', (text, scale, seconds, nanosecond, formatted) => {
    const instant = moment(text);
    expect([instant.getElapsedTime(scale), instant.getNanosecond(scale)]).toEqual([seconds, nanosecond]);
    expect(instant.toString(scale)).toBe(formatted);
    expect(instant.transform(scale).toString()).toBe(`${seconds}.${String(nanosecond).padStart(9, '0')}`);
  });

  test.each([TAI, GPS, TT, UT])('%s round-trips', (scale) => {
    const random = randomNumbers();
    // These starts lie shortly after the first second that GPS (1980-01-06) and TAI (1958-01-01)
    // support.
    const start = scale === GPS ? 316_000_000 : -378_000_000;
    for (let i = 0; i < 5000; i++) {
      const instant = Moment.of(start + random(2 ** 31), random(1e9), POSIX);
      const back = Moment.of(instant.getElapsedTime(scale), instant.getNanosecond(scale), scale);
      // ΔT is a double, and the inverse conversion may use that of the previous day.
      const isExact = scale === GPS || (scale !== UT && instant.posixTime >= UTC_START);
      const nanos = Number(back.until(instant, TimeUnit.NANOSECONDS));
      // The difference is a whole number of nanoseconds, so a bound of 1 demands zero, while the
      // other cases may be off by less than 10 milliseconds.
      expect(Math.abs(nanos)).toBeLessThan(isExact ? 1 : 1e7);
      const formatted = instant.transformForPrint(scale).transformForParse(scale);
      expect(formatted.equals(back)).toBe(true);
    }
  });

  test('is not defined before its epoch', () => {
    expect(String(Moment.of(0, GPS))).toBe('1980-01-06T00:00:00Z');
    expect(() => Moment.of(-1, GPS)).toThrow('GPS not supported before 1980-01-06: -1');
    expect(() => Moment.of(-1, TAI)).toThrow('TAI not supported before 1958-01-01: -1');
    // Creating from a number reports that number, while reading from an instant reports the
    // instant.
    expect(() => Moment.UNIX_EPOCH.getElapsedTime(GPS)).toThrow(
      'GPS not supported before 1980-01-06: 1970-01-01T00:00:00Z',
    );
    expect(() => moment('1957-12-31T00:00:00').getNanosecond(TAI)).toThrow(
      'TAI not supported before 1958-01-01: 1957-12-31T00:00:00Z',
    );
    expect(() => LEAP_SECOND.transformForParse(TAI)).toThrow('Leap seconds do not exist on continuous time scale: TAI');
  });
});

describe('the elements of an instant', () => {
  test('get and set the seconds and the fraction', () => {
    const half = LEAP_SECOND.with(Moment.FRACTION, 500_000_000);
    expect(String(half)).toBe('2016-12-31T23:59:60,500000000Z');
    expect(String(half.with(Moment.POSIX_TIME, 0))).toBe('1970-01-01T00:00:00,500000000Z');
    expect(half.get(Moment.FRACTION)).toBe(500_000_000);
    expect(() => half.with(Moment.POSIX_TIME, null)).toThrow('Missing elapsed seconds.');
  });

  // The finest field that is not zero decides, so midnight has a precision of days and 01:01:00
  // one of minutes.
  test.each([
    ['1970-01-01T00:00:00', TimeUnit.DAYS],
    ['1970-01-01T01:00:00', TimeUnit.HOURS],
    ['1970-01-01T01:01:00', TimeUnit.MINUTES],
    ['1969-12-31T23:59:59', TimeUnit.SECONDS],
    ['1970-01-01T00:00:00.001', TimeUnit.MILLISECONDS],
    ['1970-01-01T00:00:00.000001', TimeUnit.MICROSECONDS],
    ['1970-01-01T00:00:00.000000001', TimeUnit.NANOSECONDS],
  ])('report the precision of %s as %s', (text, unit) => {
    expect(moment(text).get(Moment.PRECISION)).toBe(unit);
  });

  // Second 60 survives truncation down to seconds, but minutes and coarser units clear the seconds
  // and so leave the leap second.
  test.each([
    [TimeUnit.NANOSECONDS, '2016-12-31T23:59:60,123456789Z'],
    [TimeUnit.MILLISECONDS, '2016-12-31T23:59:60,123000000Z'],
    [TimeUnit.SECONDS, '2016-12-31T23:59:60Z'],
    [TimeUnit.MINUTES, '2016-12-31T23:59:00Z'],
    [TimeUnit.DAYS, '2016-12-31T00:00:00Z'],
  ])('truncate a leap second to %s', (unit, text) => {
    expect(String(LEAP_SECOND.with(Moment.FRACTION, 123_456_789).with(Moment.PRECISION, unit))).toBe(text);
  });

  test('step by nanoseconds and to the next leap second', () => {
    const before = moment('2016-12-31T23:59:59.999999999');
    expect(Moment.axis().stepForward(before)?.equals(LEAP_SECOND)).toBe(true);
    expect(Moment.axis().stepBackwards(LEAP_SECOND)?.equals(before)).toBe(true);
    expect(() => Moment.axis().stepForward(Moment.MAX)).toThrow(new IllegalArgumentException(''));
    expect(moment('2016-06-01T00:00:00').with(Moment.nextLeapSecond()).equals(LEAP_SECOND)).toBe(true);
    // This relies on the leap second table having no entry after 2016-12-31.
    expect(() => LEAP_SECOND.with(Moment.nextLeapSecond())).toThrow(new IllegalArgumentException(''));
  });
});

test('an evening belongs to the next date if days start in the evening', () => {
  const instant = moment('2024-03-21T18:00:00');
  // 18:00 already counts as evening, so the date moves on by one while the hour stays 18.
  const dates = [StartOfDay.MIDNIGHT, StartOfDay.EVENING].map((start) =>
    String(instant.toGeneralTimestamp(IndianCalendar.axis(), ZonalOffset.UTC, start)),
  );
  expect(dates).toEqual(['Saka-1946-01-01T18', 'Saka-1946-01-02T18']);
});
