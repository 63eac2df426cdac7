import { ArithmeticException } from '#core/errors.ts';
import { floorDiv, floorMod, type Int64 } from '#core/Int64.ts';
import { addLong, multiplyLong, negateLong, subtractLong } from './longs.ts';

/** Integer arithmetic that throws on overflow. Numbers are checked against 32 bits, bigints against 64. */
export class MathUtils {
  private constructor() {}

  /** Narrows a 64-bit integer to 32 bits, and throws if it doesn't fit. */
  static safeCast(value: Int64): number {
    const cast = Number(value);
    if ((cast | 0) !== cast) throw new ArithmeticException(`Out of range: ${value}`);
    return cast;
  }

  static safeAdd(op1: number, op2: number): number;
  static safeAdd(op1: bigint, op2: bigint): bigint;
  static safeAdd(op1: number | bigint, op2: number | bigint): number | bigint {
    return typeof op1 === 'bigint' ? BigInt(addLong(op1, op2)) : checkInt32(op1 + Number(op2), op1, op2);
  }

  static safeSubtract(op1: number, op2: number): number;
  static safeSubtract(op1: bigint, op2: bigint): bigint;
  static safeSubtract(op1: number | bigint, op2: number | bigint): number | bigint {
    return typeof op1 === 'bigint' ? BigInt(subtractLong(op1, op2)) : checkInt32(op1 - Number(op2), op1, op2);
  }

  static safeMultiply(op1: number, op2: number): number;
  static safeMultiply(op1: bigint, op2: bigint): bigint;
  static safeMultiply(op1: number | bigint, op2: number | bigint): number | bigint {
    return typeof op1 === 'bigint' ? BigInt(multiplyLong(op1, op2)) : checkInt32(op1 * Number(op2), op1, op2);
  }

  static safeNegate(value: number): number;
  static safeNegate(value: bigint): bigint;
  static safeNegate(value: number | bigint): number | bigint {
    if (typeof value === 'bigint') return BigInt(negateLong(value));
    if (value === -(2 ** 31)) throw new ArithmeticException(`Not negatable: ${value}`);
    return 0 - value; // Unlike `-value`, this never gives -0.
  }

  /** Divides and rounds toward negative infinity. The divisor must be positive. */
  static floorDivide(value: number, divisor: number): number;
  static floorDivide(value: bigint, divisor: number): bigint;
  static floorDivide(value: number | bigint, divisor: number): number | bigint {
    const quotient = floorDiv(value, divisor);
    return typeof value === 'bigint' ? BigInt(quotient) : quotient;
  }

  /** Returns the remainder of `floorDivide`, which is never negative. */
  static floorModulo(value: number | bigint, divisor: number): number {
    return Number(floorMod(value, divisor));
  }
}

/** Throws unless the result fits 32 bits. The check is reliable because doubles are exact in that range. */
function checkInt32(result: number, op1: number, op2: number | bigint): number {
  if (result < -(2 ** 31) || result >= 2 ** 31) throw new ArithmeticException(`Integer overflow: (${op1},${op2})`);
  return result + 0; // `+ 0` turns -0 into 0.
}
