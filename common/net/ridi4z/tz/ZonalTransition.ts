import { IllegalArgumentException } from '#core/errors.ts';
import { longHash } from '#core/hash.ts';

const MAX_OFFSET = 18 * 3600;
/** A sentinel for `dst`: daylight saving time is in effect, but its amount is unknown. */
const UNKNOWN = 2 ** 31 - 1;

/** A change of a zone's offset. Offsets are in seconds, positive east of Greenwich. */
export class ZonalTransition {
  constructor(
    /** The instant of the transition. */
    readonly posixTime: number,
    readonly previousOffset: number,
    readonly totalOffset: number,
    /** The part of `totalOffset` that is daylight saving time. */
    private readonly dst: number,
  ) {
    if (!Number.isSafeInteger(posixTime)) throw new IllegalArgumentException(`Instant out of range: ${posixTime}`);
    for (const offset of dst === UNKNOWN ? [previousOffset, totalOffset] : [previousOffset, totalOffset, dst]) {
      if (!Number.isInteger(offset) || Math.abs(offset) > MAX_OFFSET) {
        throw new IllegalArgumentException(`Offset out of range: ${offset}`);
      }
    }
  }

  get daylightSavingOffset(): number {
    return this.dst === UNKNOWN ? 0 : this.dst;
  }

  get standardOffset(): number {
    return this.totalOffset - this.daylightSavingOffset;
  }

  get isDaylightSaving(): boolean {
    return this.dst > 0;
  }

  /** The change of the offset, in seconds. */
  get size(): number {
    return this.totalOffset - this.previousOffset;
  }

  /** Whether the clocks go forward, so that some local times are skipped. */
  get isGap(): boolean {
    return this.size > 0;
  }

  /** Whether the clocks go back, so that some local times occur twice. */
  get isOverlap(): boolean {
    return this.size < 0;
  }

  compareTo(other: ZonalTransition): number {
    return Math.sign(
      this.posixTime - other.posixTime ||
        this.previousOffset - other.previousOffset ||
        this.totalOffset - other.totalOffset ||
        this.dst - other.dst,
    );
  }

  equals(other: unknown): boolean {
    return other instanceof ZonalTransition && this.compareTo(other) === 0;
  }

  hashCode(): number {
    return longHash(this.posixTime);
  }

  toString(): string {
    const { posixTime, previousOffset, totalOffset, dst } = this;
    return `[POSIX=${posixTime}, previous-offset=${previousOffset}, total-offset=${totalOffset}, dst-offset=${dst}]`;
  }
}
