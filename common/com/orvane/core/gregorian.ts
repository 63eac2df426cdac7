/**
 * Day arithmetic for the proleptic Gregorian calendar, on plain numbers. An epoch day counts from 1970-01-01.
 * Internally a year starts in March, so that the leap day comes last (Howard Hinnant's "days from civil" algorithm).
 */
const DAYS_BEFORE_1970 = 719_468;
const DAYS_PER_ERA = 146_097;

/** Returns the epoch day of a date. `month` is 1 to 12. A `day` outside the month rolls over into other months. */
export function dayOf(year: number, month: number, day: number): number {
  const y = month <= 2 ? year - 1 : year;
  const era = Math.floor(y / 400);
  // Within a 400-year era all values fit in 32 bits, and `| 0` makes the divisions several times faster.
  const yearOfEra = (y - era * 400) | 0;
  const monthFromMarch = (month > 2 ? month - 3 : month + 9) | 0;
  const daysBeforeMonth = ((153 * monthFromMarch + 2) / 5) | 0;
  const daysBeforeYear = yearOfEra * 365 + (yearOfEra >> 2) - ((yearOfEra / 100) | 0);
  return era * DAYS_PER_ERA + daysBeforeYear + daysBeforeMonth + day - 1 - DAYS_BEFORE_1970;
}

/** Packs a date into one number. Unpack it with `yearIn`, `monthIn` and `dayIn`. */
export function packed(year: number, month: number, day: number): number {
  return year * 512 + month * 32 + day;
}

/** Converts an epoch day to a packed date. */
export function dateOf(day: number): number {
  const shifted = day + DAYS_BEFORE_1970;
  const era = Math.floor(shifted / DAYS_PER_ERA);
  const dayOfEra = (shifted - era * DAYS_PER_ERA) | 0;
  const leapDays = ((dayOfEra / 1460) | 0) - ((dayOfEra / 36_524) | 0) + ((dayOfEra / 146_096) | 0);
  const yearOfEra = ((dayOfEra - leapDays) / 365) | 0;
  const dayOfYear = (dayOfEra - 365 * yearOfEra - (yearOfEra >> 2) + ((yearOfEra / 100) | 0)) | 0;
  const monthFromMarch = ((5 * dayOfYear + 2) / 153) | 0;
  const month = monthFromMarch < 10 ? monthFromMarch + 3 : monthFromMarch - 9;
  const year = era * 400 + yearOfEra + (month <= 2 ? 1 : 0);
  return packed(year, month, dayOfYear - (((153 * monthFromMarch + 2) / 5) | 0) + 1);
}

export const yearIn = (date: number): number => Math.floor(date / 512);
export const monthIn = (date: number): number => (date >> 5) & 15;
export const dayIn = (date: number): number => date & 31;

/** Returns the weekday of an epoch day: 0 = Sunday to 6 = Saturday. */
export function weekdayOf(day: number): number {
  return (((day + 4) % 7) + 7) % 7;
}

export function isLeapYear(year: number): boolean {
  return (year & 3) === 0 && ((year | 0) % 100 !== 0 || (year & 15) === 0);
}

export function lengthOfMonth(year: number, month: number): number {
  return month === 2
    ? isLeapYear(year)
      ? 29
      : 28
    : month === 4 || month === 6 || month === 9 || month === 11
      ? 30
      : 31;
}

export function isDate(year: number, month: number, day: number): boolean {
  return month >= 1 && month <= 12 && day >= 1 && day <= lengthOfMonth(year, month);
}
