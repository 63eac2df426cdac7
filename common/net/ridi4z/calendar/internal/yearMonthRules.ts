import { CalendarDays } from '../../engine/CalendarDays.ts';
import type { CalendarEra } from '../../engine/CalendarEra.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import { type ElementRule, elementRule, given } from '../../engine/ElementRule.ts';
import type { AnyDate } from '../../GeneralTimestamp.ts';
import type { EraYearMonthDaySystem } from '../EraYearMonthDaySystem.ts';
import { MonthArithmetic, type MonthOrder } from './MonthArithmetic.ts';
import { numberRule, type RangeMessage } from './numberRule.ts';

/* The default rules of dates with a numbered year, month and day. They get the calendar system from the date. */

export interface NumberedMonth {
  readonly value: number;
}

export interface YearMonthDay<T, M = NumberedMonth, E = CalendarEra> extends AnyDate<T> {
  readonly era: E;
  readonly year: number;
  readonly month: M;
  readonly dayOfMonth: number;
  readonly dayOfYear: number;
  lengthOfMonth(): number;
  getCalendarSystem(): EraYearMonthDaySystem<T>;
}

/** Returns the same day in another month, clamped to the length of that month. */
function inMonth<T extends YearMonthDay<T>>(date: T, year: number, { value }: NumberedMonth): T {
  const system = date.getCalendarSystem();
  return system.create(year, value, Math.min(date.dayOfMonth, system.getLengthOfMonth(date.era, year, value)));
}

export function monthArithmetic<T extends YearMonthDay<T, M>, M extends NumberedMonth>(
  order: MonthOrder<M>,
): MonthArithmetic<T, M> {
  return new MonthArithmetic<T, M>(order, { yearOf: (date) => date.year, inMonth });
}

/** The era rule of a calendar that has only one era. */
export function eraRule<T extends { readonly era: E }, E>(child: ChronoElement<unknown>): ElementRule<T, E> {
  const era = (date: T) => date.era;
  return elementRule<T, E>(
    {
      getValue: era,
      getMinimum: era,
      getMaximum: era,
      isValid: (_, value) => value !== null,
      withValue: (date, value) => {
        given(value, 'Missing era value.');
        return date;
      },
    },
    child,
  );
}

/** Unlike adding years, setting the year never changes the month, and throws if the new year doesn't have it. */
export function yearRule<T extends YearMonthDay<T>>(
  child: ChronoElement<unknown>,
  message?: RangeMessage,
): ElementRule<T, number> {
  return numberRule<T>({
    get: (date) => date.year,
    minimum: (date) => date.getCalendarSystem().minYear,
    maximum: (date) => date.getCalendarSystem().maxYear,
    set: (date, year) => inMonth(date, year, date.month),
    child,
    message,
  });
}

export function dayOfMonthRule<T extends YearMonthDay<T>>(message?: RangeMessage): ElementRule<T, number> {
  return numberRule<T>({
    get: (date) => date.dayOfMonth,
    maximum: (date) => date.lengthOfMonth(),
    set: (date, day) => date.getCalendarSystem().create(date.year, date.month.value, day),
    message,
  });
}

export function dayOfYearRule<T extends YearMonthDay<T>>(message?: RangeMessage): ElementRule<T, number> {
  return numberRule<T>({
    get: (date) => date.dayOfYear,
    maximum: (date) => date.getCalendarSystem().getLengthOfYear(date.era, date.year),
    set: (date, day) => date.plus(CalendarDays.of(day - date.dayOfYear)),
    message,
  });
}
