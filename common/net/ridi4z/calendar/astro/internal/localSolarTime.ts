/** Solar time at a meridian, on plain numbers. Days count from 1972-01-01. */
import { SECONDS_PER_DEGREE } from './angles.ts';
import { jdeOfPosixTime, POSIX_TIME_OF_1972, posixTimeOfMeanSolarTime, SECONDS_PER_DAY } from './timeScales.ts';

/**
 * The offset of local mean time from Greenwich, in whole seconds. It is a number because a `ZonalOffset` with a
 * fraction is limited to 11 hours, which would exclude longitudes beyond 165°.
 */
export function meanTimeOffset(longitude: number): number {
  return Math.trunc(longitude * SECONDS_PER_DEGREE);
}

/** The date that an instant has in the local mean time of a longitude. */
export function localMeanDay(posixTime: number, longitude: number): number {
  return Math.floor((posixTime - POSIX_TIME_OF_1972 + meanTimeOffset(longitude)) / SECONDS_PER_DAY);
}

/** Whether the civil date at a longitude can be a whole day away from the local mean date, as it is in Samoa. */
export function isNearDateLine(longitude: number): boolean {
  return Math.abs(longitude) >= 150;
}

/** The POSIX time at which a sundial at the longitude shows a full hour on a day. */
export function apparentSolarEvent(
  utcDay: number,
  hour: number,
  longitude: number,
  sun: { equationOfTime(jde: number): number },
): number {
  const mean = posixTimeOfMeanSolarTime(utcDay * SECONDS_PER_DAY + hour * 3600 - longitude * SECONDS_PER_DEGREE);
  const estimate = mean - sun.equationOfTime(jdeOfPosixTime(mean));
  return mean - sun.equationOfTime(jdeOfPosixTime(estimate));
}
