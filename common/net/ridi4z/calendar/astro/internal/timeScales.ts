/**
 * The time-scale conversions of `Moment` on plain numbers, for code that converts thousands of values.
 * - `posixTime`: seconds since 1970-01-01, with a fraction. A leap second repeats the second before it.
 * - `jde`: a Julian Ephemeris Day, that is a Julian day in Terrestrial Time.
 * - `t` or `jct`: Julian centuries since J2000.0.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { deltaTOnDay } from '../../../scale/deltaT.ts';
import { LeapSeconds } from '../../../scale/LeapSeconds.ts';

export const SECONDS_PER_DAY = 86_400;
export const JULIAN_DAY_OF_1970 = 2_440_587.5;
export const JULIAN_DAY_OF_1972 = 2_441_317.5;
export const POSIX_TIME_OF_1972 = 63_072_000;
/** Noon of -2000-01-01 and of 3000-12-31: the years for which ΔT is known. */
export const MIN_JULIAN_DAY = 990_575;
export const MAX_JULIAN_DAY = 2_817_152;

const J2000 = 2_451_545;
const TT_AHEAD_OF_UTC = 42.184;

export function checkJulianDay(value: number): number {
  if (!Number.isFinite(value)) throw new IllegalArgumentException(`Value is not finite: ${value}`);
  if (value < MIN_JULIAN_DAY || value > MAX_JULIAN_DAY) throw new IllegalArgumentException(`Out of range: ${value}`);
  return value;
}

export function julianCenturies(julianDay: number): number {
  return (julianDay - J2000) / 36_525;
}

/** The Julian Ephemeris Day of an instant. Throws before the year -2000, and has no upper bound. */
export function jdeOfPosixTime(posixTime: number): number {
  const since1972 = posixTime - POSIX_TIME_OF_1972;
  const second = Math.floor(posixTime);
  const terrestrial =
    since1972 < 0
      ? since1972 + deltaTAt(since1972)
      : Number(LeapSeconds.getInstance().enhance(second)) + (posixTime - second) + TT_AHEAD_OF_UTC;
  return (terrestrial + JULIAN_DAY_OF_1972 * SECONDS_PER_DAY) / SECONDS_PER_DAY;
}

/**
 * The instant of a Julian Ephemeris Day. Throws before the year -2000, and has no upper bound.
 * `deltaT` replaces the ΔT of the day, and is only called for instants before 1972.
 */
export function posixTimeOfJde(jde: number, deltaT: (since1972: number) => number = deltaTAt): number {
  const terrestrial = jde * SECONDS_PER_DAY - JULIAN_DAY_OF_1972 * SECONDS_PER_DAY;
  const utc = terrestrial - TT_AHEAD_OF_UTC;
  return utc < 0 ? terrestrial - deltaT(Math.trunc(utc)) + POSIX_TIME_OF_1972 : posixTimeOfUtc(utc);
}

/** The instant at which mean solar time at Greenwich (UT) reads the given seconds since 1972-01-01. */
export function posixTimeOfMeanSolarTime(since1972: number): number {
  if (since1972 < 0) return since1972 + POSIX_TIME_OF_1972;
  return posixTimeOfUtc(since1972 + deltaTAt(since1972) - TT_AHEAD_OF_UTC);
}

function posixTimeOfUtc(utc: number): number {
  const second = Math.floor(utc);
  return Number(LeapSeconds.getInstance().strip(second)) + (utc - second);
}

function deltaTAt(since1972: number): number {
  return deltaTOnDay(Math.floor(since1972 / SECONDS_PER_DAY));
}
