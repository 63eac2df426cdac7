import { dateOfUtcDay, utcDayOf } from '#chrono/base/utcDays.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { dayIn, monthIn, yearIn } from '#core/gregorian.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { Utils } from '#task/Utils.ts';
import { type LunarDate, lunarDifference } from './internal/lunarDifference.ts';
import {
  FIRST_YEAR,
  findMonth,
  firstTableDay,
  LAST_YEAR,
  type LunarMonth,
  leapMonthOf,
  monthContaining,
  monthsOfYear,
} from './internal/lunarMonths.ts';
import {
  DAY_UNITS,
  dayNumeral,
  lastDayText,
  MONTH_NUMERALS,
  monthDayText,
  monthNumeral,
  sexagenaryName,
} from './internal/lunarTexts.ts';
import { Lunar } from './Lunar.ts';

const BIG_OR_SMALL: readonly string[] = ['大', '小', '大', '小', '大', '小', '大', '大', '小', '大', '小', '大'];

const YEAR_OUT_OF_RANGE = '年份必须在1900-2099之间';
const MONTH_OUT_OF_RANGE = '月份必须在1-12之间';
const SEARCH_OUT_OF_RANGE = '计算超出支持的年份范围(1900-2099)';

/** What the lenient operations assume for a year outside the table. */
const FALLBACK = { leapMonth: 8, monthLength: 30, yearLength: 348 };

/**
 * Conversions, searches and texts of the Chinese lunar calendar. Where a month may be negative, -m is the leap month
 * that follows month m. Gregorian results are at midnight in the user's zone.
 */
export class LunarUtil {
  static readonly CHN_MONTH_NUMBER = MONTH_NUMERALS;
  static readonly CHN_DAY_NUMBER = DAY_UNITS;
  static readonly BIG_OR_SMALL = BIG_OR_SMALL;

  private constructor() {}

  /** Converts the value's year, month and day or, if `timeZone` is given, the date of its instant in that zone. */
  static solar2Lunar(date: OVCalendar, timeZone?: string): Lunar {
    return new Lunar(timeZone ? CalendarWrapperUtils.getInstanceByTimeAndZone(date.getTimeInMillis(), timeZone) : date);
  }

  /** Lenient: a day past the month's end overflows into the next month, and a wrong `isLeapMonth` is ignored. */
  static lunar2Solar(yyyyMMdd: string, isLeapMonth: boolean): OVCalendar {
    const year = Utils.stringToInt(yyyyMMdd.slice(0, 4));
    const month = Utils.stringToInt(yyyyMMdd.slice(4, 6));
    const day = Utils.stringToInt(yyyyMMdd.slice(6, 8));
    const lengthOf = (number: number, isLeap: boolean) =>
      findMonth(year, number, isLeap)?.length ?? FALLBACK.monthLength;

    let utcDay = firstTableDay() + day - 1;
    for (let earlier = FIRST_YEAR; earlier < year; earlier++) {
      utcDay += monthsOfYear(earlier).reduce((sum, { length }) => sum + length, 0) || FALLBACK.yearLength;
    }
    for (let earlier = 1; earlier < month; earlier++) {
      utcDay += lengthOf(earlier, false) + (LunarUtil.isLeap(year, earlier) ? lengthOf(earlier, true) : 0);
    }
    if (isLeapMonth && LunarUtil.isLeap(year, month)) utcDay += lengthOf(month, false);
    return midnightOf(utcDay);
  }

  /** Strict: throws `IllegalArgumentException` for a date that doesn't exist. */
  static lunarToSolar(lunarYear: number, lunarMonth: number, lunarDay: number): OVCalendar {
    check(isBetween(lunarYear, FIRST_YEAR, LAST_YEAR), `农历${YEAR_OUT_OF_RANGE}`);
    checkLunarMonth(lunarMonth);
    const { firstDay, length } = requireMonth(lunarYear, lunarMonth);
    checkLunarDay(lunarDay, length);
    return midnightOf(firstDay + lunarDay - 1);
  }

  /** Whether a leap month follows this month in this year. */
  static isLeap(year: number, month: number): boolean {
    return month === (leapMonthOf(year) ?? FALLBACK.leapMonth);
  }

  /** The year's months in order, with a leap month as a negative number: [1, 2, -2, 3, …, 12]. */
  static getLunarMonths(year: number): number[] {
    check(isBetween(year, FIRST_YEAR, LAST_YEAR), YEAR_OUT_OF_RANGE);
    return monthsOfYear(year).map(({ number, isLeap }) => (isLeap ? -number : number));
  }

  static getLunarMonthDays(year: number, month: number): number {
    return requireMonth(year, month).length;
  }

  /** The date in the lunar year `year`, or in the nearest earlier year that has this month and day. */
  static getPreviousLunarDate(lunarMonth: number, lunarDay: number, year: number): OVCalendar {
    checkLunarMonth(lunarMonth);
    checkLunarDay(lunarDay, 30);
    for (let lunarYear = Math.min(year, LAST_YEAR); lunarYear >= FIRST_YEAR; lunarYear--) {
      const date = findDate(lunarYear, lunarMonth, lunarDay);
      if (date) return date;
    }
    throw new IllegalArgumentException(SEARCH_OUT_OF_RANGE);
  }

  /** The first date with this month and day after the Gregorian day `dateYMD`, a decimal number yyyymmdd. */
  static getNextLunarDate(lunarMonth: number, lunarDay: number, dateYMD: number): OVCalendar {
    checkLunarMonth(lunarMonth);
    checkLunarDay(lunarDay, 30);
    // A day in January or February may still belong to the previous lunar year.
    const firstYear = Math.max(Math.trunc(dateYMD / 10000) - 1, FIRST_YEAR);
    for (let lunarYear = firstYear; lunarYear <= LAST_YEAR; lunarYear++) {
      const date = findDate(lunarYear, lunarMonth, lunarDay);
      if (date && date.dateInt > dateYMD) return date;
    }
    throw new IllegalArgumentException(SEARCH_OUT_OF_RANGE);
  }

  /** The difference between two dates in lunar years, months and days. The order of the arguments doesn't matter. */
  static computeLunarYearMonthDay(
    anchorDate: OVCalendar,
    date: OVCalendar,
  ): [years: number, months: number, days: number] {
    const [earlier, later] = anchorDate.dateInt > date.dateInt ? [date, anchorDate] : [anchorDate, date];
    return lunarDifference(requireDate(earlier), requireDate(later));
  }

  static getChnMonth(month: number): string {
    return monthNumeral(month);
  }

  static getChnDay(day: number): string {
    return dayNumeral(day);
  }

  /** "大" for the Gregorian months of 31 days, "小" for the others. */
  static getBigOrSmall(month: number): string {
    return BIG_OR_SMALL[month - 1] ?? '';
  }

  /** As in "农历八月十五". Day -1 is the last day of the month. */
  static getLunarMonthDayString(month: number, day: number, format30AsLastDay = false): string {
    const isLastDay = day === -1 || (format30AsLastDay && day === 30);
    return `农历${isLastDay ? lastDayText(month) : monthDayText(month, day)}`;
  }

  /** The year's name in the sexagenary cycle, as in "甲辰". */
  static cyclical(year: number): string {
    return sexagenaryName(year);
  }

  /** The same as `cyclical`. */
  static getChineseZodiacYear(year: number): string {
    return sexagenaryName(year);
  }
}

function midnightOf(utcDay: number): OVCalendar {
  const date = dateOfUtcDay(utcDay);
  return CalendarWrapperUtils.getInstance(yearIn(date), monthIn(date) - 1, dayIn(date));
}

function findDate(year: number, signedMonth: number, day: number): OVCalendar | null {
  const month = findMonth(year, Math.abs(signedMonth), signedMonth < 0);
  return month && day <= month.length ? midnightOf(month.firstDay + day - 1) : null;
}

function requireMonth(year: number, signedMonth: number): LunarMonth {
  const number = Math.abs(signedMonth);
  check(isBetween(year, FIRST_YEAR, LAST_YEAR), YEAR_OUT_OF_RANGE);
  check(isBetween(number, 1, 12), MONTH_OUT_OF_RANGE);
  const month = findMonth(year, number, signedMonth < 0);
  check(month !== undefined, `该年没有闰${number}月`);
  return month;
}

function requireDate(date: OVCalendar): LunarDate {
  const utcDay = utcDayOf(date.year, date.month + 1, date.day);
  const month = monthContaining(utcDay);
  check(month !== undefined && month.year <= LAST_YEAR, YEAR_OUT_OF_RANGE);
  return { month, day: utcDay - month.firstDay + 1 };
}

function checkLunarMonth(signedMonth: number): void {
  check(isBetween(Math.abs(signedMonth), 1, 12), `农历${MONTH_OUT_OF_RANGE}`);
}

function checkLunarDay(day: number, monthLength: number): void {
  check(isBetween(day, 1, monthLength), `农历日期必须在1-${monthLength}之间`);
}

function isBetween(value: number, min: number, max: number): boolean {
  return Number.isInteger(value) && value >= min && value <= max;
}

function check(condition: boolean, message: string): asserts condition {
  if (!condition) throw new IllegalArgumentException(message);
}
