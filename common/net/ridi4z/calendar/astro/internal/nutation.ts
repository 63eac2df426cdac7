/** Nutation and the obliquity of the ecliptic after Meeus, Astronomical Algorithms, chapter 22. All in degrees. */
import { cos, sin } from './angles.ts';
import { NUTATION_TERMS, type NutationTerm } from './data/nutationTerms.ts';
import { polynomial } from './polynomial.ts';

/** Δψ */
export function nutationInLongitude(t: number): number {
  return sumTerms(t, (term, angle) => sin(angle) * (term[5] + term[6] * t));
}

/** Δε */
export function nutationInObliquity(t: number): number {
  return sumTerms(t, (term, angle) => cos(angle) * (term[7] + term[8] * t));
}

export function meanObliquity(t: number): number {
  return 23 + 26 / 60 + polynomial(t, [21.448, -46.815, -0.00059, 0.001813]) / 3600;
}

export function trueObliquity(t: number): number {
  return meanObliquity(t) + nutationInObliquity(t);
}

function sumTerms(t: number, valueOfTerm: (term: NutationTerm, angle: number) => number): number {
  const d = polynomial(t, [297.85036, 445_267.11148, -0.0019142, 1 / 189_474]);
  const m = polynomial(t, [357.52772, 35_999.05034, -0.0001603, -1 / 300_000]);
  const mPrime = polynomial(t, [134.96298, 477_198.867398, 0.0086972, 1 / 56_250]);
  const f = polynomial(t, [93.27191, 483_202.017538, -0.0036825, 1 / 327_270]);
  const omega = polynomial(t, [125.04452, -1934.136261, 0.0020708, 1 / 450_000]);
  // Indexing is much faster than destructuring here, and the lunisolar calendars spend most of their time in this sum.
  const total = NUTATION_TERMS.reduceRight(
    (sum, term) =>
      sum + valueOfTerm(term, term[0] * d + term[1] * m + term[2] * mPrime + term[3] * f + term[4] * omega),
    0,
  );
  return (total * 0.0001) / 3600;
}
