/*
 * Checks the instants of equinoxes, solstices and moon phases, and the searches that start from
 * any moment. Fixed instants pin the results down, and a separately computed solar longitude
 * confirms the seasons over four thousand years. The plain-number functions for moon phases must
 * give the same seconds as the objects, though they reach a little further.
 */
import { describe, expect, test } from 'vitest';
import { AstronomicalSeason, MoonPhase } from '#chrono/calendar/astro/index.ts';
import { moonPhaseJde, newMoonPosixTime } from '#chrono/calendar/astro/internal/moonPhases.ts';
import { solarLongitude } from '#chrono/calendar/astro/internal/solarLongitude.ts';
import { TimeUnit } from '#chrono/custom/TimeUnit.ts';
import { Moment } from '#chrono/Moment.ts';
import { ArithmeticException } from '#core/errors.ts';
import { randomNumbers } from '../../../random.ts';
import { moment } from './instants.ts';

describe('AstronomicalSeason', () => {
  const { VERNAL_EQUINOX, SUMMER_SOLSTICE, AUTUMNAL_EQUINOX, WINTER_SOLSTICE } = AstronomicalSeason;

  test.each([
    [WINTER_SOLSTICE, 2023, '2023-12-22T03:27:36.333Z'],
    [VERNAL_EQUINOX, 2024, '2024-03-20T03:06:35.129Z'],
    [SUMMER_SOLSTICE, 2024, '2024-06-20T20:50:54.655Z'],
    [AUTUMNAL_EQUINOX, 2024, '2024-09-22T12:43:43.291Z'],
    [WINTER_SOLSTICE, 1971, '1971-12-22T12:23:53.604Z'],
    [VERNAL_EQUINOX, 999, '0999-03-20T17:30:07.895Z'],
    [VERNAL_EQUINOX, 1000, '1000-03-20T23:12:26.904Z'],
  ])('%s of %i', (season, year, expected) => {
    // The computed moment is cut to milliseconds, and the expected text passes through the same
    // type, so both sides print in the same format.
    expect(`${season.inYear(year).with(Moment.PRECISION, TimeUnit.MILLISECONDS)}`).toBe(`${moment(expected)}`);
  });

  test('agrees with the independent series for the solar longitude', () => {
    expect(SUMMER_SOLSTICE.julianDay(1962).getValue()).toBeCloseTo(2_437_837.39245, 5);
    expect(solarLongitude(2_451_545)).toBeCloseTo(280.36826, 5);
    for (let year = -1000; year < 3000; year += 37) {
      for (const season of AstronomicalSeason.values()) {
        // A season begins when the sun's longitude is its ordinal times 90 degrees. Adding 180
        // before the remainder handles the wrap: a longitude of 359.998 at the vernal equinox
        // becomes 539.998, then 179.998, and so an error of -0.002.
        const error = ((solarLongitude(season.julianDay(year).getValue()) - season.ordinal * 90 + 180) % 360) - 180;
        expect(Math.abs(error), `${season} of ${year}`).toBeLessThan(0.005);
      }
    }
  });

  test('range and hemispheres', () => {
    expect(WINTER_SOLSTICE.inYear(-2000).dateUTC.getYear()).toBe(-2000);
    expect(WINTER_SOLSTICE.inYear(3001).dateUTC.getYear()).toBe(3001);
    expect(() => WINTER_SOLSTICE.inYear(-2001)).toThrow('Year out of range: -2001');
    // Past the upper end, julianDay fails with the general range message, whereas inYear names the
    // year at the lower end. The year 3001 still passes for inYear, just above.
    expect(() => WINTER_SOLSTICE.julianDay(3001)).toThrow('Out of range: ');
    expect(() => WINTER_SOLSTICE.inYear(2000.5)).toThrow('Not a whole number: 2000.5');
    // The southern season is the one two quarters away, so applying the method twice leads back to
    // the start.
    expect(AstronomicalSeason.values().map((season) => season.onSouthernHemisphere().ordinal)).toEqual([2, 3, 0, 1]);
  });
});

describe('MoonPhase', () => {
  const { NEW_MOON, FULL_MOON, LAST_QUARTER } = MoonPhase;

  test('known phases', () => {
    expect(MoonPhase.values().map((phase) => `${phase.atLunation(0)}`)).toEqual([
      '2000-01-06T18:13:42Z',
      '2000-01-14T13:34:05Z',
      '2000-01-21T04:40:24Z',
      '2000-01-28T07:56:46Z',
    ]);
    expect(`${MoonPhase.ZERO_REF}`).toBe('2000-01-06T18:13:42Z');
    const newYear = moment('2024-01-01T00:00Z');
    expect([NEW_MOON, FULL_MOON].flatMap((phase) => [`${phase.before(newYear)}`, `${phase.after(newYear)}`])).toEqual([
      '2023-12-12T23:32:00Z',
      '2024-01-11T11:57:22Z',
      '2023-12-27T00:33:12Z',
      '2024-01-25T17:54:00Z',
    ]);
    // Meeus, examples 49.a and 49.b.
    expect(moonPhaseJde(-283, 0)).toBeCloseTo(2_443_192.65118, 5);
    expect(moonPhaseJde(544, 270)).toBeCloseTo(2_467_636.49186, 5);
  });

  test('searches find the adjacent phases from anywhere in a lunation', () => {
    const random = randomNumbers();
    for (let i = 0; i < 500; i++) {
      const phase = MoonPhase.values()[i % 4] as MoonPhase;
      const lunation = random(61_850) - 49_472;
      // Consecutive lunations of one phase bracket the search: start and end enclose the moment to
      // search from, and previous is the answer expected just before start.
      const [previous, start, end] = [-1, 0, 1].map((step) => phase.atLunation(lunation + step)) as [
        Moment,
        Moment,
        Moment,
      ];
      // The offset is at least one second and stays short of the whole lunation, so the moment
      // lies strictly between start and end.
      const inside = start.plus(1 + random(end.posixTime - start.posixTime - 1), TimeUnit.SECONDS);
      expect([phase.before(inside), phase.atOrAfter(inside), phase.after(inside)]).toEqual([start, end, end]);
      // At the exact instant of a phase, before and after both skip it, and atOrAfter alone
      // returns it.
      expect([phase.before(start), phase.atOrAfter(start), phase.after(start)]).toEqual([previous, start, end]);
      expect(newMoonPosixTime(lunation)).toBe(NEW_MOON.atLunation(lunation).posixTime);
    }
  });

  test('range', () => {
    expect(`${NEW_MOON.atLunation(MoonPhase.minLunation()).dateUTC}`).toBe('-2000-01-10');
    expect(LAST_QUARTER.atLunation(MoonPhase.maxLunation()).dateUTC.getYear()).toBe(3000);
    expect(() => NEW_MOON.atLunation(MoonPhase.minLunation() - 1)).toThrow('Out of range: ');
    expect(() => FULL_MOON.atLunation(MoonPhase.maxLunation() + 1)).toThrow('Out of range: ');
    // The last representable moment fails with an arithmetic error and not with the range message
    // of atLunation.
    expect(() => NEW_MOON.before(Moment.MAX)).toThrow(ArithmeticException);
    // The lunisolar calendars look one month beyond the year 3000.
    expect(new Date(newMoonPosixTime(12_381) * 1000).getUTCFullYear()).toBe(3001);
  });

  test('illumination', () => {
    const newYear = moment('2024-01-01T00:00Z');
    // Precision 0 gives two decimals and each step adds one. At precision 2 the digits are cut and
    // not rounded, since 0.78139 reads 0.7813.
    expect([0, 1, 2, 3].map((precision) => MoonPhase.getIllumination(newYear, precision))).toEqual([
      0.78, 0.781, 0.7813, 0.78139,
    ]);
    // At the instants of full and new moon the result must be exactly 1 and 0, because the
    // comparison allows no tolerance.
    expect(MoonPhase.getIllumination(FULL_MOON.after(newYear))).toBe(1);
    expect(MoonPhase.getIllumination(NEW_MOON.after(newYear))).toBe(0);
    expect(() => MoonPhase.getIllumination(newYear, 4)).toThrow('Precision out of range: 4');
  });
});
