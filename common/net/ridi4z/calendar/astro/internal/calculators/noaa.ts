/** The formulas of the NOAA solar calculator, which follow Meeus, Astronomical Algorithms, chapters 25 and 28. */
import { cos, SECONDS_PER_DEGREE, sin, tan, toDegrees } from '../angles.ts';
import { declinationOf, rightAscensionOf } from '../coordinates.ts';
import { apparentSolarEvent } from '../localSolarTime.ts';
import { meanObliquity } from '../nutation.ts';
import { polynomial } from '../polynomial.ts';
import { jdeOfPosixTime, julianCenturies, SECONDS_PER_DAY } from '../timeScales.ts';
import { hourAngle, type SolarModel } from './SolarModel.ts';

export const noaaModel: SolarModel = {
  findEvent(event) {
    const noon = apparentSolarEvent(event.utcDay, 12, event.longitude, noaaModel);
    const jde = jdeOfPosixTime(noon);
    // Two fixed passes replace a loop: the declination at noon gives a first estimate, and the
    // declination at that estimate gives the result. An hour angle of -90 degrees becomes -21,600
    // seconds, so the second pass looks a quarter of a day before noon.
    const estimate = hourAngle(event, noaaModel.declination(jde)) * SECONDS_PER_DEGREE;
    const fromNoon = hourAngle(event, noaaModel.declination(jde + estimate / SECONDS_PER_DAY)) * SECONDS_PER_DEGREE;
    // A NaN estimate also makes the second pass NaN, so this one check covers both.
    return Number.isNaN(fromNoon) ? null : Math.floor(noon + fromNoon);
  },
  equationOfTime(jde) {
    const t = julianCenturies(jde);
    const eccentricity = polynomial(t, [0.016708634, -0.000042037, -0.0000001267]);
    return equationOfTime(obliquity(t), meanLongitude(t), meanAnomaly(t), eccentricity);
  },
  declination(jde) {
    const t = julianCenturies(jde);
    return declinationOf(apparentLongitude(t), obliquity(t));
  },
  rightAscension(jde) {
    const t = julianCenturies(jde);
    return rightAscensionOf(apparentLongitude(t), obliquity(t));
  },
};

/** Smart's series for the equation of time in seconds, from the elements of the sun's apparent orbit. */
export function equationOfTime(obliquity: number, meanLongitude: number, meanAnomaly: number, e: number): number {
  // With an obliquity of 23.44 degrees, y is about 0.043.
  const y = tan(obliquity / 2) ** 2;
  const radians =
    y * sin(2 * meanLongitude) -
    2 * e * sin(meanAnomaly) +
    4 * e * y * sin(meanAnomaly) * cos(2 * meanLongitude) -
    (y * y * sin(4 * meanLongitude)) / 2 -
    (5 * e * e * sin(2 * meanAnomaly)) / 4;
  // The series yields radians, so 0.01 becomes about 0.573 degrees and then about 137.5 seconds.
  return toDegrees(radians) * SECONDS_PER_DEGREE;
}

export function meanAnomaly(t: number): number {
  return polynomial(t, [357.52911, 35_999.05029, -0.0001537]);
}

function meanLongitude(t: number): number {
  // The remainder keeps the sign of the sum, so one century before J2000 the result is about -80.3
  // rather than 279.7. That does no harm here, because the value ends up in sines and cosines.
  return polynomial(t, [280.46646, 36_000.76983, 0.0003032]) % 360;
}

/** The longitude of the moon's ascending node, which drives the main term of nutation. */
function lunarNode(t: number): number {
  return 125.04 - 1934.136 * t;
}

function obliquity(t: number): number {
  // This correction and the sine term in apparentLongitude depend on the same node, so the two
  // belong together when converting to right ascension and declination.
  return meanObliquity(t) + 0.00256 * cos(lunarNode(t));
}

function apparentLongitude(t: number): number {
  const anomaly = meanAnomaly(t);
  const equationOfCentre =
    sin(anomaly) * polynomial(t, [1.914602, -0.004817, -0.000014]) +
    sin(2 * anomaly) * (0.019993 - 0.000101 * t) +
    sin(3 * anomaly) * 0.000289;
  return meanLongitude(t) + equationOfCentre - 0.00569 - 0.00478 * sin(lunarNode(t));
}
