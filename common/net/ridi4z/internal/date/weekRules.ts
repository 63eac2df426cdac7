import { IllegalArgumentException } from '#core/errors.ts';
import { daysSinceMonday } from '../../base/utcDays.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import { type ElementRule, elementRule, given } from '../../engine/ElementRule.ts';
import { Weekday } from '../../Weekday.ts';
import type { Weekmodel } from '../../Weekmodel.ts';

/** Days here are counted from 1972-01-01. */
export function weekdayOf(day: number): Weekday {
  return Weekday.values()[daysSinceMonday(day)] as Weekday;
}

/** The ordinal of the last weekday of its kind in a month, whether the fourth or the fifth. */
export const LAST = 2 ** 31 - 1;

/** How often the weekday of a day comes in its month. */
export function countInMonth(dayOfMonth: number, lengthOfMonth: number): number {
  return Math.ceil(dayOfMonth / 7) + Math.floor((lengthOfMonth - dayOfMonth) / 7);
}

/** How many days lie between a day of a month and the first, second or last such weekday in that month. */
export function daysToOrdinal(
  dayOfMonth: number,
  lengthOfMonth: number,
  dayOfWeek: Weekday,
  ordinal: number,
  wanted: Weekday,
): number {
  const first = ((((dayOfMonth + wanted.ordinal - dayOfWeek.ordinal - 1) % 7) + 7) % 7) + 1;
  const weeks = ordinal === LAST ? Math.floor((lengthOfMonth - first) / 7) : ordinal - 1;
  return first + 7 * weeks - dayOfMonth;
}

/** How a rule reaches the day of a value of type T, and the same value on another day. */
export interface DayAccess<T> {
  day(context: T): number;
  onDay(context: T, day: number): T;
  firstDay(context: T): number;
  lastDay(context: T): number;
}

/** A month or year by its days. */
export interface Period {
  readonly start: number;
  readonly length: number;
}

/** The weekday, whose change stays within the model's week. */
export function weekdayRule<T>(
  model: Weekmodel,
  access: DayAccess<T>,
  missing: string,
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
        const day = moved(context, given(weekday, missing));
        if (day === access.day(context)) return context;
        if (!isInRange(context, day)) throw new IllegalArgumentException('New day out of supported range.');
        return access.onDay(context, day);
      },
    },
    child,
  );
}

/** The week of a month or year. What lies in a neighbour's first or last week counts there, unless it is bounded. */
interface WeekCount<T> {
  readonly model: Weekmodel;
  readonly access: DayAccess<T>;
  readonly bounded: boolean;
  /** The month or year around a day of the calendar. */
  periodAt(context: T, day: number): Period;
  /** The element to set when the week goes to its floor or ceiling; `cut` tells that the period cuts the week there. */
  child(cut: boolean): ChronoElement<unknown>;
}

export function weekRule<T>({ model, access, bounded, periodAt, child }: WeekCount<T>): ElementRule<T, number> {
  const week = (day: number, { start }: Period) => Math.floor((day - firstWeek(start, model)) / 7) + 1;
  /** A neighbour beyond the calendar's range counts as long as the last month or year within it. */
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

/** The day on which week 1 begins, for a month or year that begins on the given day. */
function firstWeek(start: number, model: Weekmodel): number {
  const begin = weekStart(start, model);
  return begin + 7 - start >= model.minimalDaysInFirstWeek ? begin : begin + 7;
}
