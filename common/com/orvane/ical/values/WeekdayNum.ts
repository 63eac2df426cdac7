import { GeneralException } from '#core/errors.ts';
import type { Weekday } from './Weekday.ts';

/** A weekday with an ordinal in the month or year: 2 is the second, -1 the last, and 0 means every one. */
export class WeekdayNum {
  constructor(
    readonly num: number,
    readonly wday: Weekday,
  ) {
    if (!(Math.abs(num) <= 53 && wday)) throw new GeneralException('IllegalArgumentException');
  }

  toIcal(): string {
    return this.num === 0 ? this.wday.name : `${this.num}${this.wday.name}`;
  }

  toString(): string {
    return this.toIcal();
  }

  equals(other: unknown): boolean {
    return other instanceof WeekdayNum && this.num === other.num && this.wday === other.wday;
  }

  hashCode(): number {
    return this.num ^ (53 * this.wday.ordinal);
  }
}
