/*
 * Turns the parts of a repeat rule into predicates that accept or reject one date at a time.
 * Day-based parts become a function that returns a month's matching days as a bit mask, which
 * dayFilter caches and tests. Time parts share timeFilter, while the month and week-interval
 * filters make their own test.
 */
import { type Predicate, Predicates } from '../util/Predicates.ts';
import { TimeUtils } from '../util/TimeUtils.ts';
import { type DateValue, hasTime, type TimeValue } from '../values/DateValue.ts';
import type { Weekday } from '../values/Weekday.ts';
import type { WeekdayNum } from '../values/WeekdayNum.ts';
import { byMonthDays, byWeekdays, byWeekNos, byYearDays, type DaysOfMonth } from './monthDays.ts';

type DateFilter = Predicate<DateValue>;

/** Predicates for the rule parts that filter the dates which the generators produce. */
export class Filters {
  private constructor() {}

  /**
   * An empty list rejects every date, unlike in the time filters.
   */
  static byMonthFilter(months: readonly number[]): DateFilter {
    const allowed = new Set(months);
    return { apply: (date) => allowed.has(date.month()) };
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

  /** Accepts dates in every `interval`-th week, counting from the week that contains `dtStart`. */
  static weekIntervalFilter(interval: number, wkst: Weekday, dtStart: DateValue): DateFilter {
    const start = weekOf(dtStart, wkst);
    // With interval 2, a date two weeks after the start's week leaves 0 and passes; one week after
    // leaves 1 and fails.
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

/** Caches the day mask of the most recent month, since dates arrive in order. */
function dayFilter(daysOf: DaysOfMonth): DateFilter {
  // NaN equals nothing, so the first call always computes a mask.
  let cachedMonth = Number.NaN;
  let days = 0;
  return {
    apply: (date) => {
      const dateMonth = date.year() * 12 + date.month();
      if (dateMonth !== cachedMonth) days = daysOf(date.year(), date.month());
      cachedMonth = dateMonth;
      // Bit n stands for day n. Day 31 is the sign bit, and `& 1` discards the copies of it that
      // the shift brings in.
      return ((days >> date.day()) & 1) === 1;
    },
  };
}

function timeFilter(values: readonly number[], valueCount: number, valueOf: (time: TimeValue) => number): DateFilter {
  const allowed = new Set(values);
  // An empty or complete list restricts nothing. SerialInstanceGenerator recognizes this exact
  // object and drops the filter, so don't return an equivalent new predicate.
  if (allowed.size === 0 || allowed.size === valueCount) return Predicates.ALWAYS_TRUE;
  return { apply: (date) => hasTime(date) && allowed.has(valueOf(date)) };
}

/** Returns a running week number, for weeks that start on `wkst`. */
function weekOf(date: DateValue, wkst: Weekday): number {
  // If wkst.ordinal is 1, day numbers 8 to 14 give week 1 and 15 starts week 2.
  return Math.floor((TimeUtils.fixedFromGregorian(date) - wkst.ordinal) / 7);
}
