import { doubleHash } from '#core/hash.ts';
import type { Moment } from '../../Moment.ts';
import { EquatorialCoordinates } from './EquatorialCoordinates.ts';
import type { GeoLocation } from './GeoLocation.ts';
import { asin } from './internal/angles.ts';
import { horizontalPosition } from './internal/horizontalPosition.ts';
import { apparentMoonPosition } from './internal/moon.ts';
import { julianCenturies } from './internal/timeScales.ts';
import { JulianDay } from './JulianDay.ts';

const EARTH_RADIUS_KM = 6378.14;

/**
 * Where an observer sees the moon at an instant. All angles are in degrees. Right ascension, declination and distance
 * are measured from the earth's centre and are the same for every observer.
 */
export class MoonPosition extends EquatorialCoordinates {
  constructor(
    private readonly rightAscension: number,
    private readonly declination: number,
    /** From north through east. */
    readonly azimuth: number,
    /**
     * Includes refraction and parallax, unless the moon is well below the horizon. The horizontal parallax is applied
     * at every elevation, so the value is up to a degree too low when the moon is high.
     */
    readonly elevation: number,
    /** In kilometres. */
    readonly distance: number,
  ) {
    super();
  }

  static at(moment: Moment, location: GeoLocation): MoonPosition {
    const moon = apparentMoonPosition(JulianDay.ofEphemerisTime(moment).getCenturyJ2000());
    const { azimuth, elevation } = horizontalPosition(moon, moment, location, asin(EARTH_RADIUS_KM / moon.distance));
    return new MoonPosition(moon.rightAscension, moon.declination, azimuth, elevation, moon.distance);
  }

  /** The geocentric position at a time in Julian centuries of Terrestrial Time since J2000.0. */
  static calculateMeeus(
    jct: number,
  ): [nutation: number, obliquity: number, rightAscension: number, declination: number, distance: number] {
    const { nutation, obliquity, rightAscension, declination, distance } = apparentMoonPosition(jct);
    return [nutation, obliquity, rightAscension, declination, distance];
  }

  /** The apparent ecliptic longitude from 0 to below 360, at a Julian Ephemeris Day. */
  static lunarLongitude(jde: number): number {
    return apparentMoonPosition(julianCenturies(jde)).longitude;
  }

  getRightAscension(): number {
    return this.rightAscension;
  }

  getDeclination(): number {
    return this.declination;
  }

  equals(other: unknown): boolean {
    return (
      other instanceof MoonPosition &&
      other.rightAscension === this.rightAscension &&
      other.declination === this.declination &&
      other.azimuth === this.azimuth &&
      other.elevation === this.elevation &&
      other.distance === this.distance
    );
  }

  hashCode(): number {
    return (doubleHash(this.rightAscension) + 31 * doubleHash(this.declination) + 37 * doubleHash(this.distance)) | 0;
  }

  override toString(): string {
    const { rightAscension, declination, azimuth, elevation, distance } = this;
    return `moon-position[ra=${rightAscension},decl=${declination},azimuth=${azimuth},elevation=${elevation},distance=${distance}]`;
  }
}
