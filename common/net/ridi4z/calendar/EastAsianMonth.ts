import { IllegalArgumentException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import type { AttributeKey } from '../engine/AttributeKey.ts';
import { BOOLEAN, CHARACTER } from '../engine/ValueType.ts';
import { Attributes } from '../format/Attributes.ts';
import type { NumberSystem } from '../format/NumberSystem.ts';

const keys = once(() => ({
  indicator: Attributes.createKey('LEAP_MONTH_INDICATOR', CHARACTER),
  isTrailing: Attributes.createKey('LEAP_MONTH_IS_TRAILING', BOOLEAN),
}));

/**
 * A month of a lunisolar year. A leap month has the number of the ordinary month that it follows.
 * There is one instance of each month, so `===` compares them.
 */
export class EastAsianMonth {
  static readonly typeName = 'net.ridi4z.calendar.EastAsianMonth';

  /** The twelve ordinary months, then the twelve leap months. */
  private static readonly instances = once(() =>
    Array.from({ length: 24 }, (_, slot) => new EastAsianMonth((slot % 12) + 1, slot >= 12)),
  );

  private constructor(
    /** 1 to 12. */
    readonly number: number,
    readonly isLeap: boolean,
  ) {}

  /** The format attribute for the character that marks a leap month. */
  static get LEAP_MONTH_INDICATOR(): AttributeKey<string> {
    return keys().indicator;
  }

  /** The format attribute that puts that character after the month instead of before it. */
  static get LEAP_MONTH_IS_TRAILING(): AttributeKey<boolean> {
    return keys().isTrailing;
  }

  /** The ordinary month with this number. */
  static valueOf(month: number): EastAsianMonth {
    const found = month <= 12 ? EastAsianMonth.instances()[month - 1] : undefined;
    if (!found) throw new IllegalArgumentException(`Out of range: ${month}`);
    return found;
  }

  /** Formats a month number. For a decimal system, the digits start at `zeroDigit` instead of the system's own zero. */
  static toNumeral(numsys: NumberSystem, zeroDigit: string, number: number): string {
    if (!numsys.isDecimal()) return numsys.toNumeral(number);
    return String(number).replace(/\d/g, (digit) => String.fromCharCode(zeroDigit.charCodeAt(0) + Number(digit)));
  }

  /** The leap month with the same number. */
  withLeap(): EastAsianMonth {
    return EastAsianMonth.instances()[this.number + 11] as EastAsianMonth;
  }

  /** In the order of the year: 4, leap 4, 5. */
  compareTo(other: EastAsianMonth): number {
    return Math.sign(this.number - other.number || Number(this.isLeap) - Number(other.isLeap));
  }

  equals(other: unknown): boolean {
    return this === other;
  }

  hashCode(): number {
    return this.number - 1 + (this.isLeap ? 12 : 0);
  }

  /** "4", or "*4" for the leap month. */
  toString(): string {
    return `${this.isLeap ? '*' : ''}${this.number}`;
  }
}
