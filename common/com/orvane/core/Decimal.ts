/*
 * Does exact decimal arithmetic on a bigint and a power-of-ten scale, and rounds only where a
 * caller names a rounding mode. Addition and comparison first bring both operands to the larger
 * scale, while division and reduction of the scale go through `roundedQuotient`. Instances are
 * never changed: operations return a Decimal and leave their operands alone.
 */
import { ArithmeticException, NumberFormatException } from './errors.ts';

/**
 * FLOOR rounds toward negative infinity. HALF_UP rounds to the nearest value, with ties away from
 * zero.
 */
export type Rounding = 'FLOOR' | 'HALF_UP';

/** An exact decimal number: `digits` × 10^−`scale`. Trailing zeros are printed, but ignored in comparisons. */
export class Decimal {
  static readonly typeName = 'com.orvane.core.Decimal';
  static readonly ZERO = new Decimal(0n, 0);

  private constructor(
    readonly digits: bigint,
    readonly scale: number,
  ) {}

  static of(digits: bigint | number, scale = 0): Decimal {
    // BigInt throws a RangeError for a number with a fraction, so fractions must be given through
    // `scale` or `parse`.
    return new Decimal(BigInt(digits), scale);
  }

  /** Parses a string such as "-12.50" or "1e-7". A number is converted with `String` first. */
  static parse(text: string | number): Decimal {
    const [, sign, whole, fraction = '', exponent = '0'] =
      /^([+-]?)(\d+)(?:\.(\d+))?(?:e([+-]?\d{1,3}))?$/i.exec(String(text)) ?? [];
    if (whole === undefined) throw new NumberFormatException(`Not a decimal number: ${text}`);
    const digits = BigInt(whole + fraction);
    // "-12.50" gives −1250 with scale 2, and "1e-7" gives 1 with scale 7.
    const value = new Decimal(sign === '-' ? -digits : digits, fraction.length - Number(exponent));
    // "1.5e3" starts as 15 with scale −2 and becomes 1500 with scale 0. This only appends zeros,
    // so the rounding mode has no effect.
    return value.scale < 0 ? value.setScale(0, 'FLOOR') : value;
  }

  add(other: Decimal): Decimal {
    const scale = Math.max(this.scale, other.scale);
    return new Decimal(this.digitsAt(scale) + other.digitsAt(scale), scale);
  }

  subtract(other: Decimal): Decimal {
    return this.add(other.negate());
  }

  negate(): Decimal {
    return new Decimal(-this.digits, this.scale);
  }

  multiply(other: Decimal): Decimal {
    return new Decimal(this.digits * other.digits, this.scale + other.scale);
  }

  /** Rounds the quotient to `significant` digits and strips trailing zeros. */
  divide(divisor: Decimal, significant: number, rounding: Rounding): Decimal {
    if (divisor.digits === 0n) throw new ArithmeticException('division by zero');
    if (this.digits === 0n) return Decimal.ZERO;
    // The quotient of the unscaled values has this many integer digits, or one fewer.
    const whole = digitCount(this.digits) - digitCount(divisor.digits) + 1;
    // Aims for a quotient of `significant` digits or one more. For 1 ÷ 3 to three digits, `whole`
    // is 1 and `shift` 3, so 1000 ÷ 3 gives 333 with scale 3.
    const shift = significant - whole + 1;
    const dividend = shift > 0 ? this.digits * powerOfTen(shift) : this.digits;
    const scaledDivisor = shift < 0 ? divisor.digits * powerOfTen(-shift) : divisor.digits;
    const excess = digitCount(dividend / scaledDivisor) - significant;
    // A surplus digit is removed by enlarging the divisor, so rounding happens once, on the exact
    // remainder. For 5 ÷ 2 to three digits, 5000 ÷ 2 has four digits, so 5000 ÷ 20 gives 250 with
    // scale 2, stripped to 2.5.
    const digits =
      excess > 0
        ? roundedQuotient(dividend, scaledDivisor * powerOfTen(excess), rounding)
        : roundedQuotient(dividend, scaledDivisor, rounding);
    return new Decimal(digits, this.scale - divisor.scale + shift - Math.max(excess, 0)).stripTrailingZeros();
  }

  setScale(scale: number, rounding: Rounding): Decimal {
    if (scale >= this.scale) return new Decimal(this.digitsAt(scale), scale);
    // To scale 1, −1.21 becomes −1.3 with FLOOR and −1.2 with HALF_UP.
    return new Decimal(roundedQuotient(this.digits, powerOfTen(this.scale - scale), rounding), scale);
  }

  stripTrailingZeros(): Decimal {
    // Without this case the loop below would never end, since 0 stays divisible by 10.
    if (this.digits === 0n) return Decimal.ZERO;
    let { digits, scale } = this;
    for (; digits % 10n === 0n; digits /= 10n) scale--;
    return new Decimal(digits, scale);
  }

  compareTo(other: Decimal): number {
    const difference = this.subtract(other).digits;
    return difference < 0n ? -1 : difference > 0n ? 1 : 0;
  }

  /** Compares by numeric value, so 1.5 equals 1.50. */
  equals(other: unknown): boolean {
    return other instanceof Decimal && this.compareTo(other) === 0;
  }

  signum(): number {
    return this.digits < 0n ? -1 : this.digits > 0n ? 1 : 0;
  }

  toNumber(): number {
    // Parsing "15e-1" rounds once to the nearest double, even when the digits exceed what a number
    // holds exactly.
    return Number(`${this.digits}e${-this.scale}`);
  }

  /** Formats the number without an exponent. */
  toPlainString(): string {
    if (this.scale <= 0) return String(this.digitsAt(0));
    const sign = this.digits < 0n ? '-' : '';
    // Padding to one digit more than the scale keeps a zero before the point: 5 with scale 3
    // becomes "0005" and prints as 0.005. The sign is left out so that zeros don't land before it.
    const text = String(this.digits < 0n ? -this.digits : this.digits).padStart(this.scale + 1, '0');
    return `${sign}${text.slice(0, -this.scale)}.${text.slice(-this.scale)}`;
  }

  toString(): string {
    return this.toPlainString();
  }

  private digitsAt(scale: number): bigint {
    // `scale` must not be below the current one, as a bigint power with a negative exponent throws
    // a RangeError.
    return this.digits * powerOfTen(scale - this.scale);
  }
}

function powerOfTen(exponent: number): bigint {
  return 10n ** BigInt(exponent);
}

function digitCount(digits: bigint): number {
  return String(digits < 0n ? -digits : digits).length;
}

function roundedQuotient(dividend: bigint, divisor: bigint, rounding: Rounding): bigint {
  const negative = dividend < 0n !== divisor < 0n;
  const a = dividend < 0n ? -dividend : dividend;
  const b = divisor < 0n ? -divisor : divisor;
  const remainder = a % b;
  // Works on magnitudes, so FLOOR has to add one for an inexact negative quotient: −7 ÷ 2 gives 3
  // remainder 1, hence −4. HALF_UP compares twice the remainder with the divisor, which avoids a
  // fraction.
  const roundUp = rounding === 'FLOOR' ? negative && remainder > 0n : 2n * remainder >= b;
  const magnitude = a / b + (roundUp ? 1n : 0n);
  return negative ? -magnitude : magnitude;
}
