import { type Int64, MAX_INT64, MIN_INT64, toInt64 } from '#core/Int64.ts';

/**
 * Narrowing numeric conversions. A `bigint` keeps its low bits. A `number` is truncated toward zero and clamped to 32
 * bits (64 for `toLong`); `toByte`, `toShort` and `toChar` then keep the low bits of that.
 */
export class NumberUtils {
  private constructor() {}

  static toByte(number: number | bigint): number {
    return (NumberUtils.toInt(number) << 24) >> 24;
  }

  static toChar(number: number | bigint): string {
    return String.fromCharCode(NumberUtils.toInt(number));
  }

  static toDouble(number: number | bigint): number {
    return Number(number);
  }

  static toFloat(number: number | bigint): number {
    return Number(number);
  }

  static toShort(number: number | bigint): number {
    return (NumberUtils.toInt(number) << 16) >> 16;
  }

  static toInt(number: number | bigint): number {
    if (typeof number === 'bigint') return Number(BigInt.asIntN(32, number));
    return Math.min(Math.max(number, -(2 ** 31)), 2 ** 31 - 1) | 0;
  }

  static toLong(number: number | bigint): Int64 {
    if (typeof number === 'bigint') return number;
    if (number >= 2 ** 63) return MAX_INT64;
    if (number <= -(2 ** 63)) return MIN_INT64;
    const whole = Math.trunc(number) || 0;
    return Number.isSafeInteger(whole) ? whole : toInt64(BigInt(whole));
  }
}
