import type { Moment } from '../../../Moment.ts';
import { AstroUtils } from '../AstroUtils.ts';
import type { GeoLocation } from '../GeoLocation.ts';
import { JulianDay } from '../JulianDay.ts';
import { StdSolarCalculator } from '../StdSolarCalculator.ts';
import { asin, atan2, cos, sin, tan, toDegrees } from './angles.ts';
import type { ApparentPosition } from './coordinates.ts';

/**
 * Azimuth and elevation in degrees (Meeus, chapter 13). Refraction and the body's horizontal parallax are applied only
 * from half a degree below the observer's horizon upward.
 */
export function horizontalPosition(
  { rightAscension, declination, nutation, obliquity }: ApparentPosition,
  moment: Moment,
  location: GeoLocation,
  parallax = 0,
): { azimuth: number; elevation: number } {
  const latitude = location.getLatitude();
  const altitude = location.getAltitude();
  const meanSiderealTime = toDegrees(AstroUtils.gmst(JulianDay.ofMeanSolarTime(moment).getMJD()));
  const hourAngle = meanSiderealTime + nutation * cos(obliquity) + location.getLongitude() - rightAscension;
  const azimuth = atan2(sin(hourAngle), cos(hourAngle) * sin(latitude) - tan(declination) * cos(latitude)) + 180;

  // With the body in the zenith or the nadir, rounding can push the sine just beyond ±1.
  const sine = sin(latitude) * sin(declination) + cos(latitude) * cos(declination) * cos(hourAngle);
  const elevation = asin(Math.max(-1, Math.min(1, sine)));
  if (elevation < -0.5 - StdSolarCalculator.RIDI4Z.getGeodeticAngle(latitude, altitude)) return { azimuth, elevation };
  const refraction = (AstroUtils.refractionFactorOfStdAtmosphere(altitude) * AstroUtils.getRefraction(elevation)) / 60;
  return { azimuth, elevation: elevation - parallax + refraction };
}
