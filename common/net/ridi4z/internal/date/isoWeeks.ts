import { yearIn } from '#core/gregorian.ts';
import { dateOfUtcDay, daysSinceMonday, utcDayOf } from '../../base/utcDays.ts';

/** The Monday of week 1, which is the week of 4 January. */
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

/** 52 or 53. */
export function weeksIn(year: number): number {
  return (startOfWeekYear(year + 1) - startOfWeekYear(year)) / 7;
}
