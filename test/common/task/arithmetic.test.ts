import { expect, test } from 'vitest';
import { Math as Exact } from '#task/Math.ts';

/** Every operation in both of its ranges, beside the same sum without limits. */
test.each([
  ['32-bit', 'integer overflow', 32n, Number],
  ['64-bit', 'long overflow', 64n, (value: bigint) => value],
] as const)('%s arithmetic is exact or fails', (_, failure, bits, form) => {
  const [least, most] = [-(2n ** (bits - 1n)), 2n ** (bits - 1n) - 1n];
  const values = [0n, 1n, 2n, 7n, 65536n, 2n ** (bits / 2n), most / 2n, most].flatMap((value) => [value, -value]);
  values.push(least);
  const check = (result: () => number | bigint, wanted: bigint) => {
    if (wanted < least || wanted > most) expect(result).toThrow(failure);
    else expect(result()).toBe(form(wanted));
  };
  for (const a of values) {
    // The overloads go by the type that both arguments share.
    const x = form(a) as number;
    check(() => Exact.negateExact(x), -a);
    check(() => Exact.incrementExact(x), a + 1n);
    check(() => Exact.decrementExact(x), a - 1n);
    expect(Exact.abs(x)).toBe(form(a === least || a >= 0n ? a : -a));
    for (const b of values) {
      const y = form(b) as number;
      check(() => Exact.addExact(x, y), a + b);
      check(() => Exact.subtractExact(x, y), a - b);
      check(() => Exact.multiplyExact(x, y), a * b);
      if (b === 0n) {
        expect(() => Exact.floorDiv(x, y)).toThrow('division by zero');
        expect(() => Exact.floorMod(x, y)).toThrow('division by zero');
      } else if (a !== least || b !== -1n) {
        const quotient = a / b - (a % b !== 0n && a < 0n !== b < 0n ? 1n : 0n);
        expect(Exact.floorDiv(x, y)).toBe(form(quotient));
        expect(Exact.floorMod(x, y)).toBe(form(a - quotient * b));
      }
    }
  }
});

test('a 64-bit number by a 32-bit one leaves a 32-bit rest', () => {
  expect([Exact.floorMod(-1n, 7), Exact.floorDiv(-1n, 7), Exact.multiplyExact(-1n, 7)]).toEqual([6, -1n, -7n]);
});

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

test('the larger, the smaller and the one between', () => {
  expect([Exact.max(Number.NaN, 1), Exact.max(1, Number.NaN), Exact.max(0, -0), Exact.max(3n, 2n)]).toEqual([
    NaN,
    NaN,
    -0,
    3n,
  ]);
  expect([Exact.min(Number.NaN, 1), Exact.min(1, Number.NaN), Exact.min(3, 2)]).toEqual([1, NaN, 2]);
  expect([Exact.clamp(5, 10, 0), Exact.clamp(15, 10, 0), Exact.clamp(5, 0, 10)]).toEqual([10, 0, 5]);
});
