/*
 * Wraps a signed number of days with its arithmetic. Instances are immutable, so each operation
 * goes through `of` or returns the same instance.
 */
import { longHash } from '#core/hash.ts';
import { add, compare, type Int64, negate, subtract } from '#core/Int64.ts';
import { wholeNumber } from '../base/longs.ts';
import type { CalendarDate } from './CalendarDate.ts';

/** A number of days, the only unit that all calendars share. */
export class CalendarDays {
  static readonly ZERO = new CalendarDays(0);
  static readonly ONE = new CalendarDays(1);

  private constructor(readonly amount: Int64) {}

  static of(amount: Int64): CalendarDays {
    const days = wholeNumber(amount);
    // Zero and one share their instances, but other amounts get a new object each time, so compare
    // with `equals` and not by identity.
    return days === 0 ? CalendarDays.ZERO : days === 1 ? CalendarDays.ONE : new CalendarDays(days);
  }

  static between(start: CalendarDate, end: CalendarDate): CalendarDays {
    // The result is negative if the end comes first: from day 10 to day 7 gives -3.
    return CalendarDays.of(end.getDaysSinceEpochUTC() - start.getDaysSinceEpochUTC());
  }

  isZero(): boolean {
    return this.amount === 0;
  }

  isNegative(): boolean {
    return this.amount < 0;
  }

  abs(): CalendarDays {
    return this.isNegative() ? CalendarDays.of(negate(this.amount)) : this;
  }

  plus(other: CalendarDays): CalendarDays {
    return CalendarDays.of(add(this.amount, other.amount));
  }

  minus(other: CalendarDays): CalendarDays {
    return CalendarDays.of(subtract(this.amount, other.amount));
  }

  compareTo(other: CalendarDays): number {
    return compare(this.amount, other.amount);
  }

  equals(other: unknown): boolean {
    return other instanceof CalendarDays && other.amount === this.amount;
  }

  hashCode(): number {
    return longHash(this.amount);
  }

  /** Returns a string such as "P3D" or "-P3D". */
  toString(): string {
    // The minus sign moves in front of the P: -3 becomes "-3", then "3", then "-P3D".
    return this.isNegative() ? `-P${String(this.amount).slice(1)}D` : `P${this.amount}D`;
  }
}
