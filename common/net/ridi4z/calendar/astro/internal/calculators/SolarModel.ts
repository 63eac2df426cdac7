import { acos, cos, sin } from '../angles.ts';

/** The moment at which the rising or setting sun passes a zenith distance, for one place and day. */
export interface SunEvent {
  readonly rising: boolean;
  /** The date in local mean time, as days since 1972-01-01. */
  readonly utcDay: number;
  readonly latitude: number;
  readonly longitude: number;
  /** In degrees; 90 is the geometric horizon. */
  readonly zenith: number;
}

/** The formulas of one standard calculator, on plain numbers. Angles are in degrees. */
export interface SolarModel {
  /** Whole POSIX seconds, or null when the sun does not reach the zenith distance on that day. */
  findEvent(event: SunEvent): number | null;
  /** In seconds. */
  equationOfTime(jde: number): number;
  declination(jde: number): number;
  rightAscension(jde: number): number;
  /** Features other than declination and right ascension; NaN for an unknown name. */
  otherFeature?(jde: number, name: string): number;
  /** The dip of the horizon. Without it, the altitude is ignored. */
  geodeticAngle?(latitude: number, altitude: number): number;
  /** The factor by which refraction shrinks at an altitude. Without it, refraction is that of sea level. */
  refractionFactor?(altitude: number): number;
}

/** The iteration limit. Where the sun grazes the horizon, the search can oscillate; it then reports no event. */
export const MAX_PASSES = 50;

/** The hour angle of an event in degrees, negative in the morning. NaN when the event does not occur. */
export function hourAngle({ rising, latitude, zenith }: SunEvent, declination: number): number {
  const angle = acos((cos(zenith) - sin(declination) * sin(latitude)) / (cos(declination) * cos(latitude)));
  return rising ? -angle : angle;
}
