import { isEqual } from '#core/comparing.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { longHash, textHash } from '#core/hash.ts';
import type { Int64 } from '#core/Int64.ts';
import { wholeNumber } from '../base/longs.ts';
import type { ChronoUnit } from './ChronoUnit.ts';
import type { TimePoint } from './TimePoint.ts';

/** A list of amounts of units with one sign for the whole, such as "3 months and 2 days, backwards". */
export interface TimeSpan {
  /** The amounts, none below zero: the sign belongs to the span. */
  getTotalLength(): readonly Item[];
  contains(unit: ChronoUnit): boolean;
  /** Zero for a unit that the span doesn't hold. */
  getPartialAmount(unit: ChronoUnit): Int64;
  isNegative(): boolean;
  isPositive(): boolean;
  isEmpty(): boolean;
  addTo<T extends TimePoint<T>>(timepoint: T): T;
  subtractFrom<T extends TimePoint<T>>(timepoint: T): T;
}

/** One amount of one unit. */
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
