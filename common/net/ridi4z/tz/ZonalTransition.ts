import { IllegalArgumentException } from '#core/errors.ts';
import { longHash } from '#core/hash.ts';

const MAX_OFFSET = 18 * 3600;
/** In place of a daylight-saving offset: the clocks show summer time, and nobody has said by how much. */
const UNKNOWN = 2 ** 31 - 1;

/** One change of the clocks of a zone. Offsets are in seconds, above zero east of Greenwich. */
export class ZonalTransition {
  constructor(
    /** The instant of the change. */
    readonly posixTime: number,
    readonly previousOffset: number,
    readonly totalOffset: number,
    /** How much of the offset after the change is summer time. */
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

  /** By how much the clocks jump. */
  get size(): number {
    return this.totalOffset - this.previousOffset;
  }

  /** The clocks jump forward and skip some local times. */
  get isGap(): boolean {
    return this.size > 0;
  }

  /** The clocks jump back and show some local times twice. */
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
