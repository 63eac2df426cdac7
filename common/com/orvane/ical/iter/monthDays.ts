import { dayOf } from '#core/gregorian.ts';
import type { DTBuilder } from '../util/DTBuilder.ts';
import { TimeUtils } from '../util/TimeUtils.ts';
import { Weekday } from '../values/Weekday.ts';
import type { WeekdayNum } from '../values/WeekdayNum.ts';
import { Generator } from './Generator.ts';
import { Util } from './Util.ts';

/** The days of a month that a part of a rule names, as bits: bit 1 is the first of the month. */
export type DaysOfMonth = (year: number, month: number) => number;

/** The days 1, 8, 15, 22 and 29. */
const EVERY_WEEK = 0x20408102;

/** Days that a month doesn't have are left out, not moved. */
export function byMonthDays(list: readonly number[]): DaysOfMonth {
  const monthDays = Util.uniquify(list);
  return (year, month) => {
    const length = TimeUtils.monthLength(year, month);
    return bits(length, monthDays, (day) => (day < 0 ? day + length + 1 : day));
  };
}

export function byYearDays(list: readonly number[]): DaysOfMonth {
  const yearDays = Util.uniquify(list);
  return (year, month) => {
    const length = TimeUtils.yearLength(year);
    const before = TimeUtils.dayOfYear(year, month, 1);
    return bits(TimeUtils.monthLength(year, month), yearDays, (day) => (day < 0 ? day + length + 1 : day) - before);
  };
}

/** Weekdays with an ordinal are counted through the month, or through the year. */
export function byWeekdays(list: readonly WeekdayNum[], inYear: boolean): DaysOfMonth {
  const weekdays = [...new Map(list.map((weekday) => [weekday.toIcal(), weekday])).values()];
  return (year, month) => {
    const length = TimeUtils.monthLength(year, month);
    const firstOfMonth = Weekday.firstDayOfWeekInMonth(year, month);
    const first = inYear ? Weekday.firstDayOfWeekInMonth(year, 1) : firstOfMonth;
    const periodLength = inYear ? TimeUtils.yearLength(year) : length;
    const before = inYear ? TimeUtils.dayOfYear(year, month, 1) : 0;
    let days = 0;
    for (const { num, wday } of weekdays) {
      days |=
        num === 0
          ? EVERY_WEEK << ((7 + wday.ordinal - firstOfMonth.ordinal) % 7)
          : 1 << Util.dayNumToDate(first, periodLength, num, wday, before, length);
    }
    return days & allDays(length);
  };
}

/** Week 1 is the first that has at least four days in the year. Only the days that lie in the year itself count. */
export function byWeekNos(list: readonly number[], wkst: Weekday): DaysOfMonth {
  const weekNos = Util.uniquify(list);
  return (year, month) => {
    const start = startOfWeek1(year, wkst);
    const weeks = (startOfWeek1(year + 1, wkst) - start) / 7;
    const before = dayOf(year, month, 0);
    let days = 0;
    for (const weekNo of weekNos) {
      const week = weekNo < 0 ? weekNo + weeks + 1 : weekNo;
      const first = start + (week - 1) * 7 - before;
      if (week < 1 || week > weeks || first < -5 || first > 31) continue;
      // The seven days from the first one on; those before the month fall out.
      days |= first >= 0 ? 127 << first : 127 >> -first;
    }
    return days & allDays(TimeUtils.monthLength(year, month));
  };
}

function startOfWeek1(year: number, wkst: Weekday): number {
  const fourth = dayOf(year, 1, 4);
  return fourth - ((7 + Weekday.ofDay(fourth).ordinal - wkst.ordinal) % 7);
}

function bits(length: number, list: readonly number[], dayOfMonth: (value: number) => number): number {
  let days = 0;
  for (const value of list) {
    const day = dayOfMonth(value);
    if (day >= 1 && day <= length) days |= 1 << day;
  }
  return days;
}

function allDays(length: number): number {
  return (-2 >>> (31 - length)) & -2;
}

/**
 * Hands out the named days of each month.
 * @internal
 */
export class MonthDayGenerator extends Generator {
  private left: number;

  /** In the month of the start, days before `from` are past. */
  constructor(
    private readonly daysOf: DaysOfMonth,
    private year: number,
    private month: number,
    from = 1,
  ) {
    super();
    this.left = daysOf(year, month) & (-1 << from);
  }

  generate(at: DTBuilder): boolean {
    if (at.month !== this.month || at.year !== this.year) {
      this.year = at.year;
      this.month = at.month;
      this.left = this.daysOf(at.year, at.month);
    }
    if (this.left === 0) return false;
    at.day = 31 - Math.clz32(this.left & -this.left);
    this.left &= this.left - 1;
    return true;
  }
}
