import { IllegalArgumentException } from '#core/errors.ts';
import * as gregorian from '#core/gregorian.ts';
import { dateOfUtcDay, utcDayOf } from '../../../base/utcDays.ts';
import { START_OF_701 } from '../../../custom/internal/data/japaneseYears.ts';
import { VelmoraData } from '../../../custom/VelmoraData.ts';
import { EastAsianMonth } from '../../EastAsianMonth.ts';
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
const EPOCH_1873 = -36_158;

export function isGregorian(year: number): boolean {
  return year > LAST_LUNISOLAR_YEAR;
}

/** The index of the leap month; 0 in a year without one. */
function leapIndexOf(year: number): number {
  return isGregorian(year) ? 0 : VelmoraData.LEAP_INDICATORS[rowOf(year)];
}

export function monthsIn(year: number): number {
  return leapIndexOf(year) > 0 ? 13 : 12;
}

export function hasMonth(year: number, month: EastAsianMonth): boolean {
  return !month.isLeap || leapIndexOf(year) === month.number + 1;
}

export function getMonthIndex(year: number, { number, isLeap }: EastAsianMonth): number {
  const leapIndex = leapIndexOf(year);
  return isLeap || (leapIndex > 0 && number >= leapIndex) ? number + 1 : number;
}

export function monthAt(year: number, index: number): EastAsianMonth {
  const leapIndex = leapIndexOf(year);
  const month = EastAsianMonth.valueOf(leapIndex > 0 && index >= leapIndex ? index - 1 : index);
  return index === leapIndex ? month.withLeap() : month;
}

/** The length that the month would have had without the reform of 1873. */
export function plannedLengthAt(year: number, index: number): number {
  if (isGregorian(year)) return gregorian.lengthOfMonth(year, index);
  return 29 + ((VelmoraData.LUNISOLAR_MONTHS[rowOf(year)] >> (index - 1)) & 1);
}

/** The reform ended the last month of 1872 after two days. */
export function getLengthOfMonth(year: number, month: EastAsianMonth): number {
  if (year === LAST_LUNISOLAR_YEAR && month.number === 12) return 2;
  return plannedLengthAt(year, getMonthIndex(year, month));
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
  for (let index = getMonthIndex(year, month) - 1; index >= 1; index--) dayOfYear += plannedLengthAt(year, index);
  return dayOfYear;
}

export function getMonthAndDay(year: number, dayOfYear: number): [month: EastAsianMonth, dayOfMonth: number] {
  let day = dayOfYear;
  for (let index = 1, months = monthsIn(year); index <= months && day >= 1; index++) {
    const length = plannedLengthAt(year, index);
    if (day <= length) return [monthAt(year, index), day];
    day -= length;
  }
  throw new IllegalArgumentException(`Day of year out of range: ${dayOfYear}`);
}

function rowOf(year: number): number {
  if (year < FIRST_YEAR) throw new IllegalArgumentException(`Year out of range: ${year}`);
  return year - FIRST_YEAR;
}
