/**
 * The phases of the moon after Meeus, Astronomical Algorithms, chapter 49. Lunation 0 begins with the new moon of
 * 2000-01-06. These functions don't check an upper bound.
 */
import { cos, sin } from './angles.ts';
import { FULL_MOON_TERMS, NEW_MOON_TERMS, PLANETARY_TERMS, QUARTER_TERMS } from './data/moonPhaseTerms.ts';
import { eccentricityFactor } from './lunarArguments.ts';
import { posixTimeOfJde, SECONDS_PER_DAY } from './timeScales.ts';

/** Degrees from the new moon. */
export type PhaseAngle = 0 | 90 | 180 | 270;

/** In days. */
export const MEAN_SYNODIC_MONTH = 29.530588861;
/** The new moon of lunation 0 in POSIX seconds: 2000-01-06T18:13:42Z. */
const FIRST_NEW_MOON = 947_182_422;

/** The new moon that begins a lunation, in whole POSIX seconds. */
export function newMoonPosixTime(lunation: number): number {
  return Math.floor(posixTimeOfJde(moonPhaseJde(lunation, 0)));
}

/**
 * The lunation whose phase is nearest to an instant, going by the mean month. A true phase is never more than two days
 * from the mean one, so the instant lies well between the phases of the two neighbouring lunations.
 */
export function nearestLunation(posixTime: number, phase: PhaseAngle = 0): number {
  const days = Math.trunc((posixTime - FIRST_NEW_MOON) / SECONDS_PER_DAY);
  return Math.round(days / MEAN_SYNODIC_MONTH - phase / 360) + 0; // no negative zero
}

/** The Julian Ephemeris Day of a phase in a lunation. */
export function moonPhaseJde(lunation: number, phase: PhaseAngle): number {
  const k = lunation + phase / 360;
  const t = k / 1236.85;
  const t2 = t * t;
  const e = eccentricityFactor(t);
  const sunAnomaly = 2.5534 + 29.1053567 * k - (0.0000014 + 0.00000011 * t) * t2;
  const moonAnomaly = 201.5643 + 385.81693528 * k + (0.0107582 + (0.00001238 - 0.000000058 * t) * t) * t2;
  const latitude = 160.7108 + 390.67050284 * k + (-0.0016118 + (-0.00000227 + 0.000000011 * t) * t) * t2;
  const node = 124.7746 - 1.56375588 * k + (0.0020672 + 0.00000215 * t) * t2;
  const terms = phase === 0 ? NEW_MOON_TERMS : phase === 180 ? FULL_MOON_TERMS : QUARTER_TERMS;

  let jde = 2_451_550.09766 + MEAN_SYNODIC_MONTH * k + (0.00015437 + (-0.00000015 + 0.00000000073 * t) * t) * t2;
  jde -= 0.00017 * sin(node);
  jde += terms.reduceRight((sum, [days, power, x, y, z]) => {
    const factor = power === 0 ? 1 : power === 1 ? e : e * e;
    return sum + days * factor * sin(x * sunAnomaly + y * moonAnomaly + z * latitude);
  }, 0);
  if (terms === QUARTER_TERMS) jde += (phase === 90 ? 1 : -1) * quarterCorrection(e, sunAnomaly, moonAnomaly, latitude);
  return PLANETARY_TERMS.reduce(
    (sum, [days, start, rate, drift]) => sum + days * sin(start + rate * k + drift * t2),
    jde,
  );
}

function quarterCorrection(e: number, sunAnomaly: number, moonAnomaly: number, latitude: number): number {
  return (
    0.00306 -
    0.00038 * e * cos(sunAnomaly) +
    0.00026 * cos(moonAnomaly) -
    0.00002 * cos(moonAnomaly - sunAnomaly) +
    0.00002 * cos(moonAnomaly + sunAnomaly) +
    0.00002 * cos(2 * latitude)
  );
}
