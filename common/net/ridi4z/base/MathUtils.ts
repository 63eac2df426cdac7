import { ArithmeticException } from '#core/errors.ts';
import { floorDiv, floorMod, type Int64 } from '#core/Int64.ts';
import { addLong, multiplyLong, negateLong, subtractLong } from './longs.ts';

/** Arithmetic that fails instead of wrapping: with numbers in 32 bits, with bigints in 64. */
export class MathUtils {
  private constructor() {}

  /** A 64-bit number as one of 32 bits. */
  static safeCast(value: Int64): number {
    const cast = Number(value);
    if ((cast | 0) !== cast) throw new ArithmeticException(`Out of range: ${value}`);
    return cast;
  }

  static safeAdd(op1: number, op2: number): number;
  static safeAdd(op1: bigint, op2: bigint): bigint;
  static safeAdd(op1: number | bigint, op2: number | bigint): number | bigint {
    return typeof op1 === 'bigint' ? BigInt(addLong(op1, op2)) : fitting(op1 + Number(op2), op1, op2);
  }

  static safeSubtract(op1: number, op2: number): number;
  static safeSubtract(op1: bigint, op2: bigint): bigint;
  static safeSubtract(op1: number | bigint, op2: number | bigint): number | bigint {
    return typeof op1 === 'bigint' ? BigInt(subtractLong(op1, op2)) : fitting(op1 - Number(op2), op1, op2);
  }

  static safeMultiply(op1: number, op2: number): number;
  static safeMultiply(op1: bigint, op2: bigint): bigint;
  static safeMultiply(op1: number | bigint, op2: number | bigint): number | bigint {
    return typeof op1 === 'bigint' ? BigInt(multiplyLong(op1, op2)) : fitting(op1 * Number(op2), op1, op2);
  }

  static safeNegate(value: number): number;
  static safeNegate(value: bigint): bigint;
  static safeNegate(value: number | bigint): number | bigint {
    if (typeof value === 'bigint') return BigInt(negateLong(value));
    if (value === -(2 ** 31)) throw new ArithmeticException(`Not negatable: ${value}`);
    return 0 - value;
  }

  /** Rounded toward negative infinity; the divisor is above zero. */
  static floorDivide(value: number, divisor: number): number;
  static floorDivide(value: bigint, divisor: number): bigint;
  static floorDivide(value: number | bigint, divisor: number): number | bigint {
    const quotient = floorDiv(value, divisor);
    return typeof value === 'bigint' ? BigInt(quotient) : quotient;
  }

  /** What `floorDivide` leaves, never negative. */
  static floorModulo(value: number | bigint, divisor: number): number {
    return Number(floorMod(value, divisor));
  }
}

/** A double holds every sum and, near the limits of 32 bits, every product exactly. */
function fitting(result: number, op1: number, op2: number | bigint): number {
  if (result < -(2 ** 31) || result >= 2 ** 31) throw new ArithmeticException(`Integer overflow: (${op1},${op2})`);
  return result + 0;
}
