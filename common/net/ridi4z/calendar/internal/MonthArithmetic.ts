import { isEqual } from '#core/comparing.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { floorDiv, floorMod, type Int64 } from '#core/Int64.ts';
import { addLong } from '../../base/longs.ts';
import { MathUtils } from '../../base/MathUtils.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import { type ElementRule, elementRule } from '../../engine/ElementRule.ts';
import { type UnitRule, wholeUnits } from '../../engine/UnitRule.ts';
import { numberRule, type RangeMessage } from './numberRule.ts';

/** Describes which months each year of a calendar has. Year numbers have no gaps; positions count from 1. */
export interface MonthOrder<M> {
  /** The number of months, if it is the same in every year. Without it, month arithmetic iterates year by year. */
  readonly fixedCount?: number;
  /** May throw an `IllegalArgumentException` for a year out of range, which stops that iteration. */
  count(year: number): number;
  monthAt(year: number, position: number): M;
  positionOf(year: number, month: M): number;
  /** The month itself if the year has it, otherwise the month that replaces it. */
  inYear(year: number, month: M): M;
  /** A sort key for comparing months across years, to tell whether a full year has passed. Defaults to the position. */
  rankOf?(year: number, month: M): number;
}

/** How the arithmetic reads the year of a date and makes new dates. */
export interface MonthAccess<T, M> {
  yearOf(date: T): number;
  /** The same day in another month, clamped to that month's length. Throws for a month out of range. */
  inMonth(date: T, year: number, month: M): T;
}

/** The order of a calendar whose years all have the same months. */
export function fixedMonths<M>(months: readonly M[]): MonthOrder<M> {
  return {
    fixedCount: months.length,
    count: () => months.length,
    monthAt: (_, position) => months[position - 1] as M,
    positionOf: (_, month) => months.indexOf(month) + 1,
    inYear: (_, month) => month,
  };
}

/** Adding and counting years and months, and the rules of the month elements, for any order of months. */
export class MonthArithmetic<T extends { readonly month: M; readonly dayOfMonth: number }, M> {
  readonly years: UnitRule<T> = {
    addTo: (date, amount) => this.inYear(date, MathUtils.safeCast(addLong(this.access.yearOf(date), amount))),
    between: (start, end) =>
      wholeUnits(
        this.access.yearOf(end) - this.access.yearOf(start),
        this.rankOf(start) - this.rankOf(end) || start.dayOfMonth - end.dayOfMonth,
      ),
  };

  readonly months: UnitRule<T> = {
    addTo: (date, amount) => this.plusMonths(date, amount),
    between: (start, end) => {
      const ofYears = this.monthsOfYears(this.access.yearOf(start), this.access.yearOf(end));
      return wholeUnits(ofYears + this.positionOf(end) - this.positionOf(start), start.dayOfMonth - end.dayOfMonth);
    },
  };

  constructor(
    private readonly order: MonthOrder<M>,
    private readonly access: MonthAccess<T, M>,
  ) {}

  /** The same month and day in another year. `MonthOrder.inYear` replaces a month that the year lacks. */
  inYear(date: T, year: number): T {
    return this.access.inMonth(date, year, this.order.inYear(year, date.month));
  }

  /** The rule of `MONTH_OF_YEAR`. `message` builds the error for null and for a month that the date's year lacks. */
  monthRule(
    child: ChronoElement<unknown>,
    message: (month: M | null, date: T) => string = (month) => `Invalid month: ${month}`,
  ): ElementRule<T, M> {
    const { order, access } = this;
    const isValid = (date: T, month: M | null): month is M =>
      month !== null && isEqual(order.inYear(access.yearOf(date), month), month);
    return elementRule<T, M>(
      {
        getValue: (date) => date.month,
        getMinimum: (date) => order.monthAt(access.yearOf(date), 1),
        getMaximum: (date) => order.monthAt(access.yearOf(date), order.count(access.yearOf(date))),
        isValid,
        withValue: (date, month) => {
          if (!isValid(date, month)) throw new IllegalArgumentException(message(month, date));
          return access.inMonth(date, access.yearOf(date), month);
        },
      },
      child,
    );
  }

  /** The rule of `MONTH_AS_ORDINAL`, the position of the month in its year. */
  ordinalRule(child: ChronoElement<unknown>, message?: RangeMessage): ElementRule<T, number> {
    return numberRule<T>({
      get: (date) => this.positionOf(date),
      maximum: (date) => this.order.count(this.access.yearOf(date)),
      set: (date, position) => this.atPosition(date, this.access.yearOf(date), position),
      child,
      message,
    });
  }

  private plusMonths(date: T, amount: Int64): T {
    const { order } = this;
    let year = this.access.yearOf(date);
    if (order.fixedCount) {
      const total = addLong(year * order.fixedCount + this.positionOf(date) - 1, amount);
      year = MathUtils.safeCast(floorDiv(total, order.fixedCount));
      return this.atPosition(date, year, Number(floorMod(total, order.fixedCount)) + 1);
    }
    let position = this.positionOf(date) + Number(amount);
    while (position < 1) position += order.count(--year);
    while (position > order.count(year)) position -= order.count(year++);
    return this.atPosition(date, year, position);
  }

  /** The months from the start of one year to the start of another. */
  private monthsOfYears(from: number, to: number): number {
    if (this.order.fixedCount) return (to - from) * this.order.fixedCount;
    if (to < from) return -this.monthsOfYears(to, from);
    let months = 0;
    for (let year = from; year < to; year++) months += this.order.count(year);
    return months;
  }

  private atPosition(date: T, year: number, position: number): T {
    return this.access.inMonth(date, year, this.order.monthAt(year, position));
  }

  private positionOf(date: T): number {
    return this.order.positionOf(this.access.yearOf(date), date.month);
  }

  private rankOf(date: T): number {
    return this.order.rankOf?.(this.access.yearOf(date), date.month) ?? this.positionOf(date);
  }
}
