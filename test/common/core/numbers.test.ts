/*
 * Checks exact integer and decimal arithmetic. The Int64 tests run six operations over pairs of
 * boundary values and take BigInt as the reference, so the value, the overflow error and the type
 * of the result are compared. The Decimal tests compare plain strings, which also show the scale
 * that a result keeps.
 */
import { describe, expect, test } from 'vitest';
import { Decimal } from '#core/Decimal.ts';
import * as int64 from '#core/Int64.ts';

const MAX_SAFE = Number.MAX_SAFE_INTEGER;

describe('Int64 operations', () => {
  test('match BigInt arithmetic at boundary values and return normalized results', () => {
    const boundaries = [
      0n,
      1n,
      7n,
      2n ** 31n,
      2n ** 52n + 1n,
      BigInt(MAX_SAFE),
      BigInt(MAX_SAFE) + 1n,
      int64.MAX_INT64,
    ];
    // The negation of 0n is 0n, so zero is in the list twice. The lowest operand is -MAX_INT64.
    const values = boundaries.flatMap((value) => [value, -value]).map(int64.toInt64);
    // BigInt division truncates towards zero, so 1 is subtracted if there is a remainder and the
    // signs differ: -1 / 7 truncates to 0 and floors to -1. The floorMod reference builds on this:
    // -1 - (-1 * 7) = 6.
    const floor = (a: bigint, b: bigint) => a / b - (a % b !== 0n && a < 0n !== b < 0n ? 1n : 0n);
    const operations: [typeof int64.add, (a: bigint, b: bigint) => bigint][] = [
      [int64.add, (a, b) => a + b],
      [int64.subtract, (a, b) => a - b],
      [int64.multiply, (a, b) => a * b],
      [int64.floorDiv, floor],
      [int64.floorMod, (a, b) => a - floor(a, b) * b],
      [int64.truncDiv, (a, b) => a / b],
    ];
    const divisions = [int64.floorDiv, int64.floorMod, int64.truncDiv];
    for (const [operation, reference] of operations) {
      for (const x of values) {
        for (const y of values) {
          // The strict comparison relies on toInt64 turning 0n into the number 0. With 0n the pair
          // would get through, and the reference itself would throw a RangeError.
          if (y === 0 && divisions.includes(operation)) continue;
          const expected = reference(BigInt(x), BigInt(y));
          // The reference has no size limit, so it still holds the true result where 64 bits would
          // overflow.
          if (expected < int64.MIN_INT64 || expected > int64.MAX_INT64) {
            expect(() => operation(x, y)).toThrow('long overflow');
          } else {
            const result = operation(x, y);
            expect(BigInt(result)).toBe(expected);
            // The type depends on the size of the result, not on the operands: 2^53 - 1 must be a
            // number, 2^53 a bigint.
            expect(typeof result).toBe(
              expected >= -BigInt(MAX_SAFE) && expected <= BigInt(MAX_SAFE) ? 'number' : 'bigint',
            );
            // BigInt(-0) is 0n, so the comparison above can't see a negative zero, which plain 0 *
            // -7 would give.
            expect(Object.is(result, -0)).toBe(false);
          }
        }
      }
    }
  });

  test('throw on division by zero', () => {
    expect(() => int64.floorDiv(1, 0)).toThrow('division by zero');
    expect(() => int64.floorMod(2n ** 60n, 0)).toThrow('division by zero');
    expect(() => int64.truncDiv(1, 0)).toThrow('division by zero');
  });
});

describe('Decimal', () => {
  // The digits are significant digits, not decimal places: 123456 to 2 digits is 120000. Rounding
  // can carry, as 999.96 to 4 digits becomes 1000. FLOOR goes towards negative infinity, so -2 / 3
  // ends in 7 and 2 / 3 in 6.
  test.each([
    ['10', '4', 3, 'FLOOR', '2.5'],
    ['2', '3', 4, 'HALF_UP', '0.6667'],
    ['-2', '3', 4, 'FLOOR', '-0.6667'],
    ['2', '3', 4, 'FLOOR', '0.6666'],
    ['999.96', '1', 4, 'HALF_UP', '1000'],
    ['123456', '1', 2, 'HALF_UP', '120000'],
    ['1', '86400', 5, 'HALF_UP', '0.000011574'],
  ] as const)('%s / %s to %i digits (%s) is %s', (dividend, divisor, digits, rounding, quotient) => {
    expect(Decimal.parse(dividend).divide(Decimal.parse(divisor), digits, rounding).toPlainString()).toBe(quotient);
  });

  test('parses, adds, compares and rescales exactly', () => {
    const sum = Decimal.parse('0.1').add(Decimal.parse('0.20'));
    expect(sum.toPlainString()).toBe('0.30');
    // Equality ignores the scale: 0.30 equals 0.3.
    expect(sum.equals(Decimal.parse(0.3))).toBe(true);
    // The product is -1.50. HALF_UP takes the tie away from zero, so here it agrees with FLOOR.
    expect(sum.multiply(Decimal.of(-5)).setScale(0, 'HALF_UP').toPlainString()).toBe('-2');
    expect(sum.multiply(Decimal.of(-5)).setScale(0, 'FLOOR').toPlainString()).toBe('-2');
    expect(Decimal.parse('1e-7').toPlainString()).toBe('0.0000001');
    expect(Decimal.parse('1.5e3').toPlainString()).toBe('1500');
    expect(() => Decimal.parse('1,5')).toThrow('Not a decimal number: 1,5');
  });
});
