import { ArithmeticException } from '#core/errors.ts';
import * as int64 from '#core/Int64.ts';
import { NumberUtils } from './NumberUtils.ts';

const platform = globalThis.Math;
const MIN_INT32 = -(2 ** 31);

/**
 * Arithmetic that fails where it would otherwise go wrong in silence. A `number` has the range of 32 bits, a `bigint`
 * that of 64 bits.
 */
export class Math {
  static readonly E = platform.E;
  static readonly PI = platform.PI;

  private constructor() {}

  static max(a: number, b: number): number;
  static max(a: bigint, b: bigint): bigint;
  static max(a: number | bigint, b: number | bigint): number | bigint {
    if (Number.isNaN(a)) return a;
    return a >= b && !(a === 0 && b === 0) ? a : b;
  }

  static min(a: number, b: number): number;
  static min(a: bigint, b: bigint): bigint;
  static min(a: number | bigint, b: number | bigint): number | bigint {
    return a <= b ? a : b;
  }

  /** The least number of each range has no positive counterpart and stays as it is. */
  static abs(a: number): number;
  static abs(a: bigint): bigint;
  static abs(a: number | bigint): number | bigint {
    return a < 0 && a !== MIN_INT32 && a !== int64.MIN_INT64 ? -a : a;
  }

  /** The lower limit counts first, should the two be crossed. */
  static clamp(i: number, min: number, max: number): number {
    return i <= min ? min : i >= max ? max : i;
  }

  static floor(a: number): number {
    return platform.floor(a);
  }

  /** The nearest whole number, of two equally near ones the even one. */
  static round(a: number): int64.Int64 {
    const below = platform.floor(a);
    const isUp = a - below === 0.5 ? below % 2 !== 0 : a - below > 0.5;
    return NumberUtils.toLong(isUp ? below + 1 : below);
  }

  static addExact(x: number, y: number): number;
  static addExact(x: bigint, y: bigint): bigint;
  static addExact(x: number | bigint, y: number | bigint): number | bigint {
    return typeof x === 'number' ? int(x + (y as number)) : long(x + (y as bigint));
  }

  static subtractExact(x: number, y: number): number;
  static subtractExact(x: bigint, y: bigint): bigint;
  static subtractExact(x: number | bigint, y: number | bigint): number | bigint {
    return typeof x === 'number' ? int(x - (y as number)) : long(x - (y as bigint));
  }

  static multiplyExact(x: number, y: number): number;
  static multiplyExact(x: bigint, y: number | bigint): bigint;
  static multiplyExact(x: number | bigint, y: number | bigint): number | bigint {
    return typeof x === 'number' ? int(x * (y as number)) : long(x * BigInt(y));
  }

  static incrementExact(a: number): number;
  static incrementExact(a: bigint): bigint;
  static incrementExact(a: number | bigint): number | bigint {
    return typeof a === 'number' ? int(a + 1) : long(a + 1n);
  }

  static decrementExact(a: number): number;
  static decrementExact(a: bigint): bigint;
  static decrementExact(a: number | bigint): number | bigint {
    return typeof a === 'number' ? int(a - 1) : long(a - 1n);
  }

  static negateExact(a: number): number;
  static negateExact(a: bigint): bigint;
  static negateExact(a: number | bigint): number | bigint {
    return typeof a === 'number' ? int(-a) : long(-a);
  }

  /** The quotient rounded toward negative infinity. */
  static floorDiv(x: number, y: number): number;
  static floorDiv(x: bigint, y: number | bigint): bigint;
  static floorDiv(x: number | bigint, y: number | bigint): number | bigint {
    const quotient = int64.floorDiv(normal(x), normal(y));
    return typeof x === 'bigint' ? BigInt(quotient) : quotient;
  }

  /** What `floorDiv` leaves: zero, or of the sign of `y`. */
  static floorMod(x: number | bigint, y: number): number;
  static floorMod(x: bigint, y: bigint): bigint;
  static floorMod(x: number | bigint, y: number | bigint): number | bigint {
    const rest = int64.floorMod(normal(x), normal(y));
    return typeof y === 'bigint' ? BigInt(rest) : Number(rest);
  }

  static toRadians(angdeg: number): number {
    return angdeg * 0.017453292519943295;
  }

  static toDegrees(angrad: number): number {
    return angrad * 57.29577951308232;
  }
}

function int(result: number): number {
  const kept = result | 0;
  if (kept !== result) throw new ArithmeticException('integer overflow');
  return kept;
}

function long(result: bigint): bigint {
  if (BigInt.asIntN(64, result) !== result) throw new ArithmeticException('long overflow');
  return result;
}

function normal(value: number | bigint): int64.Int64 {
  return typeof value === 'bigint' ? int64.toInt64(value) : value;
}
