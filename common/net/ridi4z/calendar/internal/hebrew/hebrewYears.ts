import { IllegalArgumentException } from '#core/errors.ts';
import { once } from '#core/once.ts';

/*
 * The arithmetic of the fixed Hebrew calendar, after Reingold and Dershowitz, "Calendrical Calculations". Days are
 * counted from 1972-01-01. Months are numbered from Tishri, 1 to 13; a standard year has no month 6.
 */

/** 1 Tishri of the year 1, a Monday. */
export const EPOCH = -2_093_320;
export const ADAR_I = 6;
const HESHVAN = 2;
const KISLEV = 3;
const ELUL = 13;
/** In a regular year. Heshvan can have a day more, Kislev a day less. */
const MONTH_LENGTHS = [30, 29, 30, 29, 30, 30, 29, 30, 29, 30, 29, 30, 29];
const PARTS_PER_DAY = 25_920;
const MEAN_YEAR = 35_975_351 / 98_496;

/** Seven of every nineteen years have thirteen months. */
export function isLeapYear(year: number): boolean {
  if (year < 0) throw new IllegalArgumentException(`Hebrew year is not positive: ${year}`);
  return (7 * year + 1) % 19 < 7;
}

/** The days from the epoch to the mean new moon (molad) of Tishri, postponed past Sunday, Wednesday and Friday. */
function elapsedDays(year: number): number {
  const months = Math.floor((235 * year - 234) / 19);
  // A month is 29 days and 13,753 parts. The constant moves a molad at or after noon to the next day.
  const days = 29 * months + Math.floor((12_084 + 13_753 * months) / PARTS_PER_DAY);
  return (((3 * (days + 1)) % 7) + 7) % 7 < 3 ? days + 1 : days;
}

/** 1 Tishri. It is postponed once more where a year would otherwise have 356 or 382 days. */
function computeNewYear(year: number): number {
  const days = elapsedDays(year);
  if (elapsedDays(year + 1) - days === 356) return EPOCH + days + 2;
  return EPOCH + days + (days - elapsedDays(year - 1) === 382 ? 1 : 0);
}

/** Indexed by year. 0 means not cached, which is safe because day 0 (1972-01-01) is not a Hebrew New Year. */
const newYearCache = once(() => new Int32Array(10_001));

function newYear(year: number): number {
  const cache = newYearCache();
  // A typed array ignores an index out of range, so such years are computed each time.
  const day = cache[year] || computeNewYear(year);
  cache[year] = day;
  return day;
}

export function lengthOfYear(year: number): number {
  return newYear(year + 1) - newYear(year);
}

/** Adar I has 30 days here even in a year that lacks it. */
export function lengthOfMonth(year: number, month: number): number {
  if (month === HESHVAN) return lengthOfYear(year) % 10 === 5 ? 30 : 29;
  if (month === KISLEV) return lengthOfYear(year) % 10 === 3 ? 29 : 30;
  return MONTH_LENGTHS[month - 1] as number;
}

/** The length of a month in a year, or 0 if the year doesn't have that month. */
function daysTaken(year: number, month: number): number {
  return month === ADAR_I && !isLeapYear(year) ? 0 : lengthOfMonth(year, month);
}

export function toDayCount(year: number, month: number, day: number): number {
  let count = newYear(year) + day - 1;
  for (let before = 1; before < month; before++) count += daysTaken(year, before);
  return count;
}

export function toFields(dayCount: number): { year: number; month: number; day: number } {
  // The estimate is at most one year off.
  let year = Math.floor((dayCount - EPOCH) / MEAN_YEAR) + 1;
  if (dayCount < newYear(year)) year--;
  else if (dayCount >= newYear(year + 1)) year++;
  let day = dayCount - newYear(year) + 1;
  let month = 1;
  for (; month < ELUL; month++) {
    const length = daysTaken(year, month);
    if (day <= length) break;
    day -= length;
  }
  return { year, month, day };
}
