import { IllegalArgumentException } from '#core/errors.ts';
import { doubleHash } from '#core/hash.ts';
import type { Moment } from '../../Moment.ts';
import { EquatorialCoordinates } from './EquatorialCoordinates.ts';
import type { GeoLocation } from './GeoLocation.ts';
import { tan } from './internal/angles.ts';
import { horizontalPosition } from './internal/horizontalPosition.ts';
import { apparentSunPosition } from './internal/solarLongitude.ts';
import { JulianDay } from './JulianDay.ts';

/** Where an observer sees the sun at an instant. All angles are in degrees. */
export class SunPosition extends EquatorialCoordinates {
  constructor(
    private readonly rightAscension: number,
    private readonly declination: number,
    /** From north through east. */
    readonly azimuth: number,
    /** Includes refraction, unless the sun is well below the horizon. */
    readonly elevation: number,
  ) {
    super();
  }

  static at(moment: Moment, location: GeoLocation): SunPosition {
    const sun = apparentSunPosition(JulianDay.ofEphemerisTime(moment).getCenturyJ2000());
    const { azimuth, elevation } = horizontalPosition(sun, moment, location);
    return new SunPosition(sun.rightAscension, sun.declination, azimuth, elevation);
  }

  getRightAscension(): number {
    return this.rightAscension;
  }

  getDeclination(): number {
    return this.declination;
  }

  /** The shadow of an upright object on level ground, in the unit of its height. Infinite when the sun is down. */
  getShadowLength(objectHeight: number): number {
    if (!Number.isFinite(objectHeight)) {
      throw new IllegalArgumentException(`Object height must be finite and positive: ${objectHeight}`);
    }
    if (objectHeight <= 0) {
      throw new IllegalArgumentException(`Object height must be greater than zero: ${objectHeight}`);
    }
    if (this.elevation <= 0) return Number.POSITIVE_INFINITY;
    return this.elevation >= 90 ? 0 : objectHeight / tan(this.elevation);
  }

  equals(other: unknown): boolean {
    return (
      other instanceof SunPosition &&
      other.rightAscension === this.rightAscension &&
      other.declination === this.declination &&
      other.azimuth === this.azimuth &&
      other.elevation === this.elevation
    );
  }

  hashCode(): number {
    return (doubleHash(this.rightAscension) + 31 * doubleHash(this.declination)) | 0;
  }

  override toString(): string {
    const { rightAscension, declination, azimuth, elevation } = this;
    return `sun-position[ra=${rightAscension},decl=${declination},azimuth=${azimuth},elevation=${elevation}]`;
  }
}
