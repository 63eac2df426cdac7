/*
 * Checks creation, comparison, arithmetic, element access and adjusting operators of a calendar
 * date. Most tests are tables that start from a date in text form, apply one operation and compare
 * the printed result. Two loops cover more ground: one compares 150,000 consecutive days with the
 * platform's Date, the other checks on random pairs that measuring a distance and adding it back
 * fit together. Recurring themes are what happens when a month is too short for a day, and what
 * happens at the last supported date, in the year 999,999,999.
 */
import { describe, expect, test } from 'vitest';
import { CalendarUnit } from '#chrono/CalendarUnit.ts';
import { CalendarDays } from '#chrono/engine/CalendarDays.ts';
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import { Month } from '#chrono/Month.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { PlainTime } from '#chrono/PlainTime.ts';
import { Quarter } from '#chrono/Quarter.ts';
import { Weekcycle } from '#chrono/Weekcycle.ts';
import { Weekday } from '#chrono/Weekday.ts';
import { Weekmodel } from '#chrono/Weekmodel.ts';
import { MAX_INT64 } from '#core/Int64.ts';
import { randomNumbers } from '../../random.ts';

const { YEARS, QUARTERS, MONTHS, WEEKS, DAYS } = CalendarUnit;
const { MONDAY, TUESDAY, THURSDAY, SATURDAY, SUNDAY } = Weekday;

/** Parses a string such as "2024-02-29", with an optional sign. */
function date(text: string): PlainDate {
  // Text that does not match leaves the fields undefined, so NaN reaches PlainDate.of. The sign
  // belongs to the year alone.
  const [, year, month, day] = /^([+-]?\d+)-(\d+)-(\d+)$/.exec(text) ?? [];
  return PlainDate.of(Number(year), Number(month), Number(day));
}

describe('a date', () => {
  test.each([
    [() => PlainDate.of(2024, Month.FEBRUARY, 29), '2024-02-29'],
    [() => PlainDate.of(2024, 366), '2024-12-31'],
    [() => PlainDate.of(2024, 60), '2024-02-29'],
    [() => PlainDate.of(2020, 53, THURSDAY), '2020-12-31'],
    [() => PlainDate.of(2020, 1, MONDAY), '2019-12-30'],
    [() => PlainDate.of(0, EpochDays.UTC), '1972-01-01'],
    [() => PlainDate.of(0, EpochDays.UNIX), '1970-01-01'],
    [() => PlainDate.of(1, EpochDays.RATA_DIE), '0001-01-01'],
    [() => PlainDate.of(2_441_318, EpochDays.JULIAN_DAY_NUMBER), '1972-01-01'],
    [() => PlainDate.of(-44, 3, 15), '-0044-03-15'],
    [() => PlainDate.of(10_000, 1, 1), '+10000-01-01'],
    [() => PlainDate.from({ posixTime: -1, nanosecond: 999_999_999 }, null), '1969-12-31'],
    [
      () => PlainDate.from({ posixTime: -1, nanosecond: 999_999_999 }, { integralAmount: 0, fractionalAmount: 5e8 }),
      '1970-01-01',
    ],
    [
      () => PlainDate.from({ posixTime: 72_000, nanosecond: 0 }, { integralAmount: 28_800, fractionalAmount: 0 }),
      '1970-01-02',
    ],
  ])('can be created by each factory method (%#)', (make, text) => {
    // The types of the arguments decide the meaning: year and day of year, year with ISO week and
    // weekday, or a number counted from an epoch. Week 1 of 2020 starts on 2019-12-30. For
    // instants, the offset is added before the day is taken: 72,000 + 28,800 = 100,800 seconds,
    // which is past the 86,400 of the first day.
    expect(make().toString()).toBe(text);
  });

  test.each([
    [() => PlainDate.of(2023, 2, 29), 'DAY_OF_MONTH exceeds month length in given year: 2023-02-29'],
    [() => PlainDate.of(2024, 2.5, 1), 'MONTH out of range: 2.5'],
    [() => PlainDate.of(2023, 366), 'Day of year out of range: 366'],
    [() => PlainDate.of(2023, 0), 'Day of year out of range: 0'],
    [() => PlainDate.of(1_000_000_000, 40), 'YEAR out of range: 1000000000'],
    [() => PlainDate.of(2021, 53, MONDAY), 'WEEK_OF_YEAR (ISO) out of range: 53'],
    [() => PlainDate.of(365_241_779_742, EpochDays.UTC), 'Year out of range: 1000000000'],
    [() => PlainDate.of(Number.NaN, EpochDays.UTC), 'Year out of range: NaN'],
    [() => PlainDate.of(1.5, EpochDays.UNIX), 'Year out of range'],
  ])('is rejected if it does not exist (%#)', (make, message) => {
    // Each row holds a function, so the exception is thrown inside expect and not while the table
    // is built.
    expect(make).toThrow(message);
  });

  test('matches Date on every day of four hundred years', () => {
    for (let day = -110_000; day < 40_000; day++) {
      const platform = new Date(day * 86_400_000);
      const actual = PlainDate.of(day, EpochDays.UNIX);
      // Sunday is 7 in this enum but 0 in getUTCDay, hence the remainder.
      const fields = [actual.getYear(), actual.getMonth(), actual.getDayOfMonth(), actual.dayOfWeek.value % 7];
      const expected = [
        platform.getUTCFullYear(),
        platform.getUTCMonth() + 1,
        platform.getUTCDate(),
        platform.getUTCDay(),
      ];
      if (String(fields) !== String(expected) || actual.daysSinceUTC !== day - 730) expect(fields).toEqual(expected);
    }
  });

  test('compares by field, and cannot step past the maximum', () => {
    expect(date('2024-03-05').compareTo(date('2023-03-05'))).toBe(1);
    // The result is the difference of the first unequal field, here month 1 - 3 = -2. Callers may
    // rely on its sign only.
    expect(date('2024-01-31').compareTo(date('2024-03-01'))).toBe(-2);
    expect(date('2024-01-31').equals(PlainDate.of(2024, 31))).toBe(true);
    expect(date('1972-01-01').hashCode()).toBe(0);
    // The axis signals its end with null, whereas the arithmetic below throws.
    expect(PlainDate.axis().stepForward(PlainDate.MAX)).toBeNull();
    expect(PlainDate.axis().stepBackwards(PlainDate.MAX)?.toString()).toBe('+999999999-12-30');
  });
});

describe('date arithmetic', () => {
  test.each([
    ['2024-01-31', 1, MONTHS, '2024-02-29'],
    ['2024-01-31', 1, MONTHS.nextValidDate(), '2024-03-01'],
    ['2024-01-31', 1, MONTHS.atEndOfMonth(), '2024-02-29'],
    ['2024-01-31', 1, MONTHS.withCarryOver(), '2024-03-02'],
    ['2024-01-31', 1, MONTHS.keepingEndOfMonth(), '2024-02-29'],
    ['2024-04-30', 1, MONTHS.keepingEndOfMonth(), '2024-05-31'],
    ['2024-04-30', 1, MONTHS.withJodaMetric(), '2024-05-30'],
    ['2024-01-15', 1, MONTHS.atEndOfMonth(), '2024-02-29'],
    ['2024-03-31', -1, MONTHS.withCarryOver(), '2024-03-02'],
    ['2024-02-29', 1, YEARS, '2025-02-28'],
    ['2024-11-30', 1, QUARTERS, '2025-02-28'],
    ['2024-12-31', 1, DAYS, '2025-01-01'],
    ['2024-03-01', -1, DAYS, '2024-02-29'],
    ['2024-03-28', 1, DAYS, '2024-03-29'],
    ['2024-01-01', -52, WEEKS, '2023-01-02'],
    ['1600-02-29', 1, CalendarUnit.CENTURIES, '1700-02-28'],
    ['2020-12-31', 1, Weekcycle.YEARS, '2021-12-30'],
    ['2020-12-31', 6, Weekcycle.YEARS, '2026-12-31'],
  ])('adds to %s: %i %s', (start, amount, unit, end) => {
    // January 31 plus one month asks for February 31, and each variant resolves that differently:
    // back to 29, on to March 1, or over by two days to March 2. keepingEndOfMonth moves the last
    // day of April to the last day of May, while atEndOfMonth goes to the end of the month from
    // any day. Week-based years keep the week and weekday, and week 53 of 2020 becomes week 52 in
    // 2021.
    expect(date(start).plus(amount, unit).toString()).toBe(end);
  });

  test('throws for an invalid day or an out-of-range result', () => {
    expect(() => date('2024-01-31').plus(1, MONTHS.unlessInvalid())).toThrow('Day of month out of range: 2024-02-31');
    expect(() => DAYS.atEndOfMonth()).toThrow('Original unit is not month-based: DAYS');
    for (const [unit, amount] of [
      [DAYS, 1],
      [MONTHS, 1],
      [YEARS, 2 ** 40],
      [DAYS, 2n ** 60n],
    ] as const) {
      // The second argument names the failing pair, since all pairs share one test. Amounts may be
      // numbers or bigints.
      expect(() => PlainDate.MAX.plus(amount, unit), `${amount} ${unit}`).toThrow(/beyond boundaries|Out of range/);
    }
    // Weeks are converted to days by multiplying by 7, and that product no longer fits in 64 bits.
    // The error is thrown before any date is calculated.
    expect(() => PlainDate.MAX.plus(MAX_INT64, WEEKS)).toThrow('Long overflow: (9223372036854775807,7)');
    expect(() => date('2024-01-01').plus(0.5, DAYS)).toThrow('Not a whole number: 0.5');
    expect(() => PlainDate.MAX.plus(CalendarDays.ONE)).toThrow('Out of range: 365241779742');
  });

  test.each([
    ['2020-01-31', '2020-02-29', MONTHS, 0],
    ['2020-01-31', '2020-02-29', MONTHS.atEndOfMonth(), 1],
    ['2020-01-30', '2020-02-29', MONTHS.withJodaMetric(), 1],
    ['2020-03-31', '2020-02-29', MONTHS, -1],
    ['2019-06-15', '2020-06-14', YEARS, 0],
    ['2020-06-15', '2019-06-16', YEARS, 0],
    ['2024-02-28', '2024-03-13', WEEKS, 2],
    ['2020-01-01', '2021-01-06', Weekcycle.YEARS, 1],
    ['2020-01-01', '2021-01-05', Weekcycle.YEARS, 0],
    ['2021-01-06', '2020-01-01', Weekcycle.YEARS, -1],
  ])('from %s to %s in %s is %i', (start, end, unit, amount) => {
    // Only complete units count, with a sign for direction. From January 31 to February 29 is 0
    // months by default, although adding one month leads there; the end-of-month variant counts 1.
    // A week-based year is complete when week and weekday are reached: 2020-01-01 is a Wednesday
    // in week 1, and so is 2021-01-06.
    expect(date(start).until(date(end), unit)).toBe(amount);
  });

  test('adding the measured amount never overshoots the end', () => {
    const random = randomNumbers();
    for (let i = 0; i < 5000; i++) {
      const [start, end] = [random(80_000), random(80_000)].map((day) => PlainDate.of(day - 40_000, EpochDays.UTC));
      for (const unit of CalendarUnit.values()) {
        const amount = Number(start?.until(end as PlainDate, unit));
        const reached = start?.plus(amount, unit);
        // One more unit in the direction of travel, which is backwards if the start is the later
        // date.
        const next = start?.plus(amount + (start.isAfter(end as PlainDate) ? -1 : 1), unit);
        // Sorted so that the two checks below work for both directions.
        const [first, last] = [start, end].sort((a, b) => a?.compareTo(b as PlainDate) ?? 0);
        expect(reached?.isBefore(first as PlainDate) || reached?.isAfter(last as PlainDate)).toBe(false);
        // Landing exactly on the end is allowed. Shortening a day to fit the month can make one
        // more unit hit the end even though until did not count it.
        expect(next?.isAfter(first as PlainDate) && next.isBefore(last as PlainDate)).toBe(false);
      }
    }
  });
});

describe('the elements of a date', () => {
  test.each([
    ['2024-01-31', PlainDate.MONTH_AS_NUMBER, 2, '2024-02-29'],
    ['2024-02-29', PlainDate.YEAR, 2023, '2023-02-28'],
    ['2024-01-31', PlainDate.MONTH_OF_YEAR, Month.JUNE, '2024-06-30'],
    ['2024-01-31', PlainDate.QUARTER_OF_YEAR, Quarter.Q2, '2024-04-30'],
    ['2024-01-03', PlainDate.DAY_OF_WEEK, SUNDAY, '2024-01-07'],
    ['2024-01-03', PlainDate.DAY_OF_WEEK, MONDAY, '2024-01-01'],
    ['2024-05-17', PlainDate.DAY_OF_QUARTER, 91, '2024-06-30'],
    ['2024-05-17', PlainDate.DAY_OF_YEAR, 366, '2024-12-31'],
    ['2023-02-01', PlainDate.WEEKDAY_IN_MONTH, 3, '2023-02-15'],
    ['2020-12-31', PlainDate.YEAR_OF_WEEKDATE, 2021, '2021-12-30'],
    ['2018-12-31', PlainDate.YEAR_OF_WEEKDATE, 2018, '2018-01-01'],
    ['2024-05-17', EpochDays.MODIFIED_JULIAN_DATE, 41_317, '1972-01-01'],
  ])('on %s, sets %s', (start, element, value, end) => {
    // A day that the new month or year lacks is reduced to its last day. Setting a weekday stays
    // within the Monday-based week, so from Wednesday, January 3, Sunday is the 7th and Monday the
    // 1st.
    expect(date(start).with<unknown>(element, value).toString()).toBe(end);
    // Every value set must also be readable from the resulting date.
    expect(date(end).get<unknown>(element)).toBe(value);
  });

  test.each([
    ['2024-02-10', PlainDate.DAY_OF_YEAR, 41, 366],
    ['2024-02-10', PlainDate.DAY_OF_QUARTER, 41, 91],
    ['2023-05-10', PlainDate.DAY_OF_QUARTER, 40, 91],
    ['2023-11-10', PlainDate.DAY_OF_QUARTER, 41, 92],
    ['2024-02-01', PlainDate.WEEKDAY_IN_MONTH, 1, 5],
    ['2023-02-01', PlainDate.WEEKDAY_IN_MONTH, 1, 4],
    ['2024-02-10', PlainDate.DAY_OF_MONTH, 10, 29],
    ['2027-01-03', PlainDate.YEAR_OF_WEEKDATE, 2026, 999_999_999],
    ['999999999-12-28', PlainDate.DAY_OF_WEEK, TUESDAY, Weekday.FRIDAY],
  ])('on %s, %s is %s with a maximum of %s', (text, element, value, maximum) => {
    expect(date(text).get<unknown>(element)).toBe(value);
    // Maxima depend on the date. The first quarter has 31 + 29 + 31 = 91 days in 2024, and
    // February 2024 has five Thursdays because it starts on one and has 29 days. In the last
    // supported week, Friday is the maximum because the time axis ends there.
    expect(date(text).getMaximum<unknown>(element)).toBe(maximum);
  });

  test('reject out-of-range and null values', () => {
    // That Saturday would fall in the year 1,000,000,000. One week earlier, the same weekday is
    // still within range.
    expect(date('999999999-12-28').isValid(PlainDate.DAY_OF_WEEK, SATURDAY)).toBe(false);
    expect(date('999999999-12-20').isValid(PlainDate.DAY_OF_WEEK, SATURDAY)).toBe(true);
    // February 2023 has only four Wednesdays, and `with` rejects a fifth. The operator
    // WEEKDAY_IN_MONTH.setTo is lenient instead and moves into the next month.
    expect(() => date('2023-02-01').with(PlainDate.WEEKDAY_IN_MONTH, 5)).toThrow('Out of range: 5');
    expect(() => date('2023-02-01').with(PlainDate.MONTH_AS_NUMBER, 13)).toThrow('Invalid month: 13');
    expect(() => date('2023-02-01').with(PlainDate.MONTH_OF_YEAR, null)).toThrow('Missing element value.');
    expect(() => date('2023-02-01').with(PlainDate.YEAR_OF_WEEKDATE, 1e9)).toThrow('YEAR out of range: 1000000000');
  });
});

describe('operators of a date', () => {
  const { YEAR, MONTH_OF_YEAR, QUARTER_OF_YEAR, DAY_OF_WEEK, DAY_OF_MONTH, WEEKDAY_IN_MONTH } = PlainDate;
  const { JANUARY, FEBRUARY } = Month;

  test.each([
    ['2024-01-31', MONTH_OF_YEAR.setToNext(FEBRUARY), '2024-02-29'],
    ['2024-01-31', MONTH_OF_YEAR.setToNext(JANUARY), '2025-01-31'],
    ['2024-01-31', MONTH_OF_YEAR.setToNextOrSame(JANUARY), '2024-01-31'],
    ['2024-02-15', QUARTER_OF_YEAR.setToNext(Quarter.Q3), '2024-08-15'],
    ['2024-05-15', DAY_OF_WEEK.setToPrevious(MONDAY), '2024-05-13'],
    ['2024-05-13', DAY_OF_WEEK.setToPrevious(MONDAY), '2024-05-06'],
    ['2024-05-13', DAY_OF_WEEK.setToPreviousOrSame(MONDAY), '2024-05-13'],
    ['2024-05-15', DAY_OF_WEEK.setToPreviousOrSame(SUNDAY), '2024-05-12'],
    ['2024-05-15', Weekmodel.of(SUNDAY, 1).localDayOfWeek().setToNext(SUNDAY), '2024-05-19'],
    ['2024-05-15', WEEKDAY_IN_MONTH.setToFirst(MONDAY), '2024-05-06'],
    ['2024-05-15', WEEKDAY_IN_MONTH.setToLast(Weekday.FRIDAY), '2024-05-31'],
    ['2024-05-15', WEEKDAY_IN_MONTH.setTo(5, MONDAY), '2024-06-03'],
    ['2024-05-15', WEEKDAY_IN_MONTH.setTo(0, MONDAY), '2024-04-29'],
    ['2023-02-10', WEEKDAY_IN_MONTH.setToLast(THURSDAY), '2023-02-23'],
    ['2024-05-17', YEAR.atFloor(), '2024-01-01'],
    ['2024-05-17', YEAR.atCeiling(2023), '2023-12-31'],
    ['2024-05-17', QUARTER_OF_YEAR.atCeiling(), '2024-06-30'],
    ['2024-05-17', DAY_OF_MONTH.maximized(), '2024-05-31'],
    ['2024-05-17', DAY_OF_MONTH.setLenient(32), '2024-06-01'],
    ['2024-05-17', YEAR.roundedDown(10), '2020-05-17'],
    ['2021-01-01', PlainDate.YEAR_OF_WEEKDATE.incremented(), '2021-12-31'],
    ['2021-01-04', PlainDate.YEAR_OF_WEEKDATE.decremented(), '2019-12-30'],
  ])('adjust %s (%#)', (start, operator, end) => {
    // setToNext and setToPrevious always move, even if the value already matches, so January leads
    // to the next January; the OrSame forms stay. Counting the fifth Monday of May 2024 past the
    // 27th gives June 3, and the Monday numbered 0 is the one before the first. Week-based years
    // can differ from the calendar year: 2021-01-01 belongs to 2020, so one step up ends in 2021.
    expect(date(start).with(operator).toString()).toBe(end);
  });

  test('throw on a time of day, and compute ratios', () => {
    // The operator can be created and passed to any value; the failure comes when it is applied to
    // one without a date.
    expect(() => PlainTime.MIN.with(DAY_OF_WEEK.setToNext(MONDAY))).toThrow(
      'setToNext()-operation not supported on: DAY_OF_WEEK',
    );
    expect(() => PlainTime.MIN.with(WEEKDAY_IN_MONTH.setToFirst(MONDAY))).toThrow('Rule not found for ordinal');
    // The ratio counts from the minimum: (16 - 1) / 31, where 31 is the number of days in May.
    expect(date('2024-05-16').get(DAY_OF_MONTH.ratio()).toString()).toBe('0.483870968');
  });
});

test('months, quarters and weekdays wrap around and match their dates', () => {
  // The extreme 32-bit amounts show that rolling is a true modulo. 2147483647 leaves 7, so January
  // becomes August; -2147483648 leaves -8, which equals 4 steps forward, so it becomes May.
  expect([Month.JANUARY.previous(), Month.JANUARY.roll(2 ** 31 - 1), Month.JANUARY.roll(-(2 ** 31))]).toEqual([
    Month.DECEMBER,
    Month.AUGUST,
    Month.MAY,
  ]);
  expect([Quarter.Q4.next(), SUNDAY.next(), MONDAY.previous()]).toEqual([Quarter.Q1, MONDAY, SUNDAY]);
  expect([Month.atStartOfQuarterYear(Quarter.Q3), Month.atEndOfQuarterYear(Quarter.Q1)]).toEqual([
    Month.JULY,
    Month.MARCH,
  ]);
  // Quarters, months and weekdays serve as conditions on a date and can be combined. April 1, 2024
  // is a Monday; March 31 is a Sunday in the first quarter and fails both parts of the second
  // check.
  expect(date('2024-04-01').matches(Quarter.Q2.and(Month.APRIL).and(MONDAY))).toBe(true);
  expect(date('2024-03-31').matches(Quarter.Q2.or(MONDAY))).toBe(false);
  expect(() => Month.valueOf(13)).toThrow('Out of range: 13');
  // Names must match the constant exactly, including upper case.
  expect(() => Month.valueOf('May')).toThrow('No enum constant net.ridi4z.Month.May');
  expect(() => Weekday.valueOf(2024, Month.FEBRUARY, 30)).toThrow('Day exceeds month length: 2024-02-30');
});
