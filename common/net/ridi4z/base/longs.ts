import { ArithmeticException, IllegalArgumentException } from '#core/errors.ts';
import { add, type Int64, MIN_INT64, multiply, negate, subtract, toInt64 } from '#core/Int64.ts';

/** Validates an integer argument and normalizes it to an `Int64`. Throws for a number that is not a safe integer. */
export function wholeNumber(value: Int64): Int64 {
  if (typeof value === 'bigint') return toInt64(value);
  if (Number.isSafeInteger(value)) return value + 0; // `+ 0` turns -0 into 0.
  throw new IllegalArgumentException(`Not a whole number: ${value}`);
}

/** Wraps a 64-bit operation so that its overflow error names the operands: "Long overflow: (9223372036854775807,1)". */
const checked =
  (operation: (x: Int64, y: Int64) => Int64) =>
  (x: Int64, y: Int64): Int64 => {
    try {
      return operation(x, y);
    } catch {
      throw new ArithmeticException(`Long overflow: (${x},${y})`);
    }
  };

export const addLong = checked(add);
export const subtractLong = checked(subtract);
export const multiplyLong = checked(multiply);

export function negateLong(value: Int64): Int64 {
  if (value === MIN_INT64) throw new ArithmeticException(`Not negatable: ${value}`);
  return negate(value);
}

/** Whether the value is an integer from `minimum` to `maximum`, both inclusive. */
export function isWithin(value: number, minimum: number, maximum: number): boolean {
  return Number.isInteger(value) && value >= minimum && value <= maximum;
}
