import { dayOf } from '#core/gregorian.ts';
import type { DTBuilder } from '../util/DTBuilder.ts';
import { TimeUtils } from '../util/TimeUtils.ts';
import { Weekday } from '../values/Weekday.ts';
import type { WeekdayNum } from '../values/WeekdayNum.ts';
import { Generator } from './Generator.ts';
import { Util } from './Util.ts';

/** Returns a bit mask of the days in a month that a rule part selects. Bit 1 is the first of the month. */
export type DaysOfMonth = (year: number, month: number) => number;

/** The mask for days 1, 8, 15, 22 and 29. */
const EVERY_WEEK = 0x20408102;

/** Days that don't exist in a month are skipped, not clamped. */
export function byMonthDays(list: readonly number[]): DaysOfMonth {
  const monthDays = Util.uniquify(list);
  return (year, month) => {
    const length = TimeUtils.monthLength(year, month);
    return toDayMask(length, monthDays, (day) => (day < 0 ? day + length + 1 : day));
  };
}

export function byYearDays(list: readonly number[]): DaysOfMonth {
  const yearDays = Util.uniquify(list);
  return (year, month) => {
    const length = TimeUtils.yearLength(year);
    const before = TimeUtils.dayOfYear(year, month, 1);
    return toDayMask(
      TimeUtils.monthLength(year, month),
      yearDays,
      (day) => (day < 0 ? day + length + 1 : day) - before,
    );
  };
}

/** An ordinal, as in 2MO, counts within the year if `inYear` is true, and otherwise within the month. */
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
    return days & fullMonthMask(length);
  };
}

/**
 * Week 1 is the first week with at least four days in the year. Days of a week that fall outside the year are omitted.
 */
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
      // Set seven bits starting at `first`. Those for days before the month are dropped.
      days |= first >= 0 ? 127 << first : 127 >> -first;
    }
    return days & fullMonthMask(TimeUtils.monthLength(year, month));
  };
}

function startOfWeek1(year: number, wkst: Weekday): number {
  const fourth = dayOf(year, 1, 4);
  return fourth - ((7 + Weekday.ofDay(fourth).ordinal - wkst.ordinal) % 7);
}

function toDayMask(length: number, list: readonly number[], dayOfMonth: (value: number) => number): number {
  let days = 0;
  for (const value of list) {
    const day = dayOfMonth(value);
    if (day >= 1 && day <= length) days |= 1 << day;
  }
  return days;
}

function fullMonthMask(length: number): number {
  return (-2 >>> (31 - length)) & -2;
}

/**
 * Generates the selected days of each month.
 * @internal
 */
export class MonthDayGenerator extends Generator {
  private remainingDays: number;

  /** In the start's month, days before `from` are skipped. */
  constructor(
    private readonly daysOf: DaysOfMonth,
    private year: number,
    private month: number,
    from = 1,
  ) {
    super();
    this.remainingDays = daysOf(year, month) & (-1 << from);
  }

  generate(at: DTBuilder): boolean {
    if (at.month !== this.month || at.year !== this.year) {
      this.year = at.year;
      this.month = at.month;
      this.remainingDays = this.daysOf(at.year, at.month);
    }
    if (this.remainingDays === 0) return false;
    at.day = 31 - Math.clz32(this.remainingDays & -this.remainingDays);
    this.remainingDays &= this.remainingDays - 1;
    return true;
  }
}
