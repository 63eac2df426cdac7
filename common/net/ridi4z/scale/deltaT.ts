import { IllegalArgumentException } from '#core/errors.ts';
import { isLeapYear, yearIn } from '#core/gregorian.ts';
import { dateOfUtcDay, utcDayOf } from '../base/utcDays.ts';

/**
 * Piecewise polynomials for ΔT, the seconds by which Terrestrial Time is ahead of Universal Time. Up to 2004 and from
 * 2051 they are those of Espenak and Meeus. Each row has the first year that it applies to, the origin and scale of the
 * variable t = (year - origin) / years, and the coefficients, starting with the constant term.
 */
const ROWS: readonly (readonly [from: number, origin: number, years: number, ...coefficients: number[]])[] = [
  [2051, 1820, 100, -20, 0, 32],
  [2018, 2000, 1, 64.16, 0.0533, 0.012125],
  [2005, 2000, 1, 63.5934, 0.171417, 0.014201, -0.00112745, 0.000042060317],
  [1986, 2000, 1, 63.86, 0.3345, -0.060374, 0.0017275, 0.000651814, 0.00002373599],
  [1961, 1975, 1, 45.45, 1.067, -1 / 260, -1 / 718],
  [1941, 1950, 1, 29.07, 0.407, -1 / 233, 1 / 2547],
  [1920, 1920, 1, 21.2, 0.84493, -0.0761, 0.0020936],
  [1900, 1900, 1, -2.79, 1.494119, -0.0598939, 0.0061966, -0.000197],
  [1860, 1860, 1, 7.62, 0.5737, -0.251754, 0.01680668, -0.0004473624, 1 / 233174],
  [1800, 1800, 1, 13.72, -0.332447, 0.0068612, 0.0041116, -0.00037436, 1.21272e-5, -1.699e-7, 8.75e-10],
  [1700, 1700, 1, 8.83, 0.1603, -0.0059285, 0.00013336, -1 / 1174000],
  [1600, 1600, 1, 120, -0.9808, -0.01532, 1 / 7129],
  [500, 1000, 100, 1574.2, -556.01, 71.23472, 0.319781, -0.8503463, -0.005050998, 0.0083572073],
  [-500, 0, 100, 10583.6, -1014.41, 33.78311, -5.952053, -0.1798452, 0.022174192, 0.0090316521],
  [-2000, 1820, 100, -20, 0, 32],
];

/** Returns ΔT in seconds. `fractionOfYear` is 0 at the start of 1 January. */
export function deltaT(year: number, fractionOfYear: number): number {
  const row = year <= 3000 ? ROWS.find(([from]) => year >= from) : undefined;
  if (!row) throw new IllegalArgumentException(`Year out of range: ${year}`);
  const [, origin, years, ...coefficients] = row;
  const t = (year + fractionOfYear - origin) / years;
  return coefficients.reduceRight((sum, coefficient) => sum * t + coefficient, 0);
}

/** Returns ΔT at the start of a day, given as days since 1972-01-01. */
export function deltaTOnDay(utcDay: number): number {
  const year = yearIn(dateOfUtcDay(utcDay));
  // The first supported Julian day, noon of -2000-01-01 in Terrestrial Time, is still the day before in Universal Time.
  if (year === -2001 && utcDay === utcDayOf(-2001, 12, 31)) return deltaT(-2000, 0);
  return deltaT(year, (utcDay - utcDayOf(year, 1, 1)) / (isLeapYear(year) ? 366 : 365));
}
