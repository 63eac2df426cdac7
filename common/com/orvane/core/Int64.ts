import { ArithmeticException } from './errors.ts';

/**
 * A 64-bit integer: a `number` if it is a safe integer, otherwise a `bigint`. Every function here takes and returns
 * this normalized form, so `===` and `<` work on the results.
 * @internal
 */
export type Int64 = number | bigint;

export const MIN_INT64 = -(2n ** 63n);
export const MAX_INT64 = 2n ** 63n - 1n;

/** Normalizes a bigint to an `Int64`. Throws `ArithmeticException` if it doesn't fit in 64 bits. */
export function toInt64(value: bigint): Int64 {
  const asNumber = Number(value);
  if (Number.isSafeInteger(asNumber)) return asNumber;
  if (value < MIN_INT64 || value > MAX_INT64) throw new ArithmeticException('long overflow');
  return value;
}

export function add(x: Int64, y: Int64): Int64 {
  if (typeof x === 'number' && typeof y === 'number') {
    const sum = x + y;
    if (Number.isSafeInteger(sum)) return sum;
  }
  return toInt64(BigInt(x) + BigInt(y));
}

export function subtract(x: Int64, y: Int64): Int64 {
  if (typeof x === 'number' && typeof y === 'number') {
    const difference = x - y;
    if (Number.isSafeInteger(difference)) return difference;
  }
  return toInt64(BigInt(x) - BigInt(y));
}

export function multiply(x: Int64, y: Int64): Int64 {
  if (typeof x === 'number' && typeof y === 'number') {
    const product = x * y;
    if (Number.isSafeInteger(product)) return product + 0; // `+ 0` turns -0 into 0.
  }
  return toInt64(BigInt(x) * BigInt(y));
}

export function negate(x: Int64): Int64 {
  return typeof x === 'number' ? 0 - x : toInt64(-x);
}

/** Divides and rounds toward negative infinity. */
export function floorDiv(x: Int64, y: Int64): Int64 {
  if (y === 0) throw new ArithmeticException('division by zero');
  if (typeof x === 'number' && typeof y === 'number') {
    const remainder = x % y;
    // `+ 0` turns -0 into 0.
    return (x - remainder) / y - (remainder !== 0 && remainder < 0 !== y < 0 ? 1 : 0) + 0;
  }
  const [a, b] = [BigInt(x), BigInt(y)];
  return toInt64(a / b - (a % b !== 0n && a < 0n !== b < 0n ? 1n : 0n));
}

/** Divides and rounds toward zero. */
export function truncDiv(x: Int64, y: Int64): Int64 {
  if (y === 0) throw new ArithmeticException('division by zero');
  // `+ 0` turns -0 into 0.
  if (typeof x === 'number' && typeof y === 'number') return Math.trunc(x / y) + 0;
  return toInt64(BigInt(x) / BigInt(y));
}

/** Returns the remainder of `floorDiv`, which is zero or has the sign of `y`. */
export function floorMod(x: Int64, y: Int64): Int64 {
  if (y === 0) throw new ArithmeticException('division by zero');
  if (typeof x === 'number' && typeof y === 'number') {
    const remainder = x % y;
    // `+ 0` turns -0 into 0.
    return (remainder !== 0 && remainder < 0 !== y < 0 ? remainder + y : remainder) + 0;
  }
  const [a, b] = [BigInt(x), BigInt(y)];
  const remainder = a % b;
  return toInt64(remainder !== 0n && remainder < 0n !== b < 0n ? remainder + b : remainder);
}

export function compare(x: Int64, y: Int64): number {
  return x < y ? -1 : x > y ? 1 : 0;
}
