/** From ecliptic to equatorial coordinates (Meeus, equations 13.3 and 13.4). All in degrees. */
import { asin, atan2, cos, normalizeAngle, sin, tan } from './angles.ts';

/** The position of a body as seen from the earth's centre, with the nutation and obliquity that went into it. */
export interface ApparentPosition {
  readonly longitude: number;
  readonly rightAscension: number;
  readonly declination: number;
  readonly nutation: number;
  readonly obliquity: number;
}

export function rightAscensionOf(longitude: number, obliquity: number, latitude = 0): number {
  return normalizeAngle(atan2(sin(longitude) * cos(obliquity) - tan(latitude) * sin(obliquity), cos(longitude)));
}

export function declinationOf(longitude: number, obliquity: number, latitude = 0): number {
  return asin(sin(latitude) * cos(obliquity) + cos(latitude) * sin(obliquity) * sin(longitude));
}
