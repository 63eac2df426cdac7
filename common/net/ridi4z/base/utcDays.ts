import { dateOf, dayOf } from '#core/gregorian.ts';

/** The Gregorian calendar on the day number that all calendars share: the days since 1972-01-01. */
export const UTC_DAY_OF_1970 = -730;

export function utcDayOf(year: number, month: number, day: number): number {
  return dayOf(year, month, day) + UTC_DAY_OF_1970;
}

/** Packed: see `yearIn`, `monthIn` and `dayIn` of the Gregorian arithmetic. */
export function dateOfUtcDay(day: number): number {
  return dateOf(day - UTC_DAY_OF_1970);
}

/** 0 on a Monday to 6 on a Sunday. */
export function daysSinceMonday(day: number): number {
  const rest = (day + 5) % 7;
  return rest < 0 ? rest + 7 : rest;
}
