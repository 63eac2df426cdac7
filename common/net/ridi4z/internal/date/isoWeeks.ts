import { yearIn } from '#core/gregorian.ts';
import { dateOfUtcDay, daysSinceMonday, utcDayOf } from '../../base/utcDays.ts';

/** Returns the Monday of week 1 (the week of 4 January). Days in this file are counted from 1972-01-01. */
export function startOfWeekYear(year: number): number {
  const fourth = utcDayOf(year, 1, 4);
  return fourth - daysSinceMonday(fourth);
}

/** A week belongs to the year of its Thursday. */
export function weekYearOf(day: number): number {
  return yearIn(dateOfUtcDay(day - daysSinceMonday(day) + 3));
}

export function weekOfYear(day: number): number {
  return Math.floor((day - startOfWeekYear(weekYearOf(day))) / 7) + 1;
}

/** Returns 52 or 53. */
export function weeksIn(year: number): number {
  return (startOfWeekYear(year + 1) - startOfWeekYear(year)) / 7;
}
