/*
 * Rejects observer positions by throwing before any calculation uses them; valid input simply
 * returns. The full location check ends with the altitude check, which can also be called alone.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { isWithin } from '../../../base/longs.ts';

export function checkLocation(latitude: number, longitude: number, altitude: number): void {
  // NaN compares false with everything, so without these two checks it would slip through the
  // range tests below.
  if (!Number.isFinite(latitude)) throw new IllegalArgumentException(`Latitude must be a finite value: ${latitude}`);
  if (!Number.isFinite(longitude)) throw new IllegalArgumentException(`Longitude must be a finite value: ${longitude}`);
  if (Math.abs(latitude) > 90) {
    throw new IllegalArgumentException(`Degrees out of range -90.0 <= latitude <= +90.0: ${latitude}`);
  }
  // The range is half-open: 180 is refused because -180 names the same meridian.
  if (longitude < -180 || longitude >= 180) {
    throw new IllegalArgumentException(`Degrees out of range -180.0 <= longitude < +180.0: ${longitude}`);
  }
  checkAltitude(altitude);
}

/** The refraction formula holds in the troposphere, which ends at 11 km in the standard atmosphere. */
export function checkAltitude(altitude: number): void {
  if (isWithin(altitude, 0, 10_999)) return;
  throw new IllegalArgumentException(`Meters out of range 0 <= altitude < +11,000: ${altitude}`);
}
