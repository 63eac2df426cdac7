import { isEqual } from '#core/comparing.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { longHash, textHash } from '#core/hash.ts';
import type { Int64 } from '#core/Int64.ts';
import { wholeNumber } from '../base/longs.ts';
import type { ChronoUnit } from './ChronoUnit.ts';
import type { TimePoint } from './TimePoint.ts';

/** A duration made of amounts of units, with one sign for all of them, such as minus (3 months and 2 days). */
export interface TimeSpan {
  /** Returns the items. Their amounts are never negative, because the sign belongs to the span. */
  getTotalLength(): readonly Item[];
  contains(unit: ChronoUnit): boolean;
  /** Returns 0 for a unit that the span doesn't contain. */
  getPartialAmount(unit: ChronoUnit): Int64;
  isNegative(): boolean;
  isPositive(): boolean;
  isEmpty(): boolean;
  addTo<T extends TimePoint<T>>(timepoint: T): T;
  subtractFrom<T extends TimePoint<T>>(timepoint: T): T;
}

/** An amount with its unit. */
class Item {
  private constructor(
    readonly amount: Int64,
    readonly unit: ChronoUnit,
  ) {}

  static of(amount: Int64, unit: ChronoUnit): Item {
    if (amount < 0) throw new IllegalArgumentException(`Temporal amount must be positive or zero: ${amount}`);
    return new Item(wholeNumber(amount), unit);
  }

  equals(other: unknown): boolean {
    return other instanceof Item && other.amount === this.amount && isEqual(other.unit, this.unit);
  }

  hashCode(): number {
    return (29 * textHash(String(this.unit)) + longHash(this.amount)) | 0;
  }

  toString(): string {
    return `P${this.amount}{${this.unit}}`;
  }
}

export const TimeSpan = { Item };
export type { Item };
