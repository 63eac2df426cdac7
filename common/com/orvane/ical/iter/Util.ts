import { GeneralException } from '#core/errors.ts';
import { DTBuilder } from '../util/DTBuilder.ts';
import type { DateValue } from '../values/DateValue.ts';
import { Frequency } from '../values/Frequency.ts';
import { Weekday } from '../values/Weekday.ts';
import type { WeekdayNum } from '../values/WeekdayNum.ts';
import { IntSet } from './IntSet.ts';

/** Weeks, weekdays and places in the periods by which rules count. */
export class Util {
  private constructor() {}

  /** Moves to the first day that begins a week, which may be the day itself. */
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

  /** The first day of the period of a date, or of one so many periods later. */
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

  /** Each number once, in the order of `IntSet`. */
  static uniquify(ints: readonly number[], start = 0, end = ints.length): number[] {
    const set = new IntSet();
    for (const n of ints.slice(start, end)) set.add(n);
    return set.toIntArray();
  }

  /** Which of so many things, from 0, the places name: 1 is the first, -1 the last. */
  static placesIn(count: number, setPos: readonly number[]): number[] {
    const places = setPos.map((place) => (place < 0 ? place + count : place - 1));
    return Util.uniquify(places.filter((place) => place >= 0 && place < count));
  }

  /**
   * The day of a month on which the `weekNum`-th (from the end: negative) `dow` of a period falls, or 0 when it falls
   * elsewhere. The period has `nDays` and begins on `dow0`; the month begins `d0` days after it.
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

  /** The place from the beginning of a weekday that is counted from the end. */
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
