/*
 * Offers rounding, comparison and division helpers, and exact arithmetic that computes a result
 * first and checks its range afterward. The type of the first operand selects the path: numbers go
 * through `checkInt32` and bigints through `checkInt64`. Floored division instead hands both
 * operands to the Int64 helpers and converts the result back to the type that the caller expects.
 */
import { ArithmeticException } from '#core/errors.ts';
import * as int64 from '#core/Int64.ts';
import { NumberUtils } from './NumberUtils.ts';

/**
 * The class below takes the name `Math` in this module, so the built-in object has to be reached
 * through `globalThis`.
 */
const nativeMath = globalThis.Math;
const MIN_INT32 = -(2 ** 31);

/**
 * Math helpers, including arithmetic that throws on overflow. For overflow checks, a `number` is treated as a 32-bit
 * integer and a `bigint` as a 64-bit integer.
 */
export class Math {
  static readonly E = nativeMath.E;
  static readonly PI = nativeMath.PI;

  private constructor() {}

  static max(a: number, b: number): number;
  static max(a: bigint, b: bigint): bigint;
  static max(a: number | bigint, b: number | bigint): number | bigint {
    // Comparisons with NaN are false, so a NaN in `a` would otherwise be lost and `b` returned. A
    // NaN in `b` needs no check, because the comparison below then picks `b`.
    if (Number.isNaN(a)) return a;
    return a >= b && !(a === 0 && b === 0) ? a : b;
  }

  static min(a: number, b: number): number;
  static min(a: bigint, b: bigint): bigint;
  static min(a: number | bigint, b: number | bigint): number | bigint {
    return a <= b ? a : b;
  }

  /** The minimum 32-bit and 64-bit values have no positive counterpart and are returned unchanged. */
  static abs(a: number): number;
  static abs(a: bigint): bigint;
  static abs(a: number | bigint): number | bigint {
    return a < 0 && a !== MIN_INT32 && a !== int64.MIN_INT64 ? -a : a;
  }

  /** If `min` is greater than `max`, the `min` check takes precedence. */
  static clamp(i: number, min: number, max: number): number {
    return i <= min ? min : i >= max ? max : i;
  }

  static floor(a: number): number {
    return nativeMath.floor(a);
  }

  /** Rounds to the nearest integer. Ties round to the even one. */
  static round(a: number): int64.Int64 {
    const below = nativeMath.floor(a);
    // A tie goes up only from an odd floor: 2.5 stays at 2, 3.5 becomes 4, and -2.5 has the floor
    // -3 and becomes -2.
    const roundUp = a - below === 0.5 ? below % 2 !== 0 : a - below > 0.5;
    return NumberUtils.toLong(roundUp ? below + 1 : below);
  }

  static addExact(x: number, y: number): number;
  static addExact(x: bigint, y: bigint): bigint;
  static addExact(x: number | bigint, y: number | bigint): number | bigint {
    return typeof x === 'number' ? checkInt32(x + (y as number)) : checkInt64(x + (y as bigint));
  }

  static subtractExact(x: number, y: number): number;
  static subtractExact(x: bigint, y: bigint): bigint;
  static subtractExact(x: number | bigint, y: number | bigint): number | bigint {
    return typeof x === 'number' ? checkInt32(x - (y as number)) : checkInt64(x - (y as bigint));
  }

  static multiplyExact(x: number, y: number): number;
  static multiplyExact(x: bigint, y: number | bigint): bigint;
  static multiplyExact(x: number | bigint, y: number | bigint): number | bigint {
    // A product of two 32-bit numbers can be too large for a double to hold exactly, but it is
    // then far outside 32 bits and still fails the check.
    return typeof x === 'number' ? checkInt32(x * (y as number)) : checkInt64(x * BigInt(y));
  }

  static incrementExact(a: number): number;
  static incrementExact(a: bigint): bigint;
  static incrementExact(a: number | bigint): number | bigint {
    return typeof a === 'number' ? checkInt32(a + 1) : checkInt64(a + 1n);
  }

  static decrementExact(a: number): number;
  static decrementExact(a: bigint): bigint;
  static decrementExact(a: number | bigint): number | bigint {
    return typeof a === 'number' ? checkInt32(a - 1) : checkInt64(a - 1n);
  }

  static negateExact(a: number): number;
  static negateExact(a: bigint): bigint;
  static negateExact(a: number | bigint): number | bigint {
    return typeof a === 'number' ? checkInt32(-a) : checkInt64(-a);
  }

  /** Divides and rounds toward negative infinity. */
  static floorDiv(x: number, y: number): number;
  static floorDiv(x: bigint, y: number | bigint): bigint;
  static floorDiv(x: number | bigint, y: number | bigint): number | bigint {
    // For example, -7 divided by 2 gives -4, where truncation would give -3.
    const quotient = int64.floorDiv(normalized(x), normalized(y));
    return typeof x === 'bigint' ? BigInt(quotient) : quotient;
  }

  /** Returns the remainder of `floorDiv`, which is zero or has the sign of `y`. */
  static floorMod(x: number | bigint, y: number): number;
  static floorMod(x: bigint, y: bigint): bigint;
  static floorMod(x: number | bigint, y: number | bigint): number | bigint {
    const remainder = int64.floorMod(normalized(x), normalized(y));
    // The remainder is smaller in magnitude than `y`, so it fits the type of `y` even when `x` is
    // a bigint.
    return typeof y === 'bigint' ? BigInt(remainder) : Number(remainder);
  }

  static toRadians(angdeg: number): number {
    return angdeg * 0.017453292519943295;
  }

  static toDegrees(angrad: number): number {
    return angrad * 57.29577951308232;
  }
}

function checkInt32(result: number): number {
  // Wraps to 32 bits, so 2147483647 + 1 becomes -2147483648 and no longer equals the result.
  // Fractions and NaN fail the same comparison, and returning the wrapped value turns -0 into 0.
  const truncated = result | 0;
  if (truncated !== result) throw new ArithmeticException('integer overflow');
  return truncated;
}

function checkInt64(result: bigint): bigint {
  if (BigInt.asIntN(64, result) !== result) throw new ArithmeticException('long overflow');
  return result;
}

function normalized(value: number | bigint): int64.Int64 {
  return typeof value === 'bigint' ? int64.toInt64(value) : value;
}
