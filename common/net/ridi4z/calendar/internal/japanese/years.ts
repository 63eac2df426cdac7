import { IllegalArgumentException } from '#core/errors.ts';
import * as gregorian from '#core/gregorian.ts';
import { dateOfUtcDay, utcDayOf } from '../../../base/utcDays.ts';
import { START_OF_701 } from '../../../custom/internal/data/japaneseYears.ts';
import { VelmoraData } from '../../../custom/VelmoraData.ts';
import type { EastAsianMonth } from '../../EastAsianMonth.ts';
import { LeapMonthOrder } from '../eastAsian/LeapMonthOrder.ts';
import { lastIndexAtMost } from '../lastIndexAtMost.ts';

/*
 * The years of the Japanese calendar: lunisolar until 1872, Gregorian from 1873.
 * A year is named by the Gregorian year in which it begins. A month's index is its position in the year, from 1,
 * where a leap month counts too. Days count from 1972-01-01.
 */

export const FIRST_YEAR = 701;
export const LAST_YEAR = 999_999_999;
export const FIRST_DAY = START_OF_701;
const LAST_LUNISOLAR_YEAR = 1872;
export const EPOCH_1873 = -36_158;

export function isGregorian(year: number): boolean {
  return year > LAST_LUNISOLAR_YEAR;
}

/** The table stores the leap month's position in the year (its number plus one), or 0 if there is none. */
export const monthOrder = new LeapMonthOrder((year) =>
  isGregorian(year) ? 0 : Math.max(VelmoraData.LEAP_INDICATORS[rowOf(year)] - 1, 0),
);

/** The length that the month would have had without the reform of 1873. */
export function plannedLengthAt(year: number, index: number): number {
  if (isGregorian(year)) return gregorian.lengthOfMonth(year, index);
  return 29 + ((VelmoraData.LUNISOLAR_MONTHS[rowOf(year)] >> (index - 1)) & 1);
}

/** The reform ended the last month of 1872 after two days. */
export function getLengthOfMonth(year: number, month: EastAsianMonth): number {
  if (year === LAST_LUNISOLAR_YEAR && month.number === 12) return 2;
  return plannedLengthAt(year, monthOrder.positionOf(year, month));
}

export function getLengthOfYear(year: number): number {
  return startOfYear(year + 1) - startOfYear(year);
}

export function startOfYear(year: number): number {
  return isGregorian(year) ? utcDayOf(year, 1, 1) : VelmoraData.START_OF_YEAR[rowOf(year)];
}

export function yearOfDay(utcDays: number): number {
  if (utcDays >= EPOCH_1873) return gregorian.yearIn(dateOfUtcDay(utcDays));
  return FIRST_YEAR + lastIndexAtMost(VelmoraData.START_OF_YEAR, utcDays);
}

export function getDayOfYear(year: number, month: EastAsianMonth, dayOfMonth: number): number {
  let dayOfYear = dayOfMonth;
  const position = monthOrder.positionOf(year, month);
  for (let index = 1; index < position; index++) dayOfYear += plannedLengthAt(year, index);
  return dayOfYear;
}

export function getMonthAndDay(year: number, dayOfYear: number): [month: EastAsianMonth, dayOfMonth: number] {
  let day = dayOfYear;
  for (let index = 1, months = monthOrder.count(year); index <= months && day >= 1; index++) {
    const length = plannedLengthAt(year, index);
    if (day <= length) return [monthOrder.monthAt(year, index), day];
    day -= length;
  }
  throw new IllegalArgumentException(`Day of year out of range: ${dayOfYear}`);
}

function rowOf(year: number): number {
  if (year < FIRST_YEAR) throw new IllegalArgumentException(`Year out of range: ${year}`);
  return year - FIRST_YEAR;
}
