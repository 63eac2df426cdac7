import { IllegalArgumentException } from '#core/errors.ts';
import { dateOf, dayIn, dayOf, isLeapYear, lengthOfMonth, monthIn, yearIn } from '#core/gregorian.ts';
import { add, floorDiv, floorMod, type Int64, multiply } from '#core/Int64.ts';
import type { GregorianDate } from './GregorianDate.ts';
import { isWithin } from './longs.ts';
import { daysSinceMonday, utcDayOf } from './utcDays.ts';

/** The modified Julian date of 1970-01-01. */
const MJD_OF_1970 = 40_587;

/**
 * Arithmetic of the proleptic Gregorian calendar. The year before 1 is 0, January is month 1 and Monday is weekday 1.
 */
export class GregorianMath {
  static readonly MIN_YEAR = -999_999_999;
  static readonly MAX_YEAR = 999_999_999;

  private constructor() {}

  static isLeapYear(year: number): boolean {
    return isLeapYear(year);
  }

  static getLengthOfMonth(year: number, month: number): number {
    if (!(month >= 1 && month <= 12)) throw new IllegalArgumentException(`Invalid month: ${month}`);
    return lengthOfMonth(year, month);
  }

  static isValid(year: number, month: number, dayOfMonth: number): boolean {
    return (
      isWithin(year, GregorianMath.MIN_YEAR, GregorianMath.MAX_YEAR) &&
      isWithin(month, 1, 12) &&
      isWithin(dayOfMonth, 1, lengthOfMonth(year, month))
    );
  }

  static checkDate(year: number, month: number, dayOfMonth: number): void {
    if (GregorianMath.isValid(year, month, dayOfMonth)) return;
    const problem = !isWithin(year, GregorianMath.MIN_YEAR, GregorianMath.MAX_YEAR)
      ? `YEAR out of range: ${year}`
      : !isWithin(month, 1, 12)
        ? `MONTH out of range: ${month}`
        : !isWithin(dayOfMonth, 1, 31)
          ? `DAY_OF_MONTH out of range: ${dayOfMonth}`
          : `DAY_OF_MONTH exceeds month length in given year: ${GregorianMath.toString(year, month, dayOfMonth)}`;
    throw new IllegalArgumentException(problem);
  }

  /** Returns 1 for Monday to 7 for Sunday. */
  static getDayOfWeek(year: number, month: number, dayOfMonth: number): number {
    if (!isWithin(dayOfMonth, 1, 31)) throw new IllegalArgumentException(`Day out of range: ${dayOfMonth}`);
    if (dayOfMonth > GregorianMath.getLengthOfMonth(year, month)) {
      const date = GregorianMath.toString(year, month, dayOfMonth);
      throw new IllegalArgumentException(`Day exceeds month length: ${date}`);
    }
    return daysSinceMonday(utcDayOf(year, month, dayOfMonth)) + 1;
  }

  /** Returns the modified Julian date, the number of days since 1858-11-17. */
  static toMJD(date: GregorianDate): number;
  static toMJD(year: number, month: number, dayOfMonth: number): number;
  static toMJD(from: GregorianDate | number, month = 0, dayOfMonth = 0): number {
    if (typeof from === 'object') return GregorianMath.toMJD(from.getYear(), from.getMonth(), from.getDayOfMonth());
    GregorianMath.checkDate(from, month, dayOfMonth);
    return dayOf(from, month, dayOfMonth) + MJD_OF_1970;
  }

  /**
   * Converts a modified Julian date to a date packed into one integer: the year from bit 32 up, the month from bit 16
   * and the day in the lowest bits. The library itself uses `dateOf`, whose result always fits a `number`.
   */
  static toPackedDate(mjd: Int64): Int64 {
    const date = dateOf(Number(add(mjd, -MJD_OF_1970)));
    const year = yearIn(date);
    if (!isWithin(year, GregorianMath.MIN_YEAR, GregorianMath.MAX_YEAR)) {
      throw new IllegalArgumentException(`Year out of range: ${year}`);
    }
    return add(multiply(year, 2 ** 32), monthIn(date) * 2 ** 16 + dayIn(date));
  }

  static readYear(packed: Int64): number {
    return Number(floorDiv(packed, 2 ** 32));
  }

  static readMonth(packed: Int64): number {
    return Number(floorMod(packed, 2 ** 24)) >> 16;
  }

  static readDayOfMonth(packed: Int64): number {
    return Number(floorMod(packed, 2 ** 8));
  }

  static toString(year: number, month: number, dayOfMonth: number): string {
    return `${year}-${String(month).padStart(2, '0')}-${String(dayOfMonth).padStart(2, '0')}`;
  }
}
