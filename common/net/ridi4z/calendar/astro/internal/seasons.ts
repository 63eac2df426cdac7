/** Equinoxes and solstices after Meeus, Astronomical Algorithms, chapter 27. */
import { deltaT } from '../../../scale/deltaT.ts';
import { cos } from './angles.ts';
import { MEAN_SEASONS_BEFORE_1000, MEAN_SEASONS_FROM_1000, SEASON_TERMS } from './data/seasonTerms.ts';
import { polynomial } from './polynomial.ts';
import { julianCenturies, posixTimeOfJde } from './timeScales.ts';

/** The month in which an equinox or a solstice falls. */
export type SeasonMonth = 3 | 6 | 9 | 12;

/** The Julian Ephemeris Day of an equinox or a solstice. */
export function seasonJde(year: number, month: SeasonMonth): number {
  const [table, origin] = year < 1000 ? [MEAN_SEASONS_BEFORE_1000, 0] : [MEAN_SEASONS_FROM_1000, 2000];
  const mean = polynomial((year - origin) / 1000, table[month / 3 - 1] as readonly number[]);
  const t = julianCenturies(mean);
  const anomaly = 35_999.373 * t - 2.47;
  const relativeSpeed = 1 + 0.0334 * cos(anomaly) + 0.0007 * cos(2 * anomaly);
  const periodic = SEASON_TERMS.reduce((sum, [amplitude, phase, rate]) => sum + amplitude * cos(phase + rate * t), 0);
  return mean + (0.00001 * periodic) / relativeSpeed;
}

/** An equinox or a solstice in POSIX seconds, with a fraction. Throws before the year -2000. */
export function seasonPosixTime(year: number, month: SeasonMonth): number {
  return posixTimeOfJde(seasonJde(year, month), () => deltaT(year, (month - 0.5) / 12));
}
