/*
 * Holds a pair of angles, checked once at construction, and bases equality, hash and text on those
 * two numbers alone.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { doubleHash } from '#core/hash.ts';
import { EquatorialCoordinates } from './EquatorialCoordinates.ts';

/** A right ascension and a declination, both in degrees. */
export class SkyPosition extends EquatorialCoordinates {
  constructor(
    private readonly ra: number,
    private readonly dec: number,
  ) {
    super();
    // Rejects NaN, which would make a position unequal to itself, but sets no range: 390 passes
    // and reads as 26:00:00.
    if (!Number.isFinite(ra) || !Number.isFinite(dec)) throw new IllegalArgumentException(`Not finite: ${ra}/${dec}`);
  }

  getRightAscension(): number {
    return this.ra;
  }

  getDeclination(): number {
    return this.dec;
  }

  equals(other: unknown): boolean {
    return other instanceof SkyPosition && other.ra === this.ra && other.dec === this.dec;
  }

  hashCode(): number {
    // Weighting one angle makes their order count; `| 0` wraps the sum to a signed 32-bit integer.
    return (doubleHash(this.ra) + 37 * doubleHash(this.dec)) | 0;
  }

  override toString(): string {
    return `RA/Dec=[${this.ra},${this.dec}]`;
  }
}
