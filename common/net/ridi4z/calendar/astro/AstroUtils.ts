import { normalizeAngle, tan } from './internal/angles.ts';
import { SECONDS_PER_DAY } from './internal/timeScales.ts';

const MJD_OF_J2000 = 51_544.5;

/** Formulas that the positions of the sun and the moon share. */
export class AstroUtils {
  private constructor() {}

  /** Greenwich mean sidereal time (IAU 1982) in radians from 0 to below 2π, for a modified Julian date on `UT`. */
  static gmst(mjd: number): number {
    const midnight = Math.floor(mjd);
    const secondOfDay = SECONDS_PER_DAY * (mjd - midnight);
    const t0 = (midnight - MJD_OF_J2000) / 36_525;
    const t = (mjd - MJD_OF_J2000) / 36_525;
    const seconds =
      24_110.54841 + 8_640_184.812866 * t0 + 1.0027379093 * secondOfDay + (0.093104 - 0.0000062 * t) * t * t;
    const turns = seconds / SECONDS_PER_DAY;
    return (turns - Math.floor(turns)) * 2 * Math.PI;
  }

  /** The refraction in arc minutes at a geometric elevation in degrees: Saemundsson's formula, 0 at the zenith. */
  static getRefraction(elevation: number): number {
    return 1.02 / tan(elevation + 10.3 / (elevation + 5.11)) + 0.0019279;
  }

  /** The factor, at most 1, by which the thinner air at an altitude in metres reduces refraction. */
  static refractionFactorOfStdAtmosphere(altitude: number): number {
    return (1 - (0.0065 * altitude) / 288.15) ** 4.255;
  }

  /** The same angle in degrees from 0 up to but excluding 360. NaN for an angle that is not finite. */
  static toRange_0_360(value: number): number {
    return normalizeAngle(value);
  }
}
