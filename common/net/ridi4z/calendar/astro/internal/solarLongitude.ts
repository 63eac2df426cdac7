/** The ecliptic longitude of the sun after Calendrical Calculations. All in degrees. */
import { cos, normalizeAngle, sin, toDegrees } from './angles.ts';
import { type ApparentPosition, declinationOf, rightAscensionOf } from './coordinates.ts';
import { SOLAR_LONGITUDE_TERMS } from './data/solarLongitudeTerms.ts';
import { nutationInLongitude, trueObliquity } from './nutation.ts';
import { julianCenturies } from './timeScales.ts';

/** The apparent longitude with full nutation, from 0 to below 360. It defines the solar terms. */
export function solarLongitude(jde: number): number {
  const t = julianCenturies(jde);
  return apparentSolarLongitude(t, nutationInLongitude(t));
}

export function apparentSunPosition(t: number): ApparentPosition {
  const nutation = nutationInLongitude(t);
  const obliquity = trueObliquity(t);
  const longitude = apparentSolarLongitude(t, nutation);
  const rightAscension = rightAscensionOf(longitude, obliquity);
  return { longitude, rightAscension, declination: declinationOf(longitude, obliquity), nutation, obliquity };
}

/** The apparent longitude for a given nutation in longitude, from 0 to below 360. */
export function apparentSolarLongitude(t: number, nutation: number): number {
  const periodic = SOLAR_LONGITUDE_TERMS.reduceRight(
    (sum, [amplitude, phase, rate]) => sum + amplitude * sin(phase + rate * t),
    0,
  );
  return normalizeAngle(282.7771834 + 36_000.76953744 * t + toDegrees(periodic / 1e7) + aberration(t) + nutation);
}

export function aberration(t: number): number {
  return 0.0000974 * cos(177.63 + 35_999.01848 * t) - 0.005575;
}
