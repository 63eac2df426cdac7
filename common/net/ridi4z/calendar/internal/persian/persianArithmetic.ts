/** The Persian calendar on plain numbers. Days count from 1972-01-01. */
import { IllegalArgumentException } from '#core/errors.ts';
import { monthIn, packed, yearIn } from '#core/gregorian.ts';
import { dateOfUtcDay, utcDayOf } from '../../../base/utcDays.ts';

/** Add this to a Persian year to get the Gregorian year in whose March it begins. */
export const TO_GREGORIAN = 621;
export const MAX_YEAR = 3000;
/** 1 Farvardin 1 (0622-03-22) and 30 Esfand 3000 (3622-03-20), by Borkowski's method. */
export const FIRST_DAY = -492_997;
export const LAST_DAY = 602_729;

/** The years in which the 33-year cycle of leap years starts anew. */
const BREAK_YEARS = [
  -61, 9, 38, 199, 426, 686, 756, 818, 1111, 1181, 1210, 1635, 2060, 2097, 2192, 2262, 2324, 2394, 2456, 3178,
];

const DAYS_IN_33_YEARS = 12_053;
/** 1 Farvardin of the year 0 in the fixed 33-year cycle: 0621-03-21. */
const KHAYYAM_EPOCH = -493_363;

const DAYS_IN_2820_YEARS = 1_029_983;

/** Six months have 31 days and five have 30. `isLeapYear` is only called for the last, which has 29 or 30. */
export function daysInMonth(month: number, isLeapYear: () => boolean): number {
  if (month <= 6) return 31;
  return month < 12 || isLeapYear() ? 30 : 29;
}

export function daysBeforeMonth(month: number): number {
  return month <= 6 ? 31 * (month - 1) : 30 * (month - 1) + 6;
}

/** The Persian date of a day, as one number (see `packed`). `newYear` returns the first day of a year. */
export function persianDateOf(utcDay: number, newYear: (year: number) => number): number {
  const gregorian = dateOfUtcDay(utcDay);
  let year = yearIn(gregorian) - TO_GREGORIAN - (monthIn(gregorian) < 3 ? 1 : 0);
  let days = utcDay - newYear(year);
  if (days < 0) days = utcDay - newYear(--year);
  const month = Math.floor(days < 186 ? days / 31 : (days - 6) / 30) + 1;
  return packed(year, month, days - daysBeforeMonth(month) + 1);
}

/** K. M. Borkowski, "The Persian calendar for 3000 years" (1996). */
export function borkowskiNewYear(year: number): number {
  const next = BREAK_YEARS.findIndex((breakYear) => year < breakYear);
  if (year < 1 || next < 0) {
    throw new IllegalArgumentException(`Persian year out of range 1-${BREAK_YEARS.at(-1)}: ${year}`);
  }
  let leapDays = -14;
  for (let i = 1; i < next; i++) {
    const years = BREAK_YEARS[i] - BREAK_YEARS[i - 1];
    leapDays += Math.floor(years / 33) * 8 + ((years % 33) >> 2);
  }
  const span = BREAK_YEARS[next] - BREAK_YEARS[next - 1];
  const elapsed = year - BREAK_YEARS[next - 1];
  leapDays += Math.floor(elapsed / 33) * 8 + (((elapsed % 33) + 3) >> 2);
  if (span % 33 === 4 && span - elapsed === 4) leapDays++;

  const gregorianYear = year + TO_GREGORIAN;
  const gregorianLeapDays = (gregorianYear >> 2) - (((Math.floor(gregorianYear / 100) + 1) * 3) >> 2) - 150;
  return utcDayOf(gregorianYear, 3, 20 + leapDays - gregorianLeapDays);
}

/** Eight leap years spread evenly over 33: those at the positions 1, 5, 9, 13, 17, 22, 26 and 30. */
export function khayyamNewYear(year: number): number {
  return KHAYYAM_EPOCH + Math.floor((DAYS_IN_33_YEARS * year + 21) / 33);
}

/** 683 leap years in a cycle of 2820, counted from the year 474. */
export function birashkNewYear(year: number): number {
  const cycles = Math.floor((year - 474) / 2820);
  const yearInCycle = year - cycles * 2820;
  return FIRST_DAY + cycles * DAYS_IN_2820_YEARS + 365 * (yearInCycle - 1) + Math.floor((31 * yearInCycle - 5) / 128);
}
