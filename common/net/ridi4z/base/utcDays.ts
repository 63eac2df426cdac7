import { dateOf, dayOf } from '#core/gregorian.ts';

/** All calendars convert through the "UTC day", the number of days since 1972-01-01. This is that of 1970-01-01. */
export const UTC_DAY_OF_1970 = -730;

export function utcDayOf(year: number, month: number, day: number): number {
  return dayOf(year, month, day) + UTC_DAY_OF_1970;
}

/** Returns a packed date. Unpack it with `yearIn`, `monthIn` and `dayIn` from `#core/gregorian.ts`. */
export function dateOfUtcDay(day: number): number {
  return dateOf(day - UTC_DAY_OF_1970);
}

/** Returns 0 for a Monday to 6 for a Sunday. */
export function daysSinceMonday(day: number): number {
  const remainder = (day + 5) % 7;
  return remainder < 0 ? remainder + 7 : remainder;
}
