/*
 * Checks integer arithmetic at its edges: conversions between calendar dates and day numbers,
 * overflow checks at 32 and 64 bits, and conversions between time units. The platform's Date
 * serves as an independent reference for the calendar, while the limits and messages are fixed
 * figures.
 */
import { describe, expect, test } from 'vitest';
import { GregorianMath } from '#chrono/base/GregorianMath.ts';
import { MathUtils } from '#chrono/base/MathUtils.ts';
import { TimeUnit } from '#chrono/custom/TimeUnit.ts';
import { MAX_INT64, MIN_INT64 } from '#core/Int64.ts';

describe('the Gregorian calendar', () => {
  test('matches Date on days and weekdays, and round-trips', () => {
    // The step of 997 days leaves a remainder of 3 modulo 7, so seven samples in a row cover all
    // seven weekdays.
    for (let mjd = -2_500_000; mjd < 2_500_000; mjd += 997) {
      // Day 40,587 is 1970-01-01, which gives 0 milliseconds.
      const date = new Date((mjd - 40_587) * 86_400_000);
      const expected = [date.getUTCFullYear(), date.getUTCMonth() + 1, date.getUTCDate()] as const;
      const packed = GregorianMath.toPackedDate(mjd);
      expect([
        GregorianMath.readYear(packed),
        GregorianMath.readMonth(packed),
        GregorianMath.readDayOfMonth(packed),
      ]).toEqual(expected);
      expect(GregorianMath.toMJD(...expected)).toBe(mjd);
      // Date counts Sunday as 0, whereas the expected numbering runs from 1 for Monday to 7 for
      // Sunday.
      expect(GregorianMath.getDayOfWeek(...expected)).toBe(date.getUTCDay() || 7);
    }
  });

  test('supports exactly the range from the minimum to the maximum year', () => {
    expect(GregorianMath.toMJD(-999_999_999, 1, 1)).toBe(-365_243_178_575);
    expect(GregorianMath.toMJD(999_999_999, 12, 31)).toBe(365_241_821_058);
    expect(() => GregorianMath.toPackedDate(365_241_821_059)).toThrow('Year out of range: 1000000000');
    expect(() => GregorianMath.toPackedDate(-365_243_178_576)).toThrow('Year out of range: -1000000000');
    expect(() => GregorianMath.toPackedDate(MAX_INT64)).toThrow('Year out of range: ');
    // The smallest 64-bit value fails with an overflow, not with the year message that the largest
    // one gets.
    expect(() => GregorianMath.toPackedDate(MIN_INT64)).toThrow('long overflow');
  });

  test('packs year, month and day into one integer', () => {
    // The year sits above 32 bits, the month above 16 and the day below: 0x7e8 is 2024, then 0002
    // and 001d (29). With year -1 the sum is -4,294,967,296 + 12 * 65,536 + 31.
    expect(GregorianMath.toPackedDate(GregorianMath.toMJD(2024, 2, 29))).toBe(0x7e80002001d);
    expect(GregorianMath.toPackedDate(GregorianMath.toMJD(-1, 12, 31))).toBe(-4_294_180_833);
    // A year this far out packs to about -4.3e18, where neighbouring numbers lie 512 apart. The
    // day is lost in that gap, so just the year and the month are read back.
    const far = GregorianMath.toPackedDate(GregorianMath.toMJD(-999_999_999, 3, 1));
    expect([GregorianMath.readYear(far), GregorianMath.readMonth(far)]).toEqual([-999_999_999, 3]);
  });

  test.each([
    [1_000_000_000, 13, 40, 'YEAR out of range: 1000000000'],
    [2023, 13, 40, 'MONTH out of range: 13'],
    [2023, 2, 32, 'DAY_OF_MONTH out of range: 32'],
    [2023, 2, 29, 'DAY_OF_MONTH exceeds month length in given year: 2023-02-29'],
    [2023.5, 2, 1, 'YEAR out of range: 2023.5'],
    [2023, 2, Number.NaN, 'DAY_OF_MONTH out of range: NaN'],
  ])('rejects %d-%d-%d, naming the first invalid field', (year, month, day, message) => {
    expect(GregorianMath.isValid(year, month, day)).toBe(false);
    expect(() => GregorianMath.checkDate(year, month, day)).toThrow(message);
  });
});

describe('checked arithmetic', () => {
  // Each call is wrapped in a function so that it throws inside expect and not while the table is
  // built.
  test.each([
    [() => MathUtils.safeAdd(2 ** 31 - 1, 1), 'Integer overflow: (2147483647,1)'],
    [() => MathUtils.safeMultiply(-(2 ** 31), -1), 'Integer overflow: (-2147483648,-1)'],
    [() => MathUtils.safeAdd(MAX_INT64, 1n), 'Long overflow: (9223372036854775807,1)'],
    [() => MathUtils.safeMultiply(MIN_INT64, -1n), 'Long overflow: (-9223372036854775808,-1)'],
    [() => MathUtils.safeNegate(MIN_INT64), 'Not negatable: -9223372036854775808'],
    [() => MathUtils.safeNegate(-(2 ** 31)), 'Not negatable: -2147483648'],
    [() => MathUtils.safeCast(2 ** 31), 'Out of range: 2147483648'],
  ])('names the operands in an overflow error (%#)', (compute, message) => {
    expect(compute).toThrow(message);
  });

  test('returns a number for numbers and a bigint for bigints', () => {
    expect(MathUtils.safeMultiply(-(2n ** 62n), 2n)).toBe(MIN_INT64);
    expect(MathUtils.safeSubtract(5n, 7n)).toBe(-2n);
    expect(MathUtils.floorDivide(-8, 7)).toBe(-2);
    expect(MathUtils.floorDivide(-8n, 7)).toBe(-2n);
    expect(MathUtils.floorModulo(-1n, 7)).toBe(6);
  });
});

// 106,751 days are the last whole number of days whose nanoseconds fit in 64 bits; one more is
// clamped to the limit. Truncation turns -1999 ns into -1 µs, where flooring would give -2.
test.each([
  [TimeUnit.DAYS.toNanos(106_751), 9_223_286_400_000_000_000n],
  [TimeUnit.DAYS.toNanos(106_752), MAX_INT64],
  [TimeUnit.DAYS.toNanos(-106_752), MIN_INT64],
  [TimeUnit.NANOSECONDS.toMicros(-1999), -1],
  [TimeUnit.HOURS.toDays(-23), 0],
  [TimeUnit.MILLISECONDS.convert(1, TimeUnit.DAYS), 86_400_000],
  [TimeUnit.SECONDS.toMillis(9_223_372_036_854_775n), 9_223_372_036_854_775_000n],
  [TimeUnit.SECONDS.toMillis(9_223_372_036_854_776n), MAX_INT64],
])('TimeUnit conversions truncate toward zero and saturate at 64 bits (%#)', (converted, expected) => {
  // The comparison tells 0 from -0, so -23 hours must convert to a plain 0.
  expect(converted).toBe(expected);
});
