import { checkLocation } from './internal/locationChecks.ts';

/** The position of an observer on the earth. */
export abstract class GeoLocation {
  static of(latitude: number, longitude: number, altitude = 0): GeoLocation {
    checkLocation(latitude, longitude, altitude);
    return new FixedLocation(latitude, longitude, altitude);
  }

  /** In degrees from -90 to 90, positive in the north. */
  abstract getLatitude(): number;

  /** In degrees from -180 to below 180, positive in the east. */
  abstract getLongitude(): number;

  /** In whole metres above sea level, below 11,000. */
  abstract getAltitude(): number;

  /** The same as the static factory: the result does not depend on this location. */
  of(latitude: number, longitude: number, altitude = 0): GeoLocation {
    return GeoLocation.of(latitude, longitude, altitude);
  }
}

class FixedLocation extends GeoLocation {
  constructor(
    private readonly latitude: number,
    private readonly longitude: number,
    private readonly altitude: number,
  ) {
    super();
  }

  getLatitude(): number {
    return this.latitude;
  }

  getLongitude(): number {
    return this.longitude;
  }

  getAltitude(): number {
    return this.altitude;
  }
}
