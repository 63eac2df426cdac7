import { type Predicate, Predicates } from '../util/Predicates.ts';
import { TimeUtils } from '../util/TimeUtils.ts';
import { type DateValue, hasTime, type TimeValue } from '../values/DateValue.ts';
import type { Weekday } from '../values/Weekday.ts';
import type { WeekdayNum } from '../values/WeekdayNum.ts';
import { byMonthDays, byWeekdays, byWeekNos, byYearDays, type DaysOfMonth } from './monthDays.ts';

type DateFilter = Predicate<DateValue>;

/** The parts of a rule that only limit the dates which others find. */
export class Filters {
  private constructor() {}

  static byMonthFilter(months: readonly number[]): DateFilter {
    const listed = new Set(months);
    return { apply: (date) => listed.has(date.month()) };
  }

  static byMonthDayFilter(monthDays: readonly number[]): DateFilter {
    return dayFilter(byMonthDays(monthDays));
  }

  static byYearDayFilter(yearDays: readonly number[]): DateFilter {
    return dayFilter(byYearDays(yearDays));
  }

  static byWeekNoFilter(weekNos: readonly number[], wkst: Weekday): DateFilter {
    return dayFilter(byWeekNos(weekNos, wkst));
  }

  static byDayFilter(days: readonly WeekdayNum[], weeksInYear: boolean): DateFilter {
    return dayFilter(byWeekdays(days, weeksInYear));
  }

  /** Every so many weeks from the one that holds the start. */
  static weekIntervalFilter(interval: number, wkst: Weekday, dtStart: DateValue): DateFilter {
    const start = weekOf(dtStart, wkst);
    return { apply: (date) => (weekOf(date, wkst) - start) % interval === 0 };
  }

  static byHourFilter(hours: readonly number[]): DateFilter {
    return timeFilter(hours, 24, (time) => time.hour());
  }

  static byMinuteFilter(minutes: readonly number[]): DateFilter {
    return timeFilter(minutes, 60, (time) => time.minute());
  }

  static bySecondFilter(seconds: readonly number[]): DateFilter {
    return timeFilter(seconds, 60, (time) => time.second());
  }
}

/** Dates come in their order: those of one month are looked up together. */
function dayFilter(daysOf: DaysOfMonth): DateFilter {
  let month = Number.NaN;
  let days = 0;
  return {
    apply: (date) => {
      const asked = date.year() * 12 + date.month();
      if (asked !== month) days = daysOf(date.year(), date.month());
      month = asked;
      return ((days >> date.day()) & 1) === 1;
    },
  };
}

function timeFilter(values: readonly number[], all: number, valueOf: (time: TimeValue) => number): DateFilter {
  const listed = new Set(values);
  if (listed.size === 0 || listed.size === all) return Predicates.ALWAYS_TRUE;
  return { apply: (date) => hasTime(date) && listed.has(valueOf(date)) };
}

/** Weeks that begin on `wkst`, counted through. */
function weekOf(date: DateValue, wkst: Weekday): number {
  return Math.floor((TimeUtils.fixedFromGregorian(date) - wkst.ordinal) / 7);
}
