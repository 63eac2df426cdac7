/*
 * Checks the combination of a calendar date and a time of day. Unlike a plain time, a timestamp
 * has no 24:00: that moment becomes 00:00 of the next day, and whatever overflows the time carries
 * into the date. Fixed tables cover clamping, incomplete units and operators. Random runs compare
 * the results with Date, with BigInt sums, or with the timestamp's own plus and until, using a
 * repeatable number sequence. The timestamp helper builds the inputs from ISO-like text.
 */
import { describe, expect, test } from 'vitest';
import { CalendarUnit } from '#chrono/CalendarUnit.ts';
import { ClockUnit } from '#chrono/ClockUnit.ts';
import { IsoDuration } from '#chrono/IsoDuration.ts';
import { Month } from '#chrono/Month.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { PlainTimestamp } from '#chrono/PlainTimestamp.ts';
import { Weekcycle } from '#chrono/Weekcycle.ts';
import { Weekday } from '#chrono/Weekday.ts';
import { Weekmodel } from '#chrono/Weekmodel.ts';
import { Decimal } from '#core/Decimal.ts';
import { randomNumbers } from '../../random.ts';

const { YEARS, MONTHS, WEEKS, DAYS } = CalendarUnit;
const { HOURS, MINUTES, SECONDS, NANOS } = ClockUnit;

/** Parses a string such as "2024-02-29T17", "2024-02-29T17:45" or "2024-02-29T17:45:30.5". */
function timestamp(text: string): PlainTimestamp {
  const [date = '', time = ''] = text.split('T');
  // The hyphen is the separator, so this helper cannot read a year with a leading minus sign.
  const [year, month, day] = date.split('-').map(Number) as [number, number, number];
  const [hour, minute = 0, seconds = 0] = time.split(':').map(Number) as [number, number?, number?];
  const second = Math.trunc(seconds);
  // Rounds because the fraction left by the subtraction may be slightly off; 30.5 gives second 30
  // and 500,000,000 ns.
  return PlainDate.of(year, month, day).at(PlainTime.of(hour, minute, second, Math.round((seconds - second) * 1e9)));
}

describe('a timestamp', () => {
  // The end of 29 February 2012 is 1 March. On the last supported date there is no next day to
  // move to, so the same call throws.
  test('turns 24:00 into 00:00 of the next day', () => {
    expect(PlainDate.of(2012, 2, 29).atTime(24, 0).toString()).toBe('2012-03-01T00');
    expect(PlainTimestamp.of(2012, 2, 29, 17, 45, 30).toString()).toBe('2012-02-29T17:45:30');
    expect(() => PlainDate.MAX.atTime(24, 0)).toThrow('Result beyond boundaries of time axis.');
    expect(() => PlainTimestamp.of(null as never, PlainTime.MIN)).toThrow('Missing date.');
  });

  test('matches Date for random instants and offsets', () => {
    const random = randomNumbers();
    for (let i = 0; i < 20_000; i++) {
      // Two draws are combined because one draw has fewer than 31 bits. The result spans ±2^42 ms,
      // about 139 years on either side of 1970.
      const millis = (random(2 ** 30) - 2 ** 29) * 2 ** 13 + random(2 ** 13);
      // Whole minutes from -12 to +12 hours, in seconds.
      const offset = random(1441) * 60 - 43_200;
      // The nanosecond must not be negative, so seconds are floored and the rest is brought into 0
      // to 999 ms. For -1 ms this gives posixTime -1 and 999,000,000 ns.
      const ut = { posixTime: Math.floor(millis / 1000), nanosecond: (((millis % 1000) + 1000) % 1000) * 1e6 };
      const actual = PlainTimestamp.from(ut, { integralAmount: offset, fractionalAmount: 0 });
      const fields = [
        actual.getYear(),
        actual.getMonth(),
        actual.getDayOfMonth(),
        actual.getHour(),
        actual.getMinute(),
      ];
      // The offset is added to the instant and the UTC getters are read, so the time zone of the
      // machine has no influence.
      const platform = new Date(millis + offset * 1000);
      const date = [platform.getUTCFullYear(), platform.getUTCMonth() + 1, platform.getUTCDate()];
      expect([...fields, actual.getSecond(), actual.getNanosecond()]).toEqual([
        ...date,
        platform.getUTCHours(),
        platform.getUTCMinutes(),
        platform.getUTCSeconds(),
        platform.getUTCMilliseconds() * 1e6,
      ]);
    }
    expect(PlainTimestamp.from({ posixTime: -1, nanosecond: 0 }).toString()).toBe('1969-12-31T23:59:59');
  });
});

describe('timestamp arithmetic', () => {
  // A month added to 31 January is clamped to 29 February, or moves on to 1 March with
  // nextValidDate. Weekcycle.YEARS keeps the week and weekday: 2020-12-31 is the Thursday of week
  // 53, and as 2021 has 52 weeks the result is the Thursday of week 52.
  test.each([
    ['2016-01-31T10', 1, MONTHS, '2016-02-29T10'],
    ['2016-01-31T10', 1, MONTHS.nextValidDate(), '2016-03-01T10'],
    ['2020-12-31T10', 1, Weekcycle.YEARS, '2021-12-30T10'],
    ['2024-05-15T23', 90, MINUTES, '2024-05-16T00:30'],
    ['2024-05-15T23', 1, HOURS, '2024-05-16T00'],
    ['2024-05-15T00', -1, NANOS, '2024-05-14T23:59:59,999999999'],
    ['2024-05-15T00:30', -25, HOURS, '2024-05-13T23:30'],
  ])('%s plus %i %s is %s', (start, amount, unit, end) => {
    expect(timestamp(start).plus(amount, unit).toString()).toBe(end);
  });

  // Only completed units count, and the time of day decides the last one: 12:00 to 08:00 the next
  // day is 20 hours but 0 days. Backward distances follow the same rule, so one hour short of a
  // month is 0, not -1. For week years, 2020-01-01 is the Wednesday of week 1, and the matching
  // Wednesday of 2021 is 6 January.
  test.each([
    ['2020-01-01T12', '2020-01-02T08', DAYS, 0],
    ['2020-01-01T12', '2020-01-02T08', HOURS, 20],
    ['2020-01-15T10', '2020-02-15T09', MONTHS, 0],
    ['2020-01-15T10', '2020-02-15T10', MONTHS, 1],
    ['2020-02-15T10', '2020-01-15T11', MONTHS, 0],
    ['2020-01-15T10', '2020-01-30T09', WEEKS, 2],
    ['2020-01-31T10', '2020-02-29T09', MONTHS.atEndOfMonth(), 0],
    ['2020-01-31T10', '2020-02-29T11', MONTHS.atEndOfMonth(), 1],
    ['2020-06-15T10', '2018-06-15T11', YEARS, -1],
    ['2020-01-01T12', '2021-01-06T11', Weekcycle.YEARS, 0],
    ['2020-01-01T12', '2021-01-06T12', Weekcycle.YEARS, 1],
    ['2020-03-04T12', '2022-05-18T11', Weekcycle.YEARS, 2],
    ['2020-01-01T10:30', '2020-01-01T09', HOURS, -1],
    ['2020-01-01T10:00:00.5', '2020-01-02T10', SECONDS, 86_399],
  ])('from %s to %s in %s is %i', (start, end, unit, amount) => {
    expect(timestamp(start).until(timestamp(end), unit)).toBe(amount);
  });

  // A signed 64-bit count of nanoseconds covers about 292 years, so 1600 to 1892 just fits and one
  // more year overflows. The same distance in microseconds is far from the limit. The results are
  // bigint here, as they exceed what a number holds exactly.
  test('measures distances up to the 64-bit limit', () => {
    const [start, end] = [timestamp('1600-01-01T00'), timestamp('1892-01-01T00')];
    expect(start.until(end, NANOS)).toBe(BigInt(Date.UTC(1892) - Date.UTC(1600)) * 1_000_000n);
    expect(() => start.until(end.plus(1, YEARS), NANOS)).toThrow('Long overflow');
    expect(end.plus(1, YEARS).until(start, ClockUnit.MICROS)).toBe(BigInt(Date.UTC(1600) - Date.UTC(1893)) * 1000n);
  });

  test('matches BigInt arithmetic when adding and measuring', () => {
    const random = randomNumbers();
    const nanosOf = ({ calendarDate, wallTime }: PlainTimestamp) =>
      BigInt(calendarDate.daysSinceUTC) * 86_400_000_000_000n + BigInt(wallTime.nanoOfDay);
    for (let i = 0; i < 20_000; i++) {
      // The date is given by year and day of year. Stopping at 365 keeps it valid in years that
      // are not leap years.
      const start = PlainDate.of(1900 + random(200), 1 + random(365)).at(
        PlainTime.createFromNanos(random(86_400) * 1e9),
      );
      const unit = ClockUnit.values()[random(6)] as ClockUnit;
      const amount = (random(2000) - 1000) * 10 ** random(unit === HOURS ? 4 : 10);
      const end = start.plus(amount, unit);
      expect(nanosOf(end) - nanosOf(start)).toBe(BigInt(amount) * BigInt(unit.nanos));
      expect(start.until(end, unit)).toBe(amount);
      if (amount === 0) continue;
      const sign = Math.sign(amount);
      // Moving the end one nanosecond back toward the start leaves the last unit incomplete, so
      // the count drops by one. A zero amount has no direction and is skipped above.
      expect(start.until(end.plus(-sign, NANOS), unit)).toBe(amount - sign);
    }
  });
});

// The same 40 days split differently by start: June has 30 days, leaving 10, while February 2024
// has 29, leaving 11. For 399 days from 2020-01-31, a year takes 366, a month clamped to 28
// February takes 28, and 5 remain. The negative case is 86,400 + 13,600 seconds.
test('a duration is normalized relative to a date or timestamp', () => {
  const days = IsoDuration.of(40, DAYS);
  expect(String(PlainDate.of(2024, 6, 1).normalize(days))).toBe('P1M10D');
  expect(String(PlainDate.of(2024, 2, 1).normalize(days))).toBe('P1M11D');
  expect(String(PlainDate.of(2020, 1, 31).normalize(IsoDuration.of(399, DAYS)))).toBe('P1Y1M5D');
  expect(String(timestamp('2024-05-31T12').normalize(IsoDuration.of(-100_000, SECONDS)))).toBe('-P1DT3H46M40S');
  expect(() => PlainDate.MAX.normalize(days)).toThrow('Result beyond boundaries of time axis.');
});

test('adding the measured calendar units never overshoots the end, and one more always does', () => {
  const random = randomNumbers();
  // Days stop at 28, because a month that ends on a clamped day reaches the end without counting as complete.
  const randomTimestamp = () => PlainTimestamp.of(1990 + random(20), 1 + random(12), 1 + random(28), random(24), 0);
  for (let i = 0; i < 5000; i++) {
    const [start, end] = [randomTimestamp(), randomTimestamp()];
    // Multiplying by the sign makes a positive comparison mean "past the end" in both directions.
    const sign = start.isAfter(end) ? -1 : 1;
    for (const unit of CalendarUnit.values()) {
      const amount = Number(start.until(end, unit));
      const reached = start.plus(amount, unit).compareTo(end) * sign;
      const beyond = start.plus(amount + sign, unit).compareTo(end) * sign;
      if (reached > 0 || beyond <= 0) expect.fail(`${start} to ${end}: ${amount} ${unit}`);
    }
  }
});

describe('the elements of a timestamp', () => {
  test.each([
    ['2020-01-31T10:30', PlainDate.MONTH_AS_NUMBER, 2, '2020-02-29T10:30'],
    ['2020-01-31T10:30', PlainTime.CLOCK_HOUR_OF_DAY, 24, '2020-01-31T00:30'],
    ['2020-01-31T10:30', PlainTime.DECIMAL_HOUR, Decimal.parse('12.5'), '2020-01-31T12:30'],
    ['2020-01-31T10:30', PlainTime.PRECISION, HOURS, '2020-01-31T10'],
    ['2020-01-31T10:30', Weekmodel.ISO.localDayOfWeek(), Weekday.MONDAY, '2020-01-27T10:30'],
  ])('on %s, sets %s', (start, element, value, end) => {
    expect(timestamp(start).with<unknown>(element, value).toString()).toBe(end);
  });

  // 24:00 is rejected here in each form, although a plain time of 10:00 accepts hour 24. isValid
  // answers false without throwing, while with throws.
  test.each([
    [PlainTime.WALL_TIME, PlainTime.MAX, 'Out of range: T24'],
    [PlainTime.HOUR_FROM_0_TO_24, 24, 'Out of range: 24'],
    [PlainTime.SECOND_OF_DAY, 86_400, 'Out of range: 86400'],
    [PlainTime.DECIMAL_HOUR, Decimal.of(24), 'Out of range: 24'],
    [PlainTime.MINUTE_OF_HOUR, null, 'Missing element value.'],
    [PlainDate.DAY_OF_MONTH, 30, 'DAY_OF_MONTH exceeds month length'],
  ])('reject setting %s to %s', (element, value, message) => {
    const start = timestamp('2023-02-10T10');
    expect(start.isValid<unknown>(element, value)).toBe(false);
    expect(() => start.with<unknown>(element, value)).toThrow(message);
  });

  // Day 32 of January and nanosecond -1 carry into the date, but clock hour 24 is hour zero of the
  // same day. YEAR_OF_WEEKDATE starts on the Monday of week 1, which for 2020 is 30 December 2019.
  // setToNext and setToPrevious look for a strictly later or earlier match, whereas
  // setToNextOrSame may stay. A target of 24:00 lands on 00:00 of the following day, so looking
  // back for it from 1 March 00:00 gives that very moment.
  test.each([
    ['2020-01-15T10', PlainDate.DAY_OF_MONTH.setLenient(32), '2020-02-01T10'],
    ['2020-01-15T10', PlainDate.MONTH_OF_YEAR.setLenient(Month.JUNE), '2020-06-15T10'],
    ['2020-01-15T10', PlainTime.NANO_OF_DAY.setLenient(-1), '2020-01-14T23:59:59,999999999'],
    ['2020-01-15T10:30', PlainTime.CLOCK_HOUR_OF_DAY.setLenient(24), '2020-01-15T00:30'],
    ['2020-01-15T00:30', PlainTime.CLOCK_HOUR_OF_DAY.setLenient(5), '2020-01-15T05:30'],
    ['2020-01-15T10:50', PlainTime.MINUTE_OF_HOUR.roundedUp(15), '2020-01-15T11'],
    ['2020-01-15T10:30', PlainDate.YEAR.atCeiling(), '2020-12-31T23:59:59,999999999'],
    ['2020-01-15T10:30', PlainDate.YEAR_OF_WEEKDATE.atFloor(), '2019-12-30T00'],
    ['2020-01-15T10:30', PlainDate.DAY_OF_WEEK.setToNext(Weekday.MONDAY), '2020-01-20T10:30'],
    ['2020-01-15T10:30', PlainDate.WEEKDAY_IN_MONTH.setToLast(Weekday.FRIDAY), '2020-01-31T10:30'],
    ['2020-01-15T10:30', PlainTime.HOUR_FROM_0_TO_24.incremented(), '2020-01-15T11:30'],
    ['2024-03-01T10', PlainTime.WALL_TIME.setToNext(PlainTime.of(10)), '2024-03-02T10'],
    ['2024-03-01T10', PlainTime.WALL_TIME.setToNextOrSame(PlainTime.of(10)), '2024-03-01T10'],
    ['2024-03-01T10', PlainTime.WALL_TIME.setToNext(PlainTime.of(9)), '2024-03-02T09'],
    ['2024-03-01T10', PlainTime.WALL_TIME.setToPrevious(PlainTime.of(11)), '2024-02-29T11'],
    ['2024-03-01T10', PlainTime.WALL_TIME.setToNext(PlainTime.MAX), '2024-03-02T00'],
    ['2024-03-01T00', PlainTime.WALL_TIME.setToPrevious(PlainTime.MAX), '2024-03-01T00'],
    ['2024-03-01T00', PlainTime.WALL_TIME.setToPrevious(PlainTime.MIN), '2024-02-29T00'],
    ['2024-03-01T23:45', PlainTime.WALL_TIME.roundedToFullHour(), '2024-03-02T00'],
    ['2024-03-01T10:29:59', PlainTime.WALL_TIME.roundedToFullHour(), '2024-03-01T10'],
    ['2020-01-15T23:30', PlainTime.HOUR_FROM_0_TO_24.incremented().onTimestamp(), '2020-01-16T00:30'],
    ['2024-03-01T23:59', PlainTime.WALL_TIME.setToNextFullMinute(), '2024-03-02T00'],
  ])('adjust %s with operators (%#)', (start, operator, end) => {
    expect(timestamp(start).with(operator).toString()).toBe(end);
  });
});

// The maximum stops one nanosecond before 24:00, since 24:00 would belong to a day after the last
// date.
test('MIN and MAX are the first and last nanosecond of all dates', () => {
  expect(String(PlainTimestamp.MIN)).toBe('-999999999-01-01T00');
  expect(String(PlainTimestamp.MAX)).toBe('+999999999-12-31T23:59:59,999999999');
});
