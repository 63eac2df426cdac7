import { Weekday } from '#ical/values/Weekday.ts';
import { WeekdayNum } from '#ical/values/WeekdayNum.ts';
import { OVCalendar } from '#task/OVCalendar.ts';

type Weekdays = readonly WeekdayNum[];

/** The weekday at an index from 0 (Sunday) to 6 (Saturday). */
export function getWeekDay(index: number): Weekday {
  return Weekday.VALUES[index] as Weekday;
}

const weekdayOf = (date: OVCalendar) => getWeekDay(date.get(OVCalendar.DAY_OF_WEEK) - 1);
const isWeekend = ({ wday }: WeekdayNum) => wday === Weekday.SA || wday === Weekday.SU;
const sumOfDayNumbers = (days: Weekdays) => days.reduce((sum, { wday }) => sum + wday.javaDayNum, 0);

/** The date's weekday with its ordinal in the month, such as 2TU. A fifth weekday becomes -1 (the last). */
export function createMonthWeekdayNum(date: OVCalendar): WeekdayNum {
  const ordinal = date.get(OVCalendar.DAY_OF_WEEK_IN_MONTH);
  return new WeekdayNum(ordinal === 5 ? -1 : ordinal, weekdayOf(date));
}

/** The date's weekday without an ordinal. */
export function createWeekdayNum(date: OVCalendar): WeekdayNum {
  return new WeekdayNum(0, weekdayOf(date));
}

/** Whether the list has the weekday with this number, 1 (Sunday) to 7 (Saturday). */
export function isRepeatDaysInWeek(dayNumber: number, days: Weekdays): boolean {
  return days.some(({ wday }) => wday.javaDayNum === dayNumber);
}

/**
 * Whether the list is Monday to Friday. Only checks for five entries, no weekend day and the sum of the day numbers.
 */
export function isRRuleWeekdays(days: Weekdays | null | undefined): boolean {
  return days?.length === 5 && !days.some(isWeekend) && sumOfDayNumbers(days) === 20;
}

/** Whether the list is Saturday and Sunday. */
export function isRRuleWeekends(days: Weekdays | null | undefined): boolean {
  return days?.length === 2 && days.every(isWeekend) && sumOfDayNumbers(days) === 8;
}
