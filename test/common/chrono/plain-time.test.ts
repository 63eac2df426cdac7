/*
 * Checks a time of day that counts nanoseconds from midnight and keeps 24:00 as a value of its
 * own, distinct from 00:00. Construction and text output come first, then arithmetic and element
 * access, and finally unit conversion and the lookup and ordering of elements. Table rows hold
 * short texts that the time helper turns into values, and many results are compared through
 * toString, where T24 and T00 stay apart. The random test repeats the same sum in BigInt and draws
 * from a fixed number sequence, so a failing case fails again on the next run.
 */
import { describe, expect, test } from 'vitest';
import { AmPmElement } from '#chrono/AmPmElement.ts';
import { CalendarUnit } from '#chrono/CalendarUnit.ts';
import { ClockUnit } from '#chrono/ClockUnit.ts';
import { TimeUnit } from '#chrono/custom/TimeUnit.ts';
import { TimeSpan } from '#chrono/engine/TimeSpan.ts';
import { Meridiem } from '#chrono/Meridiem.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { PrecisionElement } from '#chrono/PrecisionElement.ts';
import { Decimal } from '#core/Decimal.ts';
import { MAX_INT64 } from '#core/Int64.ts';
import { randomNumbers } from '../../random.ts';

const { HOURS, MINUTES, SECONDS, MILLIS, NANOS } = ClockUnit;
/**
 * Nanoseconds in a day, 24 * 3,600 * 1e9. This is also the nanoOfDay of 24:00, so a valid time can
 * equal DAY, while DAY - 1 is 23:59:59,999999999.
 */
const DAY = 86_400_000_000_000;

/** Parses a string such as "09", "09:05" or "09:05:07.5". */
function time(text: string): PlainTime {
  // A text without minutes or seconds yields fewer parts, which the defaults fill with 0. The hour
  // has no default and must be present.
  const [hour, minute = 0, seconds = 0] = text.split(':').map(Number);
  const second = Math.trunc(seconds);
  // The subtraction works on binary fractions and can be off by a tiny amount, so the product is
  // rounded to a whole nanosecond. For "09:05:07.5" the second is 7 and the rest is 0.5 * 1e9 =
  // 500,000,000.
  return PlainTime.of(hour as number, minute, second, Math.round((seconds - second) * 1e9));
}

describe('a time of day', () => {
  // Fractions are printed in groups of three digits, so 120 ms gives ",120" and 1,000 ns gives
  // ",000001". The second argument of createFromMillis and createFromMicros adds nanoseconds below
  // that unit. Decimal hours are split step by step: 0.333333333 h is 19.99999998 min, and
  // 0.99999998 min is 59.9999988 s. In the last two rows the offset is added to the instant, so
  // 5.5 s plus 0.5 s gives T00:00:06, and -1 s wraps back to the end of the day.
  test.each([
    [PlainTime.MIN, 'T00'],
    [PlainTime.of(24, 0, 0, 0), 'T24'],
    [PlainTime.of(9, 5), 'T09:05'],
    [PlainTime.of(9, 0, 7), 'T09:00:07'],
    [PlainTime.of(9, 0, 0, 120_000_000), 'T09:00:00,120'],
    [PlainTime.of(9, 0, 0, 1_000), 'T09:00:00,000001'],
    [PlainTime.createFromMillis(3_723_004, 5), 'T01:02:03,004000005'],
    [PlainTime.createFromMicros(3_723_000_004, 5), 'T01:02:03,000004005'],
    [PlainTime.createFromNanos(DAY - 1), 'T23:59:59,999999999'],
    [PlainTime.of(Decimal.parse('12.333333333')), 'T12:19:59,999998800'],
    [PlainTime.from({ posixTime: 0, nanosecond: 0 }, { integralAmount: -1, fractionalAmount: 0 }), 'T23:59:59'],
    [PlainTime.from({ posixTime: 5, nanosecond: 5e8 }, { integralAmount: 0, fractionalAmount: 5e8 }), 'T00:00:06'],
  ])('is formatted without trailing zero fields (%#)', (value, text) => {
    expect(value.toString()).toBe(text);
  });

  // Fields are checked from the hour downwards, so [-1, 60] reports the hour and not the minute.
  // In the last row each field is valid alone, but together they pass 24:00 by one nanosecond.
  test.each([
    [[25], 'HOUR_OF_DAY out of range: 25'],
    [[-1, 60], 'HOUR_OF_DAY out of range: -1'],
    [[0, 60], 'MINUTE_OF_HOUR out of range: 60'],
    [[0, 0.5], 'MINUTE_OF_HOUR out of range: 0.5'],
    [[0, 0, 0, 1e9], 'NANO_OF_SECOND out of range: 1000000000'],
    [[24, 0, 0, 1], 'T24:00:00 exceeded.'],
  ] as const)('rejects %j', (fields, message) => {
    expect(() => PlainTime.of(...(fields as [number]))).toThrow(message);
  });

  // The toBe checks compare identity: both the factory and a sum that ends on a full hour must
  // hand out the shared instance.
  test('shares the instances of full hours, and distinguishes 24:00 from 00:00', () => {
    expect(PlainTime.of(24)).toBe(PlainTime.MAX);
    expect(time('23').plus(1, HOURS)).toBe(PlainTime.midnightAtEndOfDay());
    expect(PlainTime.MAX.isAfter(PlainTime.MIN)).toBe(true);
    expect(PlainTime.MAX.equals(PlainTime.MIN)).toBe(false);
    expect([PlainTime.MAX, PlainTime.MIN, time('12')].map(({ isMidnight }) => isMidnight)).toEqual([true, true, false]);
  });
});

describe('time arithmetic', () => {
  // The direction decides which midnight a result lands on. Going forward ends at T24 (23 + 25 =
  // 48 hours, a multiple of 24), going backward ends at T00, and an amount of 0 leaves 24:00 as it
  // is.
  test.each([
    ['23', 25, HOURS, 'T24'],
    ['24', 1, HOURS, 'T01'],
    ['24', -24, HOURS, 'T00'],
    ['00', -1, HOURS, 'T23'],
    ['01', -1, HOURS, 'T00'],
    ['00:10', -20, MINUTES, 'T23:50'],
    ['24', 0, NANOS, 'T24'],
  ])('%s plus %i %s is %s', (start, amount, unit, end) => {
    expect(time(start).plus(amount, unit).toString()).toBe(end);
  });

  test('wraps around midnight like BigInt arithmetic, for random amounts', () => {
    const random = randomNumbers();
    for (let i = 0; i < 20_000; i++) {
      // The limit 86,401 lets the start be any full second from 00:00 up to and including 24:00.
      const start = PlainTime.createFromNanos(random(86_401) * 1e9);
      const unit = ClockUnit.values()[random(6)] as ClockUnit;
      // Amounts reach a magnitude of 1e12. In hours that is 3.6e24 nanoseconds, beyond what a
      // number holds exactly and beyond 64 bits, hence the BigInt sum below.
      const amount = Math.trunc((random(2000) - 1000) * 10 ** random(10));
      const moved = BigInt(start.nanoOfDay) + BigInt(amount) * BigInt(unit.nanos);
      // The remainder takes the sign of its left operand, so a day is added and the remainder
      // taken again. A sum of -1 becomes DAY - 1 instead of staying negative.
      const rest = Number(((moved % BigInt(DAY)) + BigInt(DAY)) % BigInt(DAY));
      // Encodes the midnight rule: zero keeps the start, even 24:00, and a forward move that ends
      // on midnight gives DAY instead of 0.
      const expected = amount === 0 ? start.nanoOfDay : rest === 0 && amount > 0 ? DAY : rest;
      expect(start.plus(amount, unit).nanoOfDay, `${start} + ${amount} ${unit}`).toBe(expected);
    }
  });

  test('throws on 64-bit overflow and for unsupported units', () => {
    expect(() => time('10').plus(MAX_INT64, MILLIS)).toThrow('Long overflow: (9223372036854775807,1000000)');
    // The same amount that overflows in milliseconds works in hours, because whole days drop out
    // first: 9223372036854775807 leaves 7 when divided by 24, and 10 + 7 = 17.
    expect(time('10').plus(MAX_INT64, HOURS).toString()).toBe('T17');
    expect(() => time('10').plus(1, CalendarUnit.DAYS)).toThrow('Cannot find any rule');
    // The unit is required even when the amount is 0 and nothing would move.
    expect(() => time('10').plus(0, undefined as never)).toThrow('Missing unit.');
  });

  // Distances do not wrap at midnight, so 24:00 to 00:00 is a full negative day. Incomplete units
  // are cut toward zero: from 11:59:59 back to 10:00 is 1:59:59, which counts as -1 hour.
  test.each([
    ['00', '24', HOURS, 24],
    ['24', '00', NANOS, -DAY],
    ['11:59:59', '10', HOURS, -1],
  ])('from %s to %s in %s is %i', (start, end, unit, amount) => {
    expect(time(start).until(time(end), unit)).toBe(amount);
  });
});

describe('the elements of a time', () => {
  const elements = PlainTime.axis().registeredElements;
  // Values are turned into text so that numbers, decimals, units and times can share one expected
  // table.
  const readAll = (value: PlainTime) =>
    Object.fromEntries([...elements].map((element) => [element.elementName(), String(value.get(element))]));

  test('distinguish 24:00 from 00:00 where their range allows it', () => {
    const begin = {
      WALL_TIME: 'T00',
      AM_PM_OF_DAY: 'AM',
      CLOCK_HOUR_OF_AMPM: '12',
      CLOCK_HOUR_OF_DAY: '24',
      DIGITAL_HOUR_OF_AMPM: '0',
      DIGITAL_HOUR_OF_DAY: '0',
      HOUR_FROM_0_TO_24: '0',
      MINUTE_OF_HOUR: '0',
      MINUTE_OF_DAY: '0',
      SECOND_OF_MINUTE: '0',
      SECOND_OF_DAY: '0',
      MILLI_OF_SECOND: '0',
      MICRO_OF_SECOND: '0',
      NANO_OF_SECOND: '0',
      MILLI_OF_DAY: '0',
      MICRO_OF_DAY: '0',
      NANO_OF_DAY: '0',
      DECIMAL_HOUR: '0',
      DECIMAL_MINUTE: '0',
      DECIMAL_SECOND: '0',
      PRECISION: 'HOURS',
    };
    // The comparison covers every registered element, so registering another one fails here until
    // it is added to the table above.
    expect(readAll(PlainTime.MIN)).toEqual(begin);
    // Elements whose range stops before 24:00 read the same as at 00:00, which is why the minute
    // of the hour stays 0 and the clock hour stays 24. The ones overridden here can express the
    // end of the day.
    expect(readAll(PlainTime.MAX)).toEqual({
      ...begin,
      WALL_TIME: 'T24',
      HOUR_FROM_0_TO_24: '24',
      MINUTE_OF_DAY: '1440',
      SECOND_OF_DAY: '86400',
      MILLI_OF_DAY: '86400000',
      MICRO_OF_DAY: '86400000000',
      NANO_OF_DAY: '86400000000000',
      DECIMAL_HOUR: '24',
    });
  });

  test('leave the time unchanged when set to their current value', () => {
    // 24:00 is not in this list because the round trip does not hold for it: it reads as AM, and
    // setting AM on it gives T00.
    for (const value of ['15:20:30.123456789', '00:00:00.5', '12', '23:59:59.999999999'].map(time)) {
      for (const element of elements) {
        if (element.getType() === Decimal) continue; // Decimal elements are truncated to nine digits.
        expect(value.with(element, value.get(element)).toString(), element.elementName()).toBe(value.toString());
      }
    }
  });

  // A clock hour of 12 or 24 stands for hour zero of its half day or day, so 12 turns 15:20 into
  // 12:20 but 03:20 into 00:20. Setting a coarse field can keep finer digits, as with 5 ms in
  // front of the old 456789 ns, whereas PRECISION cuts them off. A finer precision than the value
  // has, such as NANOS on 10:15:30.5, changes nothing.
  test.each([
    ['15:20', PlainTime.CLOCK_HOUR_OF_AMPM, 12, 'T12:20'],
    ['03:20', PlainTime.CLOCK_HOUR_OF_AMPM, 12, 'T00:20'],
    ['03:20', PlainTime.CLOCK_HOUR_OF_DAY, 24, 'T00:20'],
    ['24', PlainTime.DIGITAL_HOUR_OF_AMPM, 5, 'T05'],
    ['24', PlainTime.AM_PM_OF_DAY, Meridiem.AM, 'T00'],
    ['00', PlainTime.AM_PM_OF_DAY, Meridiem.PM, 'T12'],
    ['10', PlainTime.HOUR_FROM_0_TO_24, 24, 'T24'],
    ['10:30', PlainTime.MINUTE_OF_DAY, 1440, 'T24'],
    ['10:00:00.123456789', PlainTime.MILLI_OF_SECOND, 5, 'T10:00:00,005456789'],
    ['10:15:30.123456789', PlainTime.PRECISION, MILLIS, 'T10:15:30,123'],
    ['10:15:30.5', PlainTime.PRECISION, MINUTES, 'T10:15'],
    ['10:15:30.5', PlainTime.PRECISION, NANOS, 'T10:15:30,500'],
    ['10:15', PlainTime.DECIMAL_MINUTE, Decimal.parse('30.5'), 'T10:30:30'],
  ])('on %s, sets %s', (start, element, value, end) => {
    expect(time(start).with<unknown>(element, value).toString()).toBe(end);
  });

  // The valid range depends on the rest of the time. Hour 24 is accepted on 10:00 but rejected on
  // 10:30, and 24:00 admits no minute other than 0. Decimal values above the range fail later,
  // with the message of the field or total they would exceed.
  test.each([
    ['24', PlainTime.MINUTE_OF_HOUR, 30, 'Value out of range: 30'],
    ['10:30', PlainTime.HOUR_FROM_0_TO_24, 24, 'Value out of range: 24'],
    ['10:00:00.5', PlainTime.SECOND_OF_DAY, 86_400, 'Value out of range: 86400'],
    ['10', PlainTime.MINUTE_OF_HOUR, null, 'Missing element value.'],
    ['10', PlainTime.DECIMAL_HOUR, Decimal.parse('24.5'), 'T24:00:00 exceeded.'],
    ['10', PlainTime.DECIMAL_HOUR, Decimal.parse('-0.5'), 'Value out of range: -0.5'],
    ['10', PlainTime.DECIMAL_MINUTE, Decimal.of(60), 'MINUTE_OF_HOUR out of range: 60'],
  ])('on %s, rejects an invalid %s', (start, element, value, message) => {
    expect(() => time(start).with<unknown>(element, value)).toThrow(message);
  });

  test('can reach 24:00 only if the finer fields are zero', () => {
    const { MINUTE_OF_DAY, MINUTE_OF_HOUR } = PlainTime;
    // A range counts as reduced when nonzero finer fields put its usual maximum out of reach: with
    // one second set, minute 1440 would lie past 24:00. The minute of the hour ends at 59 either
    // way, so it is not affected.
    expect(['10:30', '10:30:01', '24'].map((text) => time(text).hasReducedRange(MINUTE_OF_DAY))).toEqual([
      false,
      true,
      false,
    ]);
    expect(time('10:30:01').hasReducedRange(MINUTE_OF_HOUR)).toBe(false);
  });

  test('truncate decimal values unit by unit', () => {
    const hours = ['12:20', '12:20:30', '12:30', '23:59:59.999999999'].map((text) =>
      time(text).get(PlainTime.DECIMAL_HOUR),
    );
    // Each part is cut before the parts are added. For 12:20:30 the expected text equals 12 +
    // 0.333333333 + 0.00833333333, slightly less than the exact 12.341666666...
    expect(hours.map(String)).toEqual(['12.333333333', '12.34166666633', '12.5', '23.999999999577']);
  });
});

describe('operators of a time', () => {
  const { HOUR_FROM_0_TO_24, DIGITAL_HOUR_OF_DAY, MINUTE_OF_HOUR, SECOND_OF_DAY, NANO_OF_DAY } = PlainTime;
  const { MILLI_OF_SECOND, MICRO_OF_DAY, NANO_OF_SECOND } = PlainTime;

  // Lenient values may leave their range and carry over, so minute 90 counted from 23:00 gives
  // 00:30. NANO_OF_DAY at 2 * DAY ends at T24, in line with the forward rule of plus, while second
  // 0 is plainly T00. Rounding half moves a tie up (15 to 20). Floor and ceiling fill the finer
  // fields with their lowest or highest digits, and maximized stops at 23 when minutes are set.
  test.each([
    ['23', HOUR_FROM_0_TO_24.setLenient(24), 'T24'],
    ['10', DIGITAL_HOUR_OF_DAY.setLenient(-1), 'T23'],
    ['23:30', MINUTE_OF_HOUR.setLenient(90), 'T00:30'],
    ['10', SECOND_OF_DAY.setLenient(-1), 'T23:59:59'],
    ['10', SECOND_OF_DAY.setLenient(0), 'T00'],
    ['10', NANO_OF_DAY.setLenient(2 * DAY), 'T24'],
    ['10:50', MINUTE_OF_HOUR.roundedUp(15), 'T11'],
    ['10:14', MINUTE_OF_HOUR.roundedHalf(10), 'T10:10'],
    ['10:15', MINUTE_OF_HOUR.roundedHalf(10), 'T10:20'],
    ['10:19', MINUTE_OF_HOUR.roundedDown(10), 'T10:10'],
    ['10:15:30', MINUTE_OF_HOUR.atFloor(), 'T10:15'],
    ['10:15:30', HOUR_FROM_0_TO_24.atCeiling(8), 'T08:59:59,999999999'],
    ['10:00:00.123456789', MILLI_OF_SECOND.atFloor(), 'T10:00:00,123'],
    ['10:00:00.123456789', MILLI_OF_SECOND.atCeiling(), 'T10:00:00,123999999'],
    ['10:00:00.123456789', MICRO_OF_DAY.atCeiling(), 'T10:00:00,123456999'],
    ['10:00:00.123456789', NANO_OF_SECOND.atFloor(), 'T10:00:00,123456789'],
    ['24', MILLI_OF_SECOND.atCeiling(), 'T24'],
    ['10:30', HOUR_FROM_0_TO_24.maximized(), 'T23:30'],
    ['10', HOUR_FROM_0_TO_24.maximized(), 'T24'],
    ['23:59', MINUTE_OF_HOUR.incremented(), 'T24'],
  ])('adjust %s (%#)', (start, operator, end) => {
    expect(time(start).with(operator).toString()).toBe(end);
  });

  test('reject lenient clock hours and values of the wrong type', () => {
    expect(() => time('10').with(PlainTime.CLOCK_HOUR_OF_DAY.setLenient(25))).toThrow('CLOCK_HOUR_OF_DAY');
    expect(() => MINUTE_OF_HOUR.newValue('5' as never)).toThrow('Value cannot be cast to Int');
  });

  // The ratio is cut to nine digits, as 59/60 shows. Hours are divided by 24 whether or not
  // minutes are set, so 24:00 yields exactly 1.
  test.each([
    [MINUTE_OF_HOUR, '10:59', '0.983333333'],
    [HOUR_FROM_0_TO_24, '12', '0.5'],
    [HOUR_FROM_0_TO_24, '12:30', '0.5'],
    [HOUR_FROM_0_TO_24, '24', '1'],
    [NANO_OF_DAY, '00', '0'],
  ])('compute the ratio of %s at %s', (element, text, part) => {
    expect(time(text).get(element.ratio()).toString()).toBe(part);
  });
});

test('clock unit conversions truncate toward zero', () => {
  expect(HOURS.convert(-90, MINUTES)).toBe(-1);
  expect(MINUTES.convert(2, HOURS)).toBe(120);
  expect(() => NANOS.convert(MAX_INT64, SECONDS)).toThrow('Long overflow: (9223372036854775807,1000000000)');
  const items = [TimeSpan.Item.of(1, HOURS), TimeSpan.Item.of(30, MINUTES), TimeSpan.Item.of(15, SECONDS)];
  const span = { getTotalLength: () => items, isNegative: () => true } as Partial<TimeSpan> as TimeSpan;
  expect(MINUTES.convert(span)).toBe(-90);
});

test('the AM/PM element is found by its name', () => {
  expect(AmPmElement.valueOf('AM_PM_OF_DAY')).toBe(PlainTime.AM_PM_OF_DAY);
  expect(() => AmPmElement.valueOf('AM')).toThrow('No enum constant net.ridi4z.AmPmElement.AM');
});

test('coarser precisions sort first', () => {
  const { CLOCK_PRECISION, TIME_PRECISION } = PrecisionElement;
  // The first time needs only minutes and the second needs nanoseconds, so the coarser one
  // compares as smaller.
  expect(CLOCK_PRECISION.compare(time('10:30'), time('10:30:00.000000001'))).toBe(-1);
  expect(TIME_PRECISION.id).not.toBe(CLOCK_PRECISION.id);
  expect(TIME_PRECISION.getDefaultMinimum()).toBe(TimeUnit.DAYS);
});
