/** The moon's position and illumination after Meeus, Astronomical Algorithms, chapters 47 and 48. */
import { cos, normalizeAngle, sin } from './angles.ts';
import { type ApparentPosition, declinationOf, rightAscensionOf } from './coordinates.ts';
import { LATITUDE_TERMS, LONGITUDE_AND_DISTANCE_TERMS } from './data/moonPositionTerms.ts';
import { eccentricityFactor, lunarArguments } from './lunarArguments.ts';
import { nutationInLongitude, trueObliquity } from './nutation.ts';

/** Angles are in degrees, the distance is in kilometres. */
export function apparentMoonPosition(t: number): ApparentPosition & { distance: number } {
  const moon = eclipticPosition(t);
  const nutation = nutationInLongitude(t);
  const obliquity = trueObliquity(t);
  // Nutation shifts the equinox along the ecliptic, so it changes the longitude and leaves the
  // latitude alone. The sum can pass either end of the circle and is normalized here, as the
  // series returns it unreduced.
  const longitude = normalizeAngle(moon.longitude + nutation);
  const rightAscension = rightAscensionOf(longitude, obliquity, moon.latitude);
  const declination = declinationOf(longitude, obliquity, moon.latitude);
  return { longitude, rightAscension, declination, nutation, obliquity, distance: moon.distance };
}

/** Seen from the earth's centre, without nutation. */
function eclipticPosition(t: number): { longitude: number; latitude: number; distance: number } {
  const { meanLongitude, elongation, sunAnomaly, moonAnomaly, argumentOfLatitude } = lunarArguments(t);
  const e = eccentricityFactor(t);
  const argument = (d: number, m: number, mPrime: number, f: number) =>
    d * elongation + m * sunAnomaly + mPrime * moonAnomaly + f * argumentOfLatitude;

  let longitude = 0;
  let distance = 0;
  for (const [d, m, mPrime, f, microdegrees, metres] of LONGITUDE_AND_DISTANCE_TERMS) {
    const angle = argument(d, m, mPrime, f);
    // The power follows the multiple of the sun's anomaly, whatever its sign: m = 0 gives 1, m =
    // -1 gives e and m = 2 gives e².
    const factor = e ** Math.abs(m);
    longitude += microdegrees * factor * sin(angle);
    distance += metres * factor * cos(angle);
  }
  let latitude = 0;
  for (const [d, m, mPrime, f, microdegrees] of LATITUDE_TERMS) {
    latitude += microdegrees * e ** Math.abs(m) * sin(argument(d, m, mPrime, f));
  }

  // The pull of Venus (A1) and Jupiter (A2), and the flattening of the earth.
  const a1 = 119.75 + 131.849 * t;
  const a2 = 53.09 + 479_264.29 * t;
  const a3 = 313.45 + 481_266.484 * t;
  // These corrections are in microdegrees like the sums above, so they must be added before the
  // division by 1e6. The largest, 3958, moves the longitude by at most 0.003958°.
  longitude += 3958 * sin(a1) + 1962 * sin(meanLongitude - argumentOfLatitude) + 318 * sin(a2);
  latitude +=
    -2235 * sin(meanLongitude) +
    382 * sin(a3) +
    175 * sin(a1 - argumentOfLatitude) +
    175 * sin(a1 + argumentOfLatitude) +
    127 * sin(meanLongitude - moonAnomaly) -
    115 * sin(meanLongitude + moonAnomaly);

  // The sums are only offsets: microdegrees become degrees around the mean longitude, and metres
  // become kilometres around the mean distance.
  return {
    longitude: meanLongitude + longitude / 1e6,
    latitude: latitude / 1e6,
    distance: 385_000.56 + distance / 1000,
  };
}

/** The illuminated fraction of the disc, from 0 to 1 (equation 48.4). */
export function moonIllumination(t: number): number {
  const { elongation, sunAnomaly, moonAnomaly } = lunarArguments(t);
  // The angle at the moon between sun and earth, near 180° at new moon and near 0° at full moon.
  // It needs no normalizing, since only its cosine is used.
  const phaseAngle =
    180 -
    elongation -
    6.289 * sin(moonAnomaly) +
    2.1 * sin(sunAnomaly) -
    1.274 * sin(2 * elongation - moonAnomaly) -
    0.658 * sin(2 * elongation) -
    0.214 * sin(2 * moonAnomaly) -
    0.11 * sin(elongation);
  // With an elongation of 90° and both anomalies 0, the phase angle is 180 - 90 - 0.11 = 89.89°,
  // which gives a fraction of about 0.501.
  return (1 + cos(phaseAngle)) / 2;
}
