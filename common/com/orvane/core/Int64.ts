import { ArithmeticException } from './errors.ts';

/**
 * A 64-bit whole number: a `number` while it is exact there, a `bigint` only beyond 2^53.
 * Everything here takes and gives this normal form, so `===` and `<` work on the results.
 * @internal
 */
export type Int64 = number | bigint;

export const MIN_INT64 = -(2n ** 63n);
export const MAX_INT64 = 2n ** 63n - 1n;

/** The normal form of an exact result; fails when it doesn't fit into 64 bits. */
export function toInt64(value: bigint): Int64 {
  const near = Number(value);
  if (Number.isSafeInteger(near)) return near;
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
    if (Number.isSafeInteger(product)) return product + 0; // no negative zero
  }
  return toInt64(BigInt(x) * BigInt(y));
}

export function negate(x: Int64): Int64 {
  return typeof x === 'number' ? 0 - x : toInt64(-x);
}

/** The quotient rounded toward negative infinity. */
export function floorDiv(x: Int64, y: Int64): Int64 {
  if (y === 0) throw new ArithmeticException('division by zero');
  if (typeof x === 'number' && typeof y === 'number') {
    const rest = x % y;
    return (x - rest) / y - (rest !== 0 && rest < 0 !== y < 0 ? 1 : 0) + 0;
  }
  const [a, b] = [BigInt(x), BigInt(y)];
  return toInt64(a / b - (a % b !== 0n && a < 0n !== b < 0n ? 1n : 0n));
}

/** The quotient rounded toward zero. */
export function truncDiv(x: Int64, y: Int64): Int64 {
  if (y === 0) throw new ArithmeticException('division by zero');
  if (typeof x === 'number' && typeof y === 'number') return Math.trunc(x / y) + 0;
  return toInt64(BigInt(x) / BigInt(y));
}

/** What `floorDiv` leaves: zero, or of the sign of `y`. */
export function floorMod(x: Int64, y: Int64): Int64 {
  if (y === 0) throw new ArithmeticException('division by zero');
  if (typeof x === 'number' && typeof y === 'number') {
    const rest = x % y;
    return (rest !== 0 && rest < 0 !== y < 0 ? rest + y : rest) + 0;
  }
  const [a, b] = [BigInt(x), BigInt(y)];
  const rest = a % b;
  return toInt64(rest !== 0n && rest < 0n !== b < 0n ? rest + b : rest);
}

export function compare(x: Int64, y: Int64): number {
  return x < y ? -1 : x > y ? 1 : 0;
}
