/*
 * Checks Julian days on their three time scales, the plain-number conversions that run beside
 * them, and the small astronomical helpers and value types. Conversions are tested in both
 * directions, at leap seconds and at the ends of the supported range. Where two routes lead to the
 * same instant, the tests compare one with the other.
 */
import { describe, expect, test } from 'vitest';
import { AstroUtils, GeoLocation, JulianDay, SkyPosition } from '#chrono/calendar/astro/index.ts';
import {
  jdeOfPosixTime,
  posixTimeOfJde,
  posixTimeOfMeanSolarTime,
} from '#chrono/calendar/astro/internal/timeScales.ts';
import { Moment } from '#chrono/Moment.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { SI } from '#chrono/SI.ts';
import { TimeScale } from '#chrono/scale/TimeScale.ts';
import { ZonalOffset } from '#chrono/tz/ZonalOffset.ts';
import { UnsupportedOperationException } from '#core/errors.ts';
import { randomNumbers } from '../../../random.ts';
import { moment, secondsOf } from './instants.ts';

describe('JulianDay', () => {
  const j2000 = JulianDay.ofEphemerisTime(2_451_545);

  test('uses the time scale of its factory', () => {
    // In 2000 Terrestrial Time ran 64.184 seconds ahead of UTC (32 leap-second based seconds plus
    // 32.184), so noon TT falls at 11:58:55.816 UTC.
    expect(JulianDay.ofEphemerisTime(moment('2000-01-01T11:58:55.816Z'))).toEqual(j2000);
    expect(JulianDay.ofSimplifiedTime(Moment.UNIX_EPOCH).getValue()).toBe(2_440_587.5);
    expect(JulianDay.ofSimplifiedTime(2_440_587.5).toMoment()).toEqual(Moment.UNIX_EPOCH);
    expect(JulianDay.ofMeanSolarTime(moment('1957-10-04T19:26:24Z')).getValue()).toBeCloseTo(2_436_116.31, 8);
    // The modified day is the Julian day minus 2,400,000.5, and a Julian century has 36,525 days,
    // so adding that many to J2000 gives 1.
    expect([`${j2000}`, j2000.getMJD(), j2000.plusDays(36_525).getCenturyJ2000()]).toEqual([
      'JD(TT)2451545',
      51_544.5,
      1,
    ]);
    // The scale is part of equality: the same number on another scale is a different day.
    expect(j2000.equals(JulianDay.ofMeanSolarTime(2_451_545))).toBe(false);
    expect(j2000.minusSeconds(86_400).equals(j2000.minusDays(1))).toBe(true);
  });

  test('reads a date and a time at an offset as Terrestrial Time', () => {
    const offset = ZonalOffset.ofTotalSeconds(6 * 3600);
    // Local 18:00 at +06:00 becomes 12:00, which is taken as TT directly, without the 64 seconds
    // between UTC and TT. The next case reads 24:00 as the following midnight, which is 18:00 at
    // offset zero, a quarter of a day after noon.
    expect(JulianDay.ofEphemerisTime(PlainDate.of(2000, 1, 1), PlainTime.of(18), offset)).toEqual(j2000);
    expect(JulianDay.ofEphemerisTime(PlainDate.of(1999, 12, 31), PlainTime.of(24), offset).getValue()).toBe(
      2_451_544.25,
    );
  });

  test('a leap second counts on TT and not on POSIX', () => {
    const before = moment('2016-12-31T23:59:59Z');
    // Adding an SI second to 23:59:59 lands on 23:59:60, which a count in POSIX seconds cannot
    // tell from its neighbour.
    const leap = before.plus(1, SI.SECONDS);
    const seconds = (scale: TimeScale) =>
      (JulianDay.getValue(leap, scale) - JulianDay.getValue(before, scale)) * 86_400;
    // A double near 2.4 million days resolves about 40 microseconds, hence three decimals and not
    // an exact match.
    expect(seconds(TimeScale.TT)).toBeCloseTo(1, 3);
    expect(seconds(TimeScale.POSIX)).toBe(0);
    expect(JulianDay.ofEphemerisTime(leap).plusSeconds(0.5).toMoment().isLeapSecond()).toBe(true);
  });

  test('rejects values and scales that it cannot convert', () => {
    expect(`${JulianDay.ofEphemerisTime(JulianDay.MIN).toMoment().dateUTC}`).toBe('-2001-12-31');
    expect(() => JulianDay.ofEphemerisTime(990_574.5)).toThrow('Out of range: 990574.5');
    // The result of day arithmetic is checked against the range again, not just the value given to
    // the factory.
    expect(() => JulianDay.ofEphemerisTime(JulianDay.MAX).plusDays(1)).toThrow('Out of range: 2817153');
    expect(() => JulianDay.ofMeanSolarTime(Number.NaN)).toThrow('Value is not finite: NaN');
    expect(() => JulianDay.getValue(Moment.UNIX_EPOCH, TimeScale.TAI)).toThrow(
      new UnsupportedOperationException('TAI'),
    );
  });

  test('the conversions on plain numbers agree with those of Moment', () => {
    const random = randomNumbers();
    // Samples lie close to days on which the offset between the scales changes; 1972-07-01 and
    // 2017-01-01 both directly follow a leap second.
    const aroundChanges = ['1972-01-01', '1972-07-01', '2017-01-01'].flatMap((day) =>
      [-43, -2, -1, 0, 1, 43].map((seconds) => Date.parse(day) / 1000 + seconds),
    );
    const anywhere = Array.from({ length: 2000 }, () => (random(1_820_000) - 1_449_000) * 86_400 + random(86_400));
    for (const seconds of [...aroundChanges, ...anywhere]) {
      // The 5e8 nanoseconds are the half second added to the plain number on the next line.
      const jde = JulianDay.ofEphemerisTime(Moment.of(seconds, 5e8, TimeScale.POSIX));
      expect(jdeOfPosixTime(seconds + 0.5)).toBeCloseTo(jde.getValue(), 8);
      expect(posixTimeOfJde(jde.getValue())).toBeCloseTo(secondsOf(jde.toMoment()), 3);
      // 63,072,000 seconds are the 730 days from 1970 to 1972, the start of the count that Moment
      // takes on the UT scale.
      const since1972 = seconds - 63_072_000;
      expect(posixTimeOfMeanSolarTime(since1972)).toBeCloseTo(secondsOf(Moment.of(since1972, TimeScale.UT)), 3);
    }
  });
});

test('sidereal time and refraction', () => {
  expect(AstroUtils.gmst(51_544.5)).toBeCloseTo(4.89496121266348, 12);
  // Meeus, example 12.b: 1987-04-10 at 19:21 UT.
  expect((AstroUtils.gmst(46_895.80625) * 180) / Math.PI).toBeCloseTo(128.737873, 5);
  expect(AstroUtils.getRefraction(0)).toBeCloseTo(28.98385528445, 10);
  expect(AstroUtils.getRefraction(90)).toBeCloseTo(0, 6);
  expect(AstroUtils.refractionFactorOfStdAtmosphere(1000)).toBeCloseTo(0.9074814685647, 12);
});

// The result lies in a half-open range. Adding 360 to -1e-20 would round to 360 itself, so that
// input has to give 0, and -0 must lose its sign because the comparison tells the two zeros apart.
test.each([
  [-720, 0],
  [720, 0],
  [-0, 0],
  [-1e-20, 0],
  [-90, 270],
  [359.9999, 359.9999],
  [1e20, 280],
  [Number.POSITIVE_INFINITY, Number.NaN],
])('toRange_0_360(%d) is %d', (angle, expected) => {
  expect(AstroUtils.toRange_0_360(angle)).toBe(expected);
});

test('SkyPosition', () => {
  const hms = (ra: number) => new SkyPosition(ra, 0).getRightAscensionHMS();
  // Fifteen degrees make an hour. The seconds are cut, not rounded: 359.999 degrees is 23:59:59.76
  // and must not become 24:00:00.
  expect([0, 90, 101.2875, 359.999].map(hms)).toEqual(['0:00:00', '6:00:00', '6:45:08', '23:59:59']);
  const [position, same] = [new SkyPosition(1.5, 0), new SkyPosition(1.5, -0)];
  expect([position.equals(same), position.hashCode(), `${same}`]).toEqual([true, same.hashCode(), 'RA/Dec=[1.5,0]']);
  expect(() => new SkyPosition(1, Number.NaN)).toThrow('Not finite: 1/NaN');
});

test('GeoLocation accepts its limits', () => {
  const location = GeoLocation.of(90, -180, 10_999);
  expect([location.getLatitude(), location.getLongitude(), location.getAltitude()]).toEqual([90, -180, 10_999]);
});

// Both coordinates are tested for being finite before either is tested for its range, which is why
// latitude 91 with an infinite longitude reports the longitude. Longitude excludes +180, while
// latitude includes both poles.
test.each([
  [Number.NaN, 200, 0, 'Latitude must be a finite value: NaN'],
  [91, Number.NEGATIVE_INFINITY, 0, 'Longitude must be a finite value: -Infinity'],
  [-90.5, 0, 0, 'Degrees out of range -90.0 <= latitude <= +90.0: -90.5'],
  [0, 180, 0, 'Degrees out of range -180.0 <= longitude < +180.0: 180'],
  [0, 0, 11_000, 'Meters out of range 0 <= altitude < +11,000: 11000'],
  [0, 0, Number.NaN, 'Meters out of range 0 <= altitude < +11,000: NaN'],
])('GeoLocation rejects %d, %d, %d', (latitude, longitude, altitude, message) => {
  expect(() => GeoLocation.of(latitude, longitude, altitude)).toThrow(message);
});
