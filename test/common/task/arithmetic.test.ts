/*
 * Checks integer arithmetic that must be exact or throw, and also rounding, max, min and clamp.
 * Plain numbers act as 32-bit integers and bigints as 64-bit ones, so one test serves both,
 * computing in BigInt and converting the expected value. The import is renamed to keep the
 * built-in Math visible.
 */
import { expect, test } from 'vitest';
import { Math as Exact } from '#task/Math.ts';

/** Checks each operation in both integer ranges against unbounded BigInt arithmetic. */
test.each([
  ['32-bit', 'integer overflow', 32n, Number],
  ['64-bit', 'long overflow', 64n, (value: bigint) => value],
] as const)('%s arithmetic is exact or throws', (_, message, bits, convert) => {
  const [min, max] = [-(2n ** (bits - 1n)), 2n ** (bits - 1n) - 1n];
  // Squaring 2 to the power of half the bits overflows. The minimum is added separately because
  // its positive counterpart does not fit the range.
  const values = [0n, 1n, 2n, 7n, 65536n, 2n ** (bits / 2n), max / 2n, max].flatMap((value) => [value, -value]);
  values.push(min);
  const check = (result: () => number | bigint, expected: bigint) => {
    // toBe tells 0 from -0, so negating 0 must give plain 0.
    if (expected < min || expected > max) expect(result).toThrow(message);
    else expect(result()).toBe(convert(expected));
  };
  for (const a of values) {
    // The cast only selects an overload. In the 64-bit case both arguments are still bigints.
    const x = convert(a) as number;
    check(() => Exact.negateExact(x), -a);
    check(() => Exact.incrementExact(x), a + 1n);
    check(() => Exact.decrementExact(x), a - 1n);
    // The absolute value of the minimum does not fit and stays negative.
    expect(Exact.abs(x)).toBe(convert(a === min || a >= 0n ? a : -a));
    for (const b of values) {
      const y = convert(b) as number;
      check(() => Exact.addExact(x, y), a + b);
      check(() => Exact.subtractExact(x, y), a - b);
      check(() => Exact.multiplyExact(x, y), a * b);
      if (b === 0n) {
        expect(() => Exact.floorDiv(x, y)).toThrow('division by zero');
        expect(() => Exact.floorMod(x, y)).toThrow('division by zero');
      } else if (a !== min || b !== -1n) {
        // BigInt division truncates, so an inexact quotient with differing signs is lowered by
        // one: -7 / 2 gives -3, then -4, and the remainder is -7 + 8 = 1. The minimum divided by
        // -1 is left out, as its quotient exceeds the range.
        const quotient = a / b - (a % b !== 0n && a < 0n !== b < 0n ? 1n : 0n);
        expect(Exact.floorDiv(x, y)).toBe(convert(quotient));
        expect(Exact.floorMod(x, y)).toBe(convert(a - quotient * b));
      }
    }
  }
});

test('floorMod of a bigint by a number returns a number, while floorDiv and multiplyExact return a bigint', () => {
  expect([Exact.floorMod(-1n, 7), Exact.floorDiv(-1n, 7), Exact.multiplyExact(-1n, 7)]).toEqual([6, -1n, -7n]);
});

// Halves go to the even neighbour. NaN becomes 0, and a value that is too large stops at the
// 64-bit maximum.
test.each([
  [2.5, 2],
  [3.5, 4],
  [-2.5, -2],
  [-3.5, -4],
  [2.4999, 2],
  [0.49999999999999994, 0],
  [-0.4, 0],
  [4503599627370497, 4503599627370497],
  [Number.NaN, 0],
  [1e19, 2n ** 63n - 1n],
])('%d rounds to %s', (value, rounded) => {
  expect(Exact.round(value)).toBe(rounded);
});

test('max, min and clamp handle NaN, -0 and swapped bounds', () => {
  expect([Exact.max(Number.NaN, 1), Exact.max(1, Number.NaN), Exact.max(0, -0), Exact.max(3n, 2n)]).toEqual([
    NaN,
    NaN,
    -0,
    3n,
  ]);
  // min returns NaN when it is the second argument, but not when it is the first.
  expect([Exact.min(Number.NaN, 1), Exact.min(1, Number.NaN), Exact.min(3, 2)]).toEqual([1, NaN, 2]);
  // With swapped bounds, 5 lies below the lower bound 10 and gives 10, while 15 is cut to the
  // upper bound 0.
  expect([Exact.clamp(5, 10, 0), Exact.clamp(15, 10, 0), Exact.clamp(5, 0, 10)]).toEqual([10, 0, 5]);
});
