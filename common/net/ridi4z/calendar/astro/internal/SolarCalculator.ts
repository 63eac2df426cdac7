import type { CalendarDate } from '../../../engine/CalendarDate.ts';
import type { Moment } from '../../../Moment.ts';

/** In arc minutes. */
export const SUN_RADIUS = 16;
export const STD_REFRACTION = 34;

export const DECLINATION = 'declination';
export const RIGHT_ASCENSION = 'right-ascension';

/** The zenith distance of the sun's centre when its upper edge touches a horizon that lies `dip` degrees below level. */
export function horizonZenith(dip: number, refractionFactor = 1): number {
  return 90 + dip + (SUN_RADIUS + refractionFactor * STD_REFRACTION) / 60;
}

/**
 * An algorithm for sunrise and sunset, exposed as `SolarTime.Calculator`. Angles are in degrees, altitudes in metres,
 * and `jde` is a Julian day in Terrestrial Time.
 */
export abstract class SolarCalculator {
  static readonly NOAA = 'NOAA';
  static readonly SIMPLE = 'SIMPLE';

  /**
   * When the centre of the rising sun reaches a zenith distance (90 is the geometric horizon), or null if it does not
   * on that date. The date is that of local mean time at the longitude.
   */
  abstract sunrise(date: CalendarDate, latitude: number, longitude: number, zenith: number): Moment | null;

  /** The same for the setting sun. */
  abstract sunset(date: CalendarDate, latitude: number, longitude: number, zenith: number): Moment | null;

  /** The seconds by which apparent solar time is ahead of mean solar time. */
  abstract equationOfTime(jde: number): number;

  /** The name under which the calculator is registered. */
  abstract enumName(): string;

  /** A named quantity such as "declination", or NaN if the calculator does not know the name. */
  getFeature(_jde: number, _nameOfFeature: string): number {
    return Number.NaN;
  }

  /** How far the horizon dips for an observer above sea level. */
  getGeodeticAngle(_latitude: number, _altitude: number): number {
    return 0;
  }

  /** The zenith distance of the sun's centre at sunrise and sunset. */
  getZenithAngle(latitude: number, altitude: number): number {
    return horizonZenith(this.getGeodeticAngle(latitude, altitude));
  }
}
