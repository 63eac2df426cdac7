/*
 * Checks a lunar calendar that comes in variants, some computed from a 30-year cycle of leap years
 * and others read from tables of month lengths. A date carries its variant name and can be created
 * without validation, so range errors appear when it is converted or moved. Each variant has a
 * calendar system that maps dates to days and back, and adjustments shift such a system by up to
 * three days. The last group resolves parsed fields or a clock reading into a date with the
 * variant taken from the settings.
 */
import { describe, expect, test } from 'vitest';
import { AstronomicalHijriData } from '#chrono/calendar/AstronomicalHijriData.ts';
import { CommonElements } from '#chrono/calendar/CommonElements.ts';
import { HijriAdjustment } from '#chrono/calendar/HijriAdjustment.ts';
import { HijriAlgorithm } from '#chrono/calendar/HijriAlgorithm.ts';
import { HijriCalendar } from '#chrono/calendar/HijriCalendar.ts';
import { HijriEra } from '#chrono/calendar/HijriEra.ts';
import { HijriMonth } from '#chrono/calendar/HijriMonth.ts';
import { CalendarDays } from '#chrono/engine/CalendarDays.ts';
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import { StartOfDay } from '#chrono/engine/StartOfDay.ts';
import { Attributes } from '#chrono/format/Attributes.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { Weekday } from '#chrono/Weekday.ts';
import { ArithmeticException, ChronoException } from '#core/errors.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { randomNumbers } from '../../random.ts';
import { Parsed } from './Parsed.ts';

const { of, ofUmalqura, YEAR_OF_ERA, MONTH_OF_YEAR, DAY_OF_MONTH, DAY_OF_YEAR } = HijriCalendar;
const { YEARS, MONTHS, WEEKS, DAYS } = HijriCalendar.Unit;
const { ANNO_HEGIRAE } = HijriEra;
const civil = (year: number, month: number, day: number) => of('islamic-civil', year, month, day);
const diyanet = (year: number, month: number, day: number) => of('islamic-diyanet', year, month, day);
/**
 * The date serves only to reach the system. It works for tables that start much later than year 1
 * because creating a date does not check its range.
 */
const systemOf = (variant: string) => of(variant, 1, 1, 1).getCalendarSystem();

describe('conversion', () => {
  test.each(['islamic-civil', 'islamic-tbla', 'islamic-umalqura'])('%s agrees with the platform', (variant) => {
    const format = new Intl.DateTimeFormat(`en-u-ca-${variant}`, { timeZone: 'UTC' });
    const random = randomNumbers();
    for (let i = 0; i < 5000; i++) {
      // Draws from 0 to 71,000 give days from late 1882 to spring 2077, inside the
      // islamic-umalqura table, the shortest range of the three.
      const day = random(71_000) - 31_800;
      const date = PlainDate.of(day, EpochDays.UNIX).transform(HijriCalendar, variant);
      expect(`${date.month.value}/${date.dayOfMonth}/${date.year} AH`).toBe(format.format(day * 86_400_000));
      expect(date.get(EpochDays.UNIX)).toBe(day);
    }
  });

  test.each([
    ['east', [2, 5, 7, 10, 13, 15, 18, 21, 24, 26, 29]],
    ['fatimid', [2, 5, 8, 10, 13, 16, 19, 21, 24, 27, 29]],
    ['habashalhasib', [2, 5, 8, 11, 13, 16, 19, 21, 24, 27, 30]],
  ])('the %s variants have their own leap years and lie a day apart', (name, leapYears) => {
    const found: number[] = [];
    for (let year = 1; year <= 30; year++) {
      // 1410 is 47 cycles of 30 years, so year is also the position in the cycle. The eve is the
      // last day of 1410 + year, and month 12 reaches day 30 only in a leap year.
      const eve = of(`islamic-${name}c`, 1411 + year, 1, 1).minus(CalendarDays.ONE);
      expect([eve.year, eve.month.value, eve.dayOfYear]).toEqual([1410 + year, 12, eve.lengthOfYear()]);
      // The variant ending in a begins a day earlier, so the last day of a year in the other one
      // is already its new year’s day.
      expect(eve.withVariant(`islamic-${name}a`)).toEqual(of(`islamic-${name}a`, 1411 + year, 1, 1));
      if (eve.dayOfMonth === 30) found.push(year);
    }
    expect(found).toEqual(leapYears);
  });

  test.each([
    ['islamic-civil', '0622-07-19', '0001-01-01', '2174-11-24', '1600-12-29', ''],
    ['islamic-tbla', '0622-07-18', '0001-01-01', '2174-11-23', '1600-12-29', ''],
    ['islamic-umalqura', '1882-11-12', '1300-01-01', '2077-11-16', '1500-12-30', '1.0-201506'],
    ['islamic-diyanet', '1900-05-01', '1318-01-01', '2022-12-23', '1444-05-29', '1.0-201509'],
    ['islamic-icu4j', '0622-07-18', '0001-01-01', '2174-11-24', '1600-12-30', '55.1'],
  ])('%s runs from %s (%s) to %s (%s)', (variant, firstIso, first, lastIso, last, version) => {
    const line = HijriCalendar.family().getTimeLine(variant);
    const [min, max] = [line.getMinimum(), line.getMaximum()];
    expect([min, max].map(String)).toEqual([`AH-${first}[${variant}]`, `AH-${last}[${variant}]`]);
    expect([min, max].map((date) => String(date.transform(PlainDate)))).toEqual([firstIso, lastIso]);
    expect([min.getMinimum(YEAR_OF_ERA), min.getMaximum(YEAR_OF_ERA)]).toEqual([min.year, max.year]);
    // Both ends are included in the range, and a step beyond either throws instead of returning
    // null or clamping.
    expect(() => min.minus(CalendarDays.ONE)).toThrow('Out of range');
    expect(() => max.plus(CalendarDays.ONE)).toThrow('Out of range');
    expect(HijriCalendar.getVersion(variant)).toBe(version);
  });

  test.each([
    ['islamic-umalqura', 1444, '29 30 29 30 30 29 29 30 29 30 29 30'],
    ['islamic-diyanet', 1418, '29 29 30 29 30 30 29 30 29 30 29 29'],
    ['islamic-diyanet', 1444, '29 30 30 29 29'],
    ['islamic-icu4j', 17, '29 30 30 29 29 30 29 29 30 29 30 29'],
  ])('the table of %s has the months of %i', (variant, year, lengths) => {
    // The filter drops months that the variant does not cover. For islamic-diyanet in 1444 five
    // remain, which is why its row is short.
    const months = HijriMonth.values().filter(({ value }) => HijriCalendar.isValid(variant, year, value, 1));
    expect(months.map((month) => of(variant, year, month, 1).lengthOfMonth()).join(' ')).toBe(lengths);
  });

  test('the incomplete last Diyanet year has dates, but lengthOfYear throws', () => {
    expect(diyanet(1444, 5, 29).get(CommonElements.RELATED_GREGORIAN_YEAR)).toBe(2022);
    expect(() => diyanet(1444, 1, 1).lengthOfYear()).toThrow(
      expect.objectContaining({
        name: new ChronoException().name,
        message: 'Year range is not fully covered by underlying data: 1444',
      }),
    );
  });

  test('the same day in two variants is simultaneous but not equal', () => {
    const date = PlainDate.of(2023, 4, 17).transform(HijriCalendar, HijriAlgorithm.WEST_ISLAMIC_CIVIL);
    const other = date.withVariant('islamic-tbla');
    expect([date.toString(), other.toString()]).toEqual([
      'AH-1444-09-26[islamic-civil]',
      'AH-1444-09-27[islamic-tbla]',
    ]);
    // Simultaneous means the same day on the time axis, whereas equals also needs the same
    // variant.
    expect([date.isSimultaneous(other), date.equals(other), date.equals(civil(1444, 9, 26))]).toEqual([
      true,
      false,
      true,
    ]);
    // Eight months alternating between 30 and 29 days make 236, and 236 + 26 = 262. The month
    // began on a Thursday, and its short first week counts, so day 26 is in week 5 and not 4.
    expect([date.dayOfWeek, date.dayOfYear, date.get(HijriCalendar.BOUNDED_WEEK_OF_MONTH)]).toEqual([
      Weekday.MONDAY,
      262,
      5,
    ]);
    expect(date.atTime(19, 30).toString()).toBe('AH-1444-09-26[islamic-civil]T19:30');
  });
});

describe('arithmetic', () => {
  // The day is clamped once, in the month that is finally reached. Two months after 30 Safar is
  // the 30th again, although the month between has only 29 days. Years clamp likewise: 1445 is a
  // leap year and 1446 is not.
  test.each([
    [civil(1444, 1, 30), 1, MONTHS, civil(1444, 2, 29)],
    [civil(1444, 1, 30), -1, MONTHS, civil(1443, 12, 29)],
    [civil(1445, 12, 30), 1, YEARS, civil(1446, 12, 29)],
    [civil(1444, 12, 23), 1, WEEKS, civil(1445, 1, 1)],
    [ofUmalqura(1444, 2, 30), 2, MONTHS, ofUmalqura(1444, 4, 30)],
    [ofUmalqura(1444, 8, 30), 1, DAYS, ofUmalqura(1444, 9, 1)],
  ])('%s plus %i %s', (date, amount, unit, wanted) => {
    expect([date.plus(amount, unit), date.minus(-amount, unit)]).toEqual([wanted, wanted]);
  });

  test('elements step and change within the date’s own variant', () => {
    const date = civil(1444, 1, 30);
    expect([date.nextYear(), date.nextMonth(), date.nextDay()]).toEqual([
      civil(1445, 1, 30),
      civil(1444, 2, 29),
      civil(1444, 2, 1),
    ]);
    expect(date.with(YEAR_OF_ERA.decremented())).toEqual(civil(1443, 1, 30));
    expect(date.with(MONTH_OF_YEAR, HijriMonth.SAFAR)).toEqual(civil(1444, 2, 29));
    // Safar has 30 days in this table for 1444, so the day survives here but is clamped in the
    // computed variant above.
    expect(ofUmalqura(1444, 4, 30).with(MONTH_OF_YEAR, HijriMonth.SAFAR)).toEqual(ofUmalqura(1444, 2, 30));
  });

  // A month from 30 Muharram is not complete on 29 Safar, although plus would give that date.
  // Dates are counted in the variant passed to between: 26 Ramadan 1445 in islamic-tbla is the
  // 25th in islamic-civil, a day short of a year.
  test.each([
    [civil(1444, 1, 30), civil(1444, 2, 29), MONTHS, 0],
    [civil(1444, 9, 26), civil(1445, 9, 25), MONTHS, 11],
    [civil(1444, 9, 26), civil(1445, 9, 25), YEARS, 0],
    [civil(1444, 9, 26), civil(1445, 9, 26), YEARS, 1],
    [civil(1444, 9, 26), of('islamic-tbla', 1445, 9, 26), YEARS, 0],
    [civil(1444, 1, 1), civil(1444, 2, 1), WEEKS, 4],
    [civil(1444, 1, 1), civil(1444, 2, 1), DAYS, 30],
  ])('from %s to %s in %s, and back', (start, end, unit, amount) => {
    expect(unit.between(start, end, 'islamic-civil')).toBe(amount);
    expect(unit.between(end, start, HijriAlgorithm.WEST_ISLAMIC_CIVIL)).toBe(0 - amount);
  });

  // Adding days needs a valid start, so the 30th of a month with 29 days is refused. Steps past
  // the last supported year or month throw the same type of error as that one.
  test.each([
    [civil(1600, 1, 1), 1, YEARS, 'Out of range: 1601'],
    [civil(1600, 1, 1), 12, MONTHS, 'Out of bounds: 1601/1'],
    [civil(1600, 1, 1), 1e15, MONTHS, 'Out of range'],
    [diyanet(1444, 5, 1), 1, MONTHS, 'Out of bounds: year=1444, month=6'],
    [civil(1444, 2, 30), 1, DAYS, 'Invalid day-of-month: AH-1444-02-30[islamic-civil]'],
  ])('%s plus %i %s is an arithmetic error', (date, amount, unit, message) => {
    expect(() => date.plus(amount, unit)).toThrow(ArithmeticException);
    expect(() => date.plus(amount, unit)).toThrow(message);
  });
});

test('an invalid date can be created, and some variants convert it without throwing', () => {
  expect(HijriCalendar.isValid('islamic-civil', 1444, 2, 30)).toBe(false);
  // Ordinary objects inherit a property of this name, so a plain lookup by variant could find
  // something that is not a calendar.
  expect(HijriCalendar.isValid('constructor', 1444, 1, 1)).toBe(false);
  // Muharram 1300 has 30 days in this table, so day 31 runs over into 1 Safar.
  expect(ofUmalqura(1300, 1, 31).isSimultaneous(ofUmalqura(1300, 2, 1))).toBe(true);
  // The last valid day of this variant, 29 of month 12 in 1600, is day 74,107 counted from 1
  // January 1972, so the result lies one day past the range.
  expect(civil(1600, 12, 30).getDaysSinceEpochUTC()).toBe(74_108);
});

// Fractions and NaN are refused on creation, but a month 13, a year 1601 or an unknown variant
// comes to light only when the date is used. The last row asks for a table of a variant that is
// computed, and so has none.
test.each([
  [() => civil(1444, 1.5, 1), 'Not a whole number: 1.5'],
  [() => civil(Number.NaN, 1, 1), 'Not a whole number: NaN'],
  [() => civil(1444, 1, 1).plus(0.5, MONTHS), 'Not a whole number: 0.5'],
  [() => civil(1444, 13, 1).transform(PlainDate), 'Out of range: 13'],
  [() => civil(1601, 1, 1).transform(PlainDate), 'Out of supported range: AH-1601-01-01[islamic-civil]'],
  [() => diyanet(1444, 6, 1).transform(PlainDate), 'Out of supported range: AH-1444-06-01[islamic-diyanet]'],
  [() => ofUmalqura(1444, 1, 1).with(YEAR_OF_ERA, 1299), 'Out of range: 1299'],
  [() => of('constructor', 1444, 1, 1).lengthOfMonth(), 'Unsupported calendar variant: constructor'],
  [() => of('foo', 1444, 1, 1).transform(PlainDate), 'Calendar variant is not available: foo'],
  [() => systemOf('islamic-civil').getLengthOfYear(ANNO_HEGIRAE, 0), 'Out of bounds: yearOfEra=0'],
  [() => systemOf('islamic-umalqura').transform(civil(1444, 1, 1)), 'does not belong to this calendar system'],
  [() => new AstronomicalHijriData('islamic-civil'), 'Wrong file format: data/islamic_civil.data'],
])('invalid input throws (%#)', (attempt, message) => {
  expect(attempt).toThrow(message);
});

describe('adjustments', () => {
  test.each([
    ['islamic-civil', HijriAlgorithm.WEST_ISLAMIC_CIVIL.getCalendarSystem(1)],
    ['islamic-umalqura', new AstronomicalHijriData('islamic-umalqura:+1')],
  ])('+1 makes every month of %s begin a day earlier', (variant, adjusted) => {
    const base = systemOf(variant);
    const date = adjusted.transform(0);
    // The adjusted system gives day 0 the date that the base gives day 1. Only the variant in the
    // brackets differs, with the adjustment added to it.
    expect(date.toString()).toBe(base.transform(1).toString().replace(']', ':+1]'));
    expect(adjusted.transform(date)).toBe(0);
    // The same dates are covered, so when each begins a day earlier, both ends of the range move
    // down by one.
    expect(adjusted.getMinimumSinceUTC()).toBe(base.getMinimumSinceUTC() - 1);
    expect(adjusted.getMaximumSinceUTC()).toBe(base.getMaximumSinceUTC() - 1);
  });

  test('are written after a colon', () => {
    const names = ['a:2', 'a:-3', 'a:-0', 'a'].map((name) => HijriAdjustment.from(name).getVariant());
    // An adjustment of zero, even when written as -0, leaves no suffix, and a positive one gains
    // its plus sign.
    expect(names).toEqual(['a:+2', 'a:-3', 'a', 'a']);
    // The new adjustment replaces the old one. Adding them would give 4, which is outside the
    // limits.
    expect(HijriAdjustment.of(HijriAdjustment.ofUmalqura(1), 3).getVariant()).toBe('islamic-umalqura:+3');
  });

  // Only a plain integer may follow the colon. A space, 1.0 or 0x1 would pass a conversion with
  // Number, and 2147483648 is one more than a signed 32-bit integer holds, so it counts as
  // malformed and not as out of range. The range is checked before the variant, as :5 shows.
  test.each([
    ...['a:', 'a:x', 'a: 1', 'a:1.0', 'a:0x1', 'a:1:1', 'a:2147483648'].map((name) => [
      name,
      `Invalid day adjustment: ${name}`,
    ]),
    ['a:-4', 'Day adjustment out of range -3 <= x <= 3: -4'],
    [':5', 'Day adjustment out of range -3 <= x <= 3: 5'],
    [':1', 'Empty variant.'],
  ])('"%s" is rejected', (name, message) => {
    expect(() => HijriAdjustment.from(name)).toThrow(message);
  });
});

describe('the merger', () => {
  const settings = (variant: string) =>
    new Attributes.Builder().setTimezone('+03:00').setCalendarVariant(variant).build();

  // The five months of 1444 in islamic-diyanet have 147 days, so 147 is its last date and 148
  // fails. In islamic-civil the year is not a leap year and ends with day 354.
  test.each([
    ['islamic-civil', 262, 'AH-1444-09-26[islamic-civil]'],
    ['islamic-diyanet', 147, 'AH-1444-05-29[islamic-diyanet]'],
    ['islamic-diyanet', 148, 'Invalid Hijri date.'],
    ['islamic-civil', 355, 'Invalid Hijri date.'],
    ['', 1, 'Missing Hijri calendar variant.'],
    ['islamic-civil:+1', 1, 'Unknown Hijri calendar variant: islamic-civil:+1'],
  ])('in variant "%s", resolves day %i of 1444 to %s', (variant, day, wanted) => {
    const parsed = new Parsed([YEAR_OF_ERA, 1444], [DAY_OF_YEAR, day]);
    const date = HijriCalendar.family().createFrom(parsed, settings(variant), false);
    expect(date?.toString() ?? parsed.message).toBe(wanted);
  });

  test('needs a variant for today, and begins the day at 18:00', () => {
    // This is 18:00 at the offset +03:00 on 17 April, which was 26 Ramadan until that moment and
    // is now the 27th.
    const now = Date.UTC(2023, 3, 17, 15);
    const clock = { currentTime: () => ({ posixTime: now / 1000, nanosecond: 0 }) };
    expect(HijriCalendar.family().createFrom(clock, settings('islamic-civil'))).toEqual(civil(1444, 9, 27));
    expect(HijriCalendar.family().createFrom(clock, settings(''))).toBeNull();
    installHost({ timeZone: 'Asia/Riyadh', now });
    // The host’s zone is also three hours ahead of UTC, but with a midnight start the evening
    // still belongs to the 26th.
    expect(HijriCalendar.nowInSystemTime('islamic-civil', StartOfDay.MIDNIGHT).get(DAY_OF_MONTH)).toBe(26);
    expect(HijriCalendar.family().getDefaultPivotYear()).toBe(1464);
  });
});
