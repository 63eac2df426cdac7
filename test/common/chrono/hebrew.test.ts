/*
 * Checks a lunisolar calendar whose leap years insert ADAR_I before ADAR_II, with a standard year
 * using ADAR_II for its only Adar. Conversion is compared with the platform and walked across year
 * boundaries. Arithmetic, setters, parsing and anniversaries are then checked where month lengths
 * or the leap month differ between years. Many expected values rest on the few years described
 * below, from 5783 to 5790.
 */
import { describe, expect, test } from 'vitest';
import { CommonElements } from '#chrono/calendar/CommonElements.ts';
import { HebrewAnniversary } from '#chrono/calendar/HebrewAnniversary.ts';
import { HebrewCalendar } from '#chrono/calendar/HebrewCalendar.ts';
import { HebrewMonth } from '#chrono/calendar/HebrewMonth.ts';
import { CalendarDays } from '#chrono/engine/CalendarDays.ts';
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import { Attributes } from '#chrono/format/Attributes.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { randomNumbers } from '../../random.ts';
import { noSettings, Parsed } from './Parsed.ts';

const { of, YEAR_OF_ERA, MONTH_OF_YEAR, DAY_OF_MONTH, DAY_OF_YEAR } = HebrewCalendar;
const { YEARS, MONTHS, WEEKS, DAYS } = HebrewCalendar.Unit;
const { TISHRI, HESHVAN, KISLEV, TEVET, SHEVAT, ADAR_I, ADAR_II, NISAN, AV, ELUL } = HebrewMonth;
const { CIVIL, BIBLICAL, BIBILICAL, ENUM } = HebrewMonth.Order;

// 5784 and 5787 are leap years. Heshvan has 30 days in 5783, 5785, 5787 and 5788; Kislev has 29 in 5784 and 5790.

describe('conversion', () => {
  test('agrees with the platform on random days from 1800 to 2043', () => {
    const format = new Intl.DateTimeFormat('en-u-ca-hebrew', { timeZone: 'UTC', dateStyle: 'long' });
    const random = randomNumbers();
    for (let i = 0; i < 10_000; i++) {
      // ICU 76 is a day off for a year from November 1700, 1798, 2045 and 2292.
      const day = random(89_000) - 62_000;
      const date = PlainDate.of(day, EpochDays.UNIX).transform(HebrewCalendar);
      const month = date.month === ADAR_II && !date.isLeapYear ? 'ADAR' : date.month.name.replace('_', ' ');
      expect(`${date.dayOfMonth} ${month} ${date.year}`).toBe(format.format(day * 86_400_000).toUpperCase());
      expect(date.get(EpochDays.UNIX)).toBe(day);
    }
  });

  test('converts the last and the first day of every year', () => {
    // The loop starts at 2 because the eve of year 1 is outside the calendar.
    for (let year = 2; year <= 9999; year++) {
      const eve = of(year, TISHRI, 1).minus(CalendarDays.ONE);
      expect(`${eve} ${eve.plus(CalendarDays.ONE)}`).toBe(`${of(year - 1, ELUL, 29)} ${of(year, TISHRI, 1)}`);
    }
  });

  test('covers the years 1 to 9999', () => {
    expect(PlainDate.of(-3760, 9, 7).transform(HebrewCalendar).toString()).toBe('AM-0001-TISHRI-01');
    expect(PlainDate.of(6239, 9, 25).transform(HebrewCalendar).toString()).toBe('AM-9999-ELUL-29');
    expect(HebrewCalendar.FIXED_EPOCH).toBe(-1_373_427);
    expect(() => PlainDate.of(6239, 9, 26).transform(HebrewCalendar)).toThrow('Cannot transform <1558758>');
    // This is the day before the first supported one, counted from 1 January 1972. The fixed epoch
    // counts 1 January of year 1 as day 1, which makes 1972 begin on day 719,893, and -1,373,428 -
    // 719,893 = -2,093,321.
    expect(() => new HebrewCalendar.Transformer().transform(-2_093_321)).toThrow('year=0, month=ELUL, day=29');
  });
});

test('month numbers depend on the order and on the year', () => {
  for (const leapYear of [false, true]) {
    const months = HebrewMonth.values().filter((month) => leapYear || month !== ADAR_I);
    // Nisan to Elul are the last six months in either kind of year, so moving them to the front
    // gives the biblical order.
    const fromNisan = [...months.slice(-6), ...months.slice(0, -6)];
    for (let number = 1; number <= months.length; number++) {
      expect(HebrewMonth.valueOfCivil(number, leapYear)).toBe(months[number - 1]);
      expect(HebrewMonth.valueOfBiblical(number, leapYear)).toBe(fromNisan[number - 1]);
      expect(months[number - 1].getCivilValue(leapYear)).toBe(number);
      expect(fromNisan[number - 1].getBiblicalValue(leapYear)).toBe(number);
    }
  }
  expect(HebrewCalendar.ofBiblical(2022, 9, 26).toString()).toBe('AM-2022-KISLEV-26');
  expect(HebrewCalendar.ofCivil(5783, 6, 1).month).toBe(ADAR_II);
});

test('derived fields: day and week of the year, month length, Rosh Chodesh and sabbatical year', () => {
  const passover = of(5784, NISAN, 15);
  expect([passover.dayOfYear, passover.getMaximum(DAY_OF_YEAR), passover.hashCode()]).toEqual([221, 383, 214_511]);
  // This Passover fell in April 2024, but the related year is the one in which the Hebrew year
  // began.
  expect(passover.get(CommonElements.RELATED_GREGORIAN_YEAR)).toBe(2023);
  // In blocks of seven, day 221 would be in week 32. The result is 33 because 1 Tishri 5784 was a
  // Saturday and its short week already counts as week 1.
  expect(passover.get(HebrewCalendar.WEEK_OF_YEAR)).toBe(33);
  expect([5783, 5784].map((year) => of(year, HESHVAN, 1).getMaximum(DAY_OF_MONTH))).toEqual([30, 29]);
  const days = [of(5783, TISHRI, 1), of(5783, HESHVAN, 1), of(5783, HESHVAN, 29), of(5783, HESHVAN, 30)];
  // The 30th of a month counts as well as the first of the next, but 1 Tishri does not, being the
  // new year.
  expect(days.map((date) => date.isRoshChodesh)).toEqual([false, true, false, true]);
  expect([5782, 5783].map((year) => of(year, AV, 1).isSabbaticalYear)).toEqual([true, false]);
});

describe('arithmetic', () => {
  // Month steps skip ADAR_I in a standard year and then clamp the day, so 30 Shevat 5783 leads to
  // 29 ADAR_II. The 235 months are a full 19-year cycle, 12 years of 12 months and 7 of 13. A year
  // step from 30 ADAR_I into a standard year goes back to 30 Shevat, not forward to Adar.
  test.each([
    [of(5784, AV, 1), 1, MONTHS, of(5784, ELUL, 1)],
    [of(5783, SHEVAT, 30), 1, MONTHS, of(5783, ADAR_II, 29)],
    [of(5784, SHEVAT, 30), 1, MONTHS, of(5784, ADAR_I, 30)],
    [of(5784, ELUL, 29), 1, MONTHS, of(5785, TISHRI, 29)],
    [of(5783, ADAR_II, 1), -1, MONTHS, of(5783, SHEVAT, 1)],
    [of(5785, TISHRI, 1), -13, MONTHS, of(5784, TISHRI, 1)],
    [of(5784, ADAR_I, 5), 235, MONTHS, of(5803, ADAR_I, 5)],
    [of(5784, ADAR_I, 30), 1, YEARS, of(5785, SHEVAT, 30)],
    [of(5784, ADAR_I, 30), 3, YEARS, of(5787, ADAR_I, 30)],
    [of(5783, HESHVAN, 30), 1, YEARS, of(5784, HESHVAN, 29)],
    [of(5783, SHEVAT, 24), 1, WEEKS, of(5783, ADAR_II, 1)],
  ])('%s plus %i %s', (date, amount, unit, wanted) => {
    expect(date.plus(amount, unit)).toEqual(wanted);
  });

  // A unit counts only when complete: 10 Nisan 5783 to 9 Nisan 5784 spans a leap month but is a
  // day short of 13 months. For years the month is compared before the day, so ADAR_I 20 to
  // ADAR_II 10 of the next year is a full year.
  test.each([
    [of(5783, SHEVAT, 10), of(5783, NISAN, 10), MONTHS, 2],
    [of(5784, SHEVAT, 10), of(5784, NISAN, 10), MONTHS, 3],
    [of(5783, NISAN, 10), of(5784, NISAN, 9), MONTHS, 12],
    [of(5783, NISAN, 10), of(5784, NISAN, 10), MONTHS, 13],
    [of(5784, NISAN, 10), of(5785, NISAN, 10), YEARS, 1],
    [of(5784, ADAR_I, 20), of(5785, ADAR_II, 10), YEARS, 1],
    [of(5783, ADAR_II, 10), of(5784, ADAR_I, 20), YEARS, 0],
  ])('from %s to %s in %s, and back', (start, end, unit, amount) => {
    // Subtracting from 0 avoids -0, which toEqual would not accept as equal to 0.
    expect([start.until(end, unit), end.until(start, unit)]).toEqual([amount, 0 - amount]);
  });

  // 5784 + 4216 is 10,000, one year past the last. The huge amounts would keep a month-by-month
  // loop running practically for ever, so the range has to be checked first.
  test.each([
    [1e15, MONTHS],
    [-1e15, MONTHS],
    [2n ** 63n - 1n, MONTHS],
    [4216, YEARS],
    [2n ** 62n, DAYS],
  ])('adding %s %s throws a range error without iterating to the result', (amount, unit) => {
    expect(() => of(5784, AV, 1).plus(amount, unit)).toThrow('Result beyond boundaries of time axis.');
  });

  test('setting the month or year clamps the day of the month', () => {
    expect(of(5784, SHEVAT, 30).with(MONTH_OF_YEAR, ADAR_I)).toEqual(of(5784, ADAR_I, 30));
    expect(of(5784, SHEVAT, 30).with(MONTH_OF_YEAR, ADAR_II)).toEqual(of(5784, ADAR_II, 29));
    expect(of(5783, KISLEV, 30).with(YEAR_OF_ERA, 5784)).toEqual(of(5784, KISLEV, 29));
    expect([5783, 5784].map((year) => of(year, AV, 1).isValid(MONTH_OF_YEAR, ADAR_I))).toEqual([false, true]);
  });
});

// Setters are stricter than plus: changing the year of an ADAR_I date to a standard year throws,
// while adding a year moves to Shevat. Setting day 30 in a month of 29 days throws too, instead of
// clamping. In the last row month 12 is Av because that numbering counts ADAR_I in every year.
test.each([
  [() => of(5783, ADAR_I, 1), 'Invalid Hebrew date: year=5783, month=ADAR_I, day=1'],
  [() => of(5783, AV, 1.5), 'Invalid Hebrew date: year=5783, month=AV, day=1.5'],
  [() => HebrewCalendar.ofCivil(Number.NaN, 1, 1), 'Invalid Hebrew date: year=NaN'],
  [() => HebrewCalendar.isLeapYear(5784.5), 'Not a whole number: 5784.5'],
  [() => HebrewCalendar.lengthOfYear(Number.NaN), 'Not a whole number: NaN'],
  [() => HebrewCalendar.lengthOfMonth(Number.NaN, KISLEV), 'Not a whole number: NaN'],
  [() => HebrewCalendar.ofCivil(-1, 1, 1), 'Hebrew year is not positive: -1'],
  [() => HebrewCalendar.ofBiblical(5783, 13, 1), 'Hebrew month out of range: 13'],
  [() => of(5783, AV, 1).with(MONTH_OF_YEAR, ADAR_I), 'ADAR-I cannot be set in a standard year: AM-5783-AV-01'],
  [() => of(5784, ADAR_I, 1).with(YEAR_OF_ERA, 5785), 'Invalid Hebrew date: year=5785, month=ADAR_I'],
  [() => of(5783, AV, 1).with(MONTH_OF_YEAR, null), 'Missing month.'],
  [() => of(5783, AV, 1).with(DAY_OF_YEAR, null), 'Required value was null.'],
  [() => of(5783, ELUL, 1).with(DAY_OF_MONTH, 30), 'Out of range: 30'],
  [() => HebrewCalendar.CALSYS.getLengthOfMonth(of(1, AV, 1).era, 0, 12), 'Out of bounds: year=0, month=AV'],
])('invalid input throws (%#)', (attempt, message) => {
  expect(attempt).toThrow(message);
});

describe('printing and parsing', () => {
  const ordered = (order: typeof CIVIL) => new Attributes.Builder().set(HebrewMonth.order(), order).build();

  test.each([
    [CIVIL, of(5783, ADAR_II, 1), 6],
    [CIVIL, of(5784, ADAR_I, 1), 6],
    [BIBLICAL, of(5783, ADAR_II, 1), 12],
    [BIBILICAL, of(5783, NISAN, 1), 1],
    [ENUM, of(5783, ADAR_II, 1), 7],
  ])('in %s order the month of %s is %i', (order, date, number) => {
    expect(MONTH_OF_YEAR.printToInt(date.month, date, ordered(order))).toBe(number);
    const parsed = new Parsed([YEAR_OF_ERA, date.year], [DAY_OF_MONTH, 1]);
    // The number is stored in parsed without knowing the order, and 14 is refused as no order
    // reaches it. Only createFrom, which gets the order and the year, can turn it into a month, so
    // it must run after this line.
    expect([14, number].map((value) => MONTH_OF_YEAR.parseFromInt(parsed, value))).toEqual([false, true]);
    expect(HebrewCalendar.axis().createFrom(parsed, ordered(order), false)).toEqual(date);
  });

  test('a day of the year skips Adar I in a standard year', () => {
    const parsed = new Parsed([YEAR_OF_ERA, 5783], [DAY_OF_YEAR, 200]);
    // Tishri to Adar of 5783 have 30 + 30 + 30 + 29 + 30 + 29 = 178 days, which leaves 22 for
    // Nisan.
    expect(HebrewCalendar.axis().createFrom(parsed, noSettings, false)).toEqual(of(5783, NISAN, 22));
  });

  test.each([
    ['Missing Hebrew year.', new Parsed([DAY_OF_YEAR, 1])],
    ['Invalid Hebrew date.', new Parsed([YEAR_OF_ERA, 5783], [DAY_OF_YEAR, 356])],
    ['Invalid Hebrew date.', new Parsed([YEAR_OF_ERA, 5783], [MONTH_OF_YEAR, ADAR_I], [DAY_OF_MONTH, 1])],
    [undefined, new Parsed([YEAR_OF_ERA, 5783])],
  ])('invalid parsed values throw and store the message %s', (message, parsed) => {
    expect(() => HebrewCalendar.axis().createFrom(parsed, noSettings, false)).toThrow(IllegalArgumentException);
    expect(parsed.message).toBe(message);
  });
});

test.each([
  [17, 59, of(5784, ELUL, 29)],
  [18, 0, of(5785, TISHRI, 1)],
])('at %i:%i on the eve of the new year it is %s', (hour, minute, today) => {
  // Jerusalem is three hours ahead of UTC on this date. The two rows lie on either side of 18:00,
  // where the new day begins whatever the real sunset.
  installHost({ timeZone: 'Asia/Jerusalem', now: Date.UTC(2024, 9, 2, hour - 3, minute) });
  expect(HebrewCalendar.nowInSystemTime()).toEqual(today);
  expect(HebrewCalendar.axis().getDefaultPivotYear()).toBe(today.year + 20);
});

describe('anniversaries', () => {
  const { BIRTHDAY, YAHRZEIT } = HebrewAnniversary;

  // A birthday whose day is missing moves forward, so 30 Heshvan becomes 1 Kislev. One in ADAR_I
  // is kept in ADAR_II when the year is standard.
  test.each([
    [BIRTHDAY, of(5783, HESHVAN, 30), of(5784, KISLEV, 1)],
    [BIRTHDAY, of(5784, ADAR_I, 30), of(5785, NISAN, 1)],
    [BIRTHDAY, of(5784, ADAR_I, 15), of(5785, ADAR_II, 15)],
    [BIRTHDAY, of(5784, ADAR_I, 15), of(5787, ADAR_I, 15)],
    [BIRTHDAY, of(5783, ADAR_II, 15), of(5784, ADAR_II, 15)],
    [YAHRZEIT, of(5783, HESHVAN, 30), of(5785, HESHVAN, 30)],
    [YAHRZEIT, of(5783, HESHVAN, 30), of(5786, HESHVAN, 29)],
    [YAHRZEIT, of(5787, HESHVAN, 30), of(5789, KISLEV, 1)],
    [YAHRZEIT, of(5783, KISLEV, 30), of(5790, KISLEV, 29)],
    [YAHRZEIT, of(5785, KISLEV, 30), of(5790, TEVET, 1)],
    [YAHRZEIT, of(5784, ADAR_II, 10), of(5787, ADAR_II, 10)],
    [YAHRZEIT, of(5783, ADAR_II, 10), of(5784, ADAR_I, 10)],
    [YAHRZEIT, of(5784, ADAR_I, 10), of(5785, ADAR_II, 10)],
    [YAHRZEIT, of(5784, ADAR_I, 30), of(5785, SHEVAT, 30)],
    [YAHRZEIT, of(5784, ADAR_I, 30), of(5787, ADAR_I, 30)],
  ])('the %s of %s falls on %s', (kind, event, wanted) => {
    // For a yahrzeit on 30 Heshvan or 30 Kislev, the year after the event decides. After 5783
    // comes 5784, where both months have 29 days, so later short years use the 29th. After Heshvan
    // 5787 or Kislev 5785 comes a year with a 30th, so later short years use the first of the next
    // month. An event in the Adar of a standard year is kept in ADAR_I of a leap year.
    expect(event.get(kind.inHebrewYear(wanted.year))).toEqual(wanted);
  });

  test('a Gregorian year has none, one or two', () => {
    const born = PlainDate.of(2025, 1, 1);
    const birthdays = [2024, 2025, 2026].map((year) => born.get(BIRTHDAY.inGregorianYear(year)).map(String));
    // The birth falls on 1 Tevet 5785, and the next 1 Tevet is 354 days later, still in 2025. The
    // list for 2025 includes the day of birth itself.
    expect(birthdays).toEqual([[], ['2025-01-01', '2025-12-21'], ['2026-12-11']]);
  });

  test('bar and bat mitzvah are the thirteenth and twelfth birthday', () => {
    const born = of(5771, ADAR_I, 15);
    // The thirteenth birthday is in a leap year and stays in ADAR_I, but the twelfth is in 5783,
    // which has only ADAR_II.
    expect([born.barMitzvah(), born.batMitzvah()]).toEqual([of(5784, ADAR_I, 15), of(5783, ADAR_II, 15)]);
  });
});
