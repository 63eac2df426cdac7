import { normalizeAngle } from './angles.ts';
import { polynomial } from './polynomial.ts';

/** The angles that the moon's series are built on, in degrees (Meeus, equations 47.1 to 47.5). */
export interface LunarArguments {
  /** L′ */
  readonly meanLongitude: number;
  /** D */
  readonly elongation: number;
  /** M */
  readonly sunAnomaly: number;
  /** M′ */
  readonly moonAnomaly: number;
  /** F */
  readonly argumentOfLatitude: number;
}

export function lunarArguments(t: number): LunarArguments {
  const angle = (...coefficients: number[]) => normalizeAngle(polynomial(t, coefficients));
  return {
    meanLongitude: angle(218.3164477, 481_267.88123421, -0.0015786, 1 / 538_841, -1 / 65_194_000),
    elongation: angle(297.8501921, 445_267.1114034, -0.0018819, 1 / 545_868, -1 / 113_065_000),
    sunAnomaly: angle(357.5291092, 35_999.0502909, -0.0001536, 1 / 24_490_000),
    moonAnomaly: angle(134.9633964, 477_198.8675055, 0.0087414, 1 / 69_699, -1 / 14_712_000),
    argumentOfLatitude: angle(93.272095, 483_202.0175233, -0.0036539, -1 / 3_526_000, 1 / 863_310_000),
  };
}

/** Meeus's E: terms that contain the sun's anomaly shrink with the eccentricity of the earth's orbit. */
export function eccentricityFactor(t: number): number {
  return 1 - (0.002516 + 0.0000074 * t) * t;
}
