/*
 * Checks the Thai solar calendar against ISO dates: conversion both ways, year lengths, eras,
 * validation, changes of single elements, unit arithmetic and parsing. Many cases sit around
 * Buddhist years 2482 to 2484, where the start of the year moves from April to January and 2483
 * keeps just nine months. Tests mostly build a date with `on` and compare its text or ISO date,
 * while `system` is asked directly for limits and lengths.
 */
import { describe, expect, test } from 'vitest';
import { CalendarUnit } from '#chrono/CalendarUnit.ts';
import { CommonElements } from '#chrono/calendar/CommonElements.ts';
import { IndianEra } from '#chrono/calendar/IndianEra.ts';
import { ThaiSolarCalendar } from '#chrono/calendar/ThaiSolarCalendar.ts';
import { ThaiSolarEra } from '#chrono/calendar/ThaiSolarEra.ts';
import { CalendarDays } from '#chrono/engine/CalendarDays.ts';
import type { ChronoElement } from '#chrono/engine/ChronoElement.ts';
import { Month } from '#chrono/Month.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { noSettings, Parsed } from './Parsed.ts';

const { ERA, YEAR_OF_ERA, MONTH_OF_YEAR, DAY_OF_MONTH, DAY_OF_YEAR, ofBuddhist } = ThaiSolarCalendar;
const { BUDDHIST, RATTANAKOSIN } = ThaiSolarEra;
/**
 * Takes ISO parts, not Thai ones: `on(1940, 3, 31)` is 2482-03-31 in the Buddhist era.
 */
const on = (year: number, month: number, day: number) => PlainDate.of(year, month, day).transform(ThaiSolarCalendar);
const system = on(2024, 1, 1).getCalendarSystem();

describe('the Thai solar calendar', () => {
  // After the ISO date come text, day of year, length of year, first and last month. While the
  // year started in April, January to March still belonged to the previous Buddhist year:
  // 1940-03-31 gives 1940 + 542 = 2482. That year has 366 days because it contains 1940-02-29, and
  // 2483 has 275, from April to December 1940.
  test.each([
    [-542, 4, 1, 'BUDDHIST-1-04-01', 1, 365, 'APRIL', 'MARCH'],
    [1900, 2, 1, 'BUDDHIST-2442-02-01', 307, 365, 'APRIL', 'MARCH'],
    [1939, 12, 31, 'BUDDHIST-2482-12-31', 275, 366, 'APRIL', 'MARCH'],
    [1940, 3, 31, 'BUDDHIST-2482-03-31', 366, 366, 'APRIL', 'MARCH'],
    [1940, 4, 1, 'BUDDHIST-2483-04-01', 1, 275, 'APRIL', 'DECEMBER'],
    [1940, 12, 31, 'BUDDHIST-2483-12-31', 275, 275, 'APRIL', 'DECEMBER'],
    [1941, 1, 1, 'BUDDHIST-2484-01-01', 1, 365, 'JANUARY', 'DECEMBER'],
    [2024, 3, 15, 'BUDDHIST-2567-03-15', 75, 366, 'JANUARY', 'DECEMBER'],
    [999_999_999, 12, 31, 'BUDDHIST-1000000542-12-31', 365, 365, 'JANUARY', 'DECEMBER'],
  ])('%i-%i-%i is %s', (year, month, day, text, dayOfYear, length, firstMonth, lastMonth) => {
    const date = on(year, month, day);
    expect([`${date}`, date.dayOfYear, date.lengthOfYear()]).toEqual([text, dayOfYear, length]);
    expect(date.isLeapYear).toBe(length === 366);
    expect([date.getMinimum(MONTH_OF_YEAR).name, date.getMaximum(MONTH_OF_YEAR).name]).toEqual([firstMonth, lastMonth]);
    // Derived from the Buddhist year, so it can differ from the ISO year: 1940-03-31 gives 2482 -
    // 543 = 1939.
    expect(date.get(CommonElements.RELATED_GREGORIAN_YEAR)).toBe(date.year - 543);
    expect(ofBuddhist(date.year, month, day).toISO()).toEqual(PlainDate.of(year, month, day));
  });

  test('begins on day -918129', () => {
    // The first date of the calendar is ISO -542-04-01. The day before it is tried in four ways,
    // each with its own error message.
    const first = ofBuddhist(1, Month.APRIL, 1);
    expect([first.getDaysSinceEpochUTC(), system.getMinimumSinceUTC()]).toEqual([-918_129, -918_129]);
    expect(() => on(-542, 3, 31)).toThrow('Cannot transform <-918130> to: ThaiSolarCalendar');
    expect(() => system.toDate(-918_130)).toThrow('Before buddhist era: -0542-03-31');
    expect(() => first.minus(1, CalendarUnit.DAYS)).toThrow('Result beyond boundaries of time axis.');
    expect(() => first.minus(CalendarDays.ONE)).toThrow('Out of range: -918130');
  });

  test('Rattanakosin years always begin in April', () => {
    // The result is kept in the Buddhist era: 131 + 2324 = 2455. January falls near the end of
    // Rattanakosin year 131, in ISO year 1913.
    expect(`${ThaiSolarCalendar.of(RATTANAKOSIN, 131, 1, 1)}`).toBe('BUDDHIST-2455-01-01');
    const dates = [PlainDate.of(1912, 3, 31), PlainDate.of(1912, 4, 1), on(2024, 3, 31)];
    // The move to January in 1941 does not affect this era, so 2024-03-31 belongs to the year
    // begun in April 2023: 2023 - 1781 = 242. That year holds 2024-02-29 and thus has 366 days.
    expect(dates.map((date) => RATTANAKOSIN.getYear(date))).toEqual([130, 131, 242]);
    expect(() => RATTANAKOSIN.getYear(PlainDate.of(1782, 3, 31))).toThrow('Out of range: 1782-03-31');
    expect([242, 243].map((year) => system.getLengthOfYear(RATTANAKOSIN, year))).toEqual([366, 365]);
    expect(system.getLengthOfMonth(RATTANAKOSIN, 242, 2)).toBe(29);
  });

  // `isValid` must return false for the same input that makes `of` throw. The message shows which
  // check stopped it: 1,000,000,543 - 543 is one more than the largest ISO year, for example.
  test.each([
    [BUDDHIST, 2483, 1, 1, 'Buddhist year 2483 does not know month: 1'],
    [BUDDHIST, 0, 4, 1, 'Out of bounds: 0'],
    [BUDDHIST, 2567.5, 4, 1, 'Out of bounds: 2567.5'],
    [BUDDHIST, 2567, 13, 1, 'MONTH out of range: 13'],
    [BUDDHIST, 2566, 2, 29, 'DAY_OF_MONTH exceeds month length'],
    [BUDDHIST, 1_000_000_543, 1, 1, 'YEAR out of range: 1000000000'],
    [RATTANAKOSIN, 2 ** 31 - 1, 4, 1, 'Integer overflow'],
  ])('%s %d-%i-%i is invalid', (era, year, month, day, message) => {
    expect(ThaiSolarCalendar.isValid(era, year, month, day)).toBe(false);
    expect(() => ThaiSolarCalendar.of(era, year, month, day)).toThrow(message);
  });

  test('the calendar system rejects other eras and overflowing years', () => {
    expect(ThaiSolarCalendar.isValid(IndianEra.SAKA, 1, 4, 1)).toBe(false);
    expect(() => system.getLengthOfYear(IndianEra.SAKA, 1)).toThrow('Invalid calendar era: SAKA');
    expect(() => system.getLengthOfMonth(RATTANAKOSIN, 2 ** 31 - 1, 4)).toThrow(IllegalArgumentException);
  });

  // Changes stay within the Thai year and clip the day where needed. February of 2482 lies in ISO
  // 1940, so 1939-12-31 becomes 1940-02-29; day 276 of that year is the first after the 275 days
  // from April to December.
  test.each<[ThaiSolarCalendar, ChronoElement<unknown>, unknown, string]>([
    [on(1939, 12, 31), MONTH_OF_YEAR, Month.FEBRUARY, '1940-02-29'],
    [on(1939, 5, 1), DAY_OF_YEAR, 276, '1940-01-01'],
    [on(1940, 2, 29), YEAR_OF_ERA, 2484, '1941-02-28'],
    [on(1940, 2, 29), DAY_OF_MONTH, 1, '1940-02-01'],
    [on(1940, 2, 29), ERA, RATTANAKOSIN, '1940-02-29'],
  ])('%s with another %s', (date, element, value, iso) => {
    expect(`${date.with(element, value).toISO()}`).toBe(iso);
  });

  test('2483 has no January to March', () => {
    expect(() => on(1940, 5, 1).with(MONTH_OF_YEAR, Month.JANUARY)).toThrow('Out of range: JANUARY');
    expect(() => on(1941, 2, 1).with(YEAR_OF_ERA, 2483)).toThrow('Buddhist year 2483 does not know month: 2');
    expect(() => on(1940, 5, 1).with(DAY_OF_YEAR, 276)).toThrow('Out of range: 276');
  });

  test('units work on the ISO date', () => {
    const { CENTURIES, YEARS, QUARTERS, WEEKS, DAYS } = CalendarUnit;
    // One ISO year after 1940-03-31 is 1941-03-31, so the Buddhist year jumps from 2482 to 2484
    // although one year was added.
    expect(`${on(1940, 3, 31).plus(1, YEARS)}`).toBe('BUDDHIST-2484-03-31');
    expect(`${on(1940, 3, 31).plus(1, QUARTERS)}`).toBe('BUDDHIST-2483-06-30');
    expect(on(1940, 3, 31).until(on(1941, 3, 31), YEARS)).toBe(1);
    const convertible = [QUARTERS, DAYS].map((unit) => ThaiSolarCalendar.axis().isConvertible(CENTURIES, unit));
    expect([...convertible, ThaiSolarCalendar.axis().isConvertible(WEEKS, DAYS)]).toEqual([true, false, true]);
  });

  test.each([
    [[PlainDate.COMPONENT, PlainDate.of(2024, 3, 15)], 'BUDDHIST-2567-03-15'],
    [[ERA, RATTANAKOSIN, YEAR_OF_ERA, 131, MONTH_OF_YEAR, Month.JANUARY, DAY_OF_MONTH, 1], 'BUDDHIST-2455-01-01'],
    [[ERA, RATTANAKOSIN, YEAR_OF_ERA, 242, DAY_OF_YEAR, 366], 'BUDDHIST-2567-03-31'],
    [[ERA, BUDDHIST, YEAR_OF_ERA, 2482, DAY_OF_YEAR, 276], 'BUDDHIST-2482-01-01'],
    [[ERA, BUDDHIST, YEAR_OF_ERA, 2483, DAY_OF_YEAR, 276], 'Invalid Thai calendar date.'],
    [[ERA, BUDDHIST, YEAR_OF_ERA, 2484, DAY_OF_YEAR, 1], 'BUDDHIST-2484-01-01'],
    [[ERA, BUDDHIST, YEAR_OF_ERA, 2484, MONTH_OF_YEAR, Month.MAY], undefined],
    [[ERA, BUDDHIST], 'Missing Thai year.'],
    [[YEAR_OF_ERA, 2484, DAY_OF_YEAR, 1], 'Missing Thai era.'],
  ])('builds dates from parsed values (%#)', (values, wanted) => {
    // Elements sit at even indexes with their value right after, so odd indexes are dropped and
    // each element is paired with its neighbour.
    const parsed = new Parsed(...values.flatMap((value, i) => (i % 2 ? [] : [[value, values[i + 1]] as never])));
    // Without a date, the message left in `parsed` is compared. Year and month without a day yield
    // neither, hence the undefined row.
    expect(ThaiSolarCalendar.axis().createFrom(parsed, noSettings, false)?.toString() ?? parsed.message).toBe(wanted);
  });

  test('lenient parsing assumes the Buddhist era', () => {
    // The same values fail with 'Missing Thai era.' when the third argument is false.
    const parsed = new Parsed([YEAR_OF_ERA, 2484], [DAY_OF_YEAR, 1]);
    expect(`${ThaiSolarCalendar.axis().createFrom(parsed, noSettings, true, false)}`).toBe('BUDDHIST-2484-01-01');
  });
});
