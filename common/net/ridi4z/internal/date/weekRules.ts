import { IllegalArgumentException } from '#core/errors.ts';
import { daysSinceMonday } from '../../base/utcDays.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import { type ElementRule, elementRule, given } from '../../engine/ElementRule.ts';
import { Weekday } from '../../Weekday.ts';
import type { Weekmodel } from '../../Weekmodel.ts';

/** Days in this file are counted from 1972-01-01. */
export function weekdayOf(day: number): Weekday {
  return Weekday.values()[daysSinceMonday(day)] as Weekday;
}

/** The ordinal that stands for the last occurrence of a weekday in a month, whether that is the fourth or the fifth. */
export const LAST = 2 ** 31 - 1;

/** Returns how many times the weekday of the given day occurs in its month. */
export function countInMonth(dayOfMonth: number, lengthOfMonth: number): number {
  return Math.ceil(dayOfMonth / 7) + Math.floor((lengthOfMonth - dayOfMonth) / 7);
}

/** Returns the number of days from a day to the nth (or last) occurrence of a weekday in the same month. */
export function daysToOrdinal(
  dayOfMonth: number,
  lengthOfMonth: number,
  dayOfWeek: Weekday,
  ordinal: number,
  target: Weekday,
): number {
  const first = ((((dayOfMonth + target.ordinal - dayOfWeek.ordinal - 1) % 7) + 7) % 7) + 1;
  const weeks = ordinal === LAST ? Math.floor((lengthOfMonth - first) / 7) : ordinal - 1;
  return first + 7 * weeks - dayOfMonth;
}

/** Gets and sets the day number of a value of type T, and returns the range of valid days. */
export interface DayAccess<T> {
  day(context: T): number;
  onDay(context: T, day: number): T;
  firstDay(context: T): number;
  lastDay(context: T): number;
}

/** A month or year, as its first day and its length in days. */
export interface Period {
  readonly start: number;
  readonly length: number;
}

/** The rule of a weekday element. Setting the weekday moves the date within the model's week. */
export function weekdayRule<T>(
  model: Weekmodel,
  access: DayAccess<T>,
  missingMessage: string,
  child: ChronoElement<unknown> | null = null,
): ElementRule<T, Weekday> {
  const first = model.firstDayOfWeek;
  const last = first.roll(6);
  const moved = (context: T, weekday: Weekday) => {
    const day = access.day(context);
    return day + weekday.getValue(model) - weekdayOf(day).getValue(model);
  };
  const isInRange = (context: T, day: number) => access.firstDay(context) <= day && day <= access.lastDay(context);
  return elementRule<T, Weekday>(
    {
      getValue: (context) => weekdayOf(access.day(context)),
      getMinimum: (context) =>
        isInRange(context, moved(context, first)) ? first : weekdayOf(access.firstDay(context)),
      getMaximum: (context) => (isInRange(context, moved(context, last)) ? last : weekdayOf(access.lastDay(context))),
      isValid: (context, weekday) => weekday !== null && isInRange(context, moved(context, weekday)),
      withValue: (context, weekday) => {
        const day = moved(context, given(weekday, missingMessage));
        if (day === access.day(context)) return context;
        if (!isInRange(context, day)) throw new IllegalArgumentException('New day out of supported range.');
        return access.onDay(context, day);
      },
    },
    child,
  );
}

/**
 * Describes a week-of-month or week-of-year element. Unless it is bounded, days at the edge of a period can count
 * toward the first or last week of the neighbouring period.
 */
interface WeekRuleOptions<T> {
  readonly model: Weekmodel;
  readonly access: DayAccess<T>;
  readonly bounded: boolean;
  /** Returns the month or year that contains the day. */
  periodAt(context: T, day: number): Period;
  /**
   * Returns the child element for floor and ceiling. `isPartial` is true if the period's boundary cuts the week short.
   */
  child(isPartial: boolean): ChronoElement<unknown>;
}

export function weekRule<T>({ model, access, bounded, periodAt, child }: WeekRuleOptions<T>): ElementRule<T, number> {
  const week = (day: number, { start }: Period) => Math.floor((day - firstWeek(start, model)) / 7) + 1;
  /** A neighbouring period outside the calendar's range is assumed to be as long as the current one. */
  const neighbour = (context: T, day: number, { start, length }: Period): Period =>
    day < access.firstDay(context) || day > access.lastDay(context)
      ? { start: day < start ? start - length : day, length }
      : periodAt(context, day);
  const countingPeriod = (context: T, day: number): Period => {
    const own = periodAt(context, day);
    const end = own.start + own.length;
    if (bounded) return own;
    if (day < firstWeek(own.start, model)) return neighbour(context, own.start - 1, own);
    return day < firstWeek(end, model) ? own : neighbour(context, end, own);
  };
  const rule: ElementRule<T, number> = elementRule({
    getValue: (context) => {
      const day = access.day(context);
      return week(day, countingPeriod(context, day));
    },
    getMinimum: (context) => {
      const own = periodAt(context, access.day(context));
      return bounded ? week(own.start, own) : 1;
    },
    getMaximum: (context) => {
      const period = countingPeriod(context, access.day(context));
      const end = period.start + period.length;
      return bounded ? week(end - 1, period) : week(firstWeek(end, model) - 1, period);
    },
    withValue: (context, value, lenient) => {
      if (value === null || !(lenient || rule.isValid(context, value))) {
        throw new IllegalArgumentException(`Invalid value: ${value} (context=${context})`);
      }
      const weeks = value - rule.getValue(context);
      return weeks === 0 ? context : access.onDay(context, access.day(context) + 7 * weeks);
    },
    getChildAtFloor: (context) => {
      const day = access.day(context);
      return child(bounded && weekStart(day, model) < periodAt(context, day).start);
    },
    getChildAtCeiling: (context) => {
      const day = access.day(context);
      const { start, length } = periodAt(context, day);
      return child(bounded && weekStart(day, model) + 7 > start + length);
    },
  });
  return rule;
}

function weekStart(day: number, model: Weekmodel): number {
  return day + 1 - weekdayOf(day).getValue(model);
}

/** Returns the first day of week 1, for a month or year that starts on the given day. */
function firstWeek(start: number, model: Weekmodel): number {
  const begin = weekStart(start, model);
  return begin + 7 - start >= model.minimalDaysInFirstWeek ? begin : begin + 7;
}
