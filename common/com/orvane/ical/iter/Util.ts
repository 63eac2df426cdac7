import { GeneralException } from '#core/errors.ts';
import { DTBuilder } from '../util/DTBuilder.ts';
import type { DateValue } from '../values/DateValue.ts';
import { Frequency } from '../values/Frequency.ts';
import { Weekday } from '../values/Weekday.ts';
import type { WeekdayNum } from '../values/WeekdayNum.ts';
import { IntSet } from './IntSet.ts';

/** Week, weekday and position arithmetic for recurrence rules. */
export class Util {
  private constructor() {}

  /** Moves the builder forward to the next `wkst`, unless it is already on one. */
  static rollToNextWeekStart(builder: DTBuilder, wkst: Weekday): void {
    const weekday = Weekday.valueOf(builder.toDate());
    builder.day += daysUntil(wkst, weekday);
    builder.normalize();
  }

  static nextWeekStart(d: DateValue, wkst: Weekday): DateValue {
    const builder = new DTBuilder(d);
    Util.rollToNextWeekStart(builder, wkst);
    return builder.toDate();
  }

  /** Returns the first day of the period that contains `date`, or of the period `after` periods later. */
  static periodStart(freq: Frequency, wkst: Weekday, date: DTBuilder, after = 0): DTBuilder {
    const start = new DTBuilder(date.year, date.month, date.day);
    if (freq === Frequency.YEARLY) {
      start.year += after;
      start.month = 1;
      start.day = 1;
    } else if (freq === Frequency.MONTHLY) {
      start.month += after;
      start.day = 1;
    } else if (freq === Frequency.WEEKLY) {
      start.day++;
      Util.rollToNextWeekStart(start, wkst);
      start.day += 7 * (after - 1);
    } else {
      start.day += after;
    }
    start.normalize();
    return start;
  }

  /** Removes duplicates and sorts as `IntSet.toIntArray` does. */
  static uniquify(ints: readonly number[], start = 0, end = ints.length): number[] {
    const set = new IntSet();
    for (const n of ints.slice(start, end)) set.add(n);
    return set.toIntArray();
  }

  /** Converts BYSETPOS positions (1 = first, -1 = last) to sorted zero-based indexes. Drops those outside `count`. */
  static placesIn(count: number, setPos: readonly number[]): number[] {
    const indexes = setPos.map((position) => (position < 0 ? position + count : position - 1));
    return Util.uniquify(indexes.filter((index) => index >= 0 && index < count));
  }

  /**
   * Returns the day of the month of a period's `weekNum`-th `dow`, or 0 if it is outside the month. A negative
   * `weekNum` counts from the end. The period is `nDays` long and starts on `dow0`, and the month starts `d0` days into
   * it.
   */
  static dayNumToDate(
    dow0: Weekday,
    nDays: number,
    weekNum: number,
    dow: Weekday,
    d0: number,
    nDaysInMonth: number,
  ): number {
    const week = weekNum > 0 ? weekNum : weekNum + Util.countInPeriod(dow, dow0, nDays) + 1;
    const date = (week - 1) * 7 + daysUntil(dow, dow0) + 1 - d0;
    return date >= 1 && date <= nDaysInMonth ? date : 0;
  }

  /** Converts a negative weekday ordinal, as in -1FR, to the equivalent positive one. */
  static invertWeekdayNum(weekdayNum: WeekdayNum, dow0: Weekday, nDays: number): number {
    if (weekdayNum.num >= 0) throw new GeneralException('assert fail');
    return Util.countInPeriod(weekdayNum.wday, dow0, nDays) + weekdayNum.num + 1;
  }

  static countInPeriod(dow: Weekday, dow0: Weekday, nDays: number): number {
    return Math.ceil((nDays - daysUntil(dow, dow0)) / 7);
  }
}

function daysUntil(weekday: Weekday, from: Weekday): number {
  return (7 + weekday.ordinal - from.ordinal) % 7;
}
