import type { Enumeration } from '#core/Enumeration.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { floorDiv, floorMod } from '#core/Int64.ts';
import { addLong, multiplyLong } from '../../base/longs.ts';
import { MathUtils } from '../../base/MathUtils.ts';
import { CalendarDays } from '../../engine/CalendarDays.ts';
import type { Calendrical } from '../../engine/Calendrical.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import { type ElementRule, elementRule, given } from '../../engine/ElementRule.ts';
import { type UnitRule, wholeUnits } from '../../engine/UnitRule.ts';
import type { DateUnit } from '../DateUnit.ts';
import type { YearMonthDay } from '../YearMonthDate.ts';

/* The rules of calendars whose dates are a year, a month and a day. */

export function yearRule<T extends YearMonthDay<T>>(
  maximum: number,
  child: ChronoElement<unknown>,
): ElementRule<T, number> {
  return numberRule<T>(
    (date) => date.year,
    () => maximum,
    (date, year) => date.inMonth(year, date.month.value),
    child,
  );
}

export function dayOfMonthRule<T extends YearMonthDay<T>>(): ElementRule<T, number> {
  return numberRule<T>(
    (date) => date.dayOfMonth,
    (date) => date.lengthOfMonth(),
    (date, day) => date.plus(CalendarDays.of(day - date.dayOfMonth)),
  );
}

export function dayOfYearRule<T extends YearMonthDay<T>>(
  lengthOfYear = (date: T) => date.lengthOfYear(),
): ElementRule<T, number> {
  return numberRule<T>(
    (date) => date.dayOfYear,
    lengthOfYear,
    (date, day) => date.plus(CalendarDays.of(day - date.dayOfYear)),
  );
}

export function monthRule<T extends YearMonthDay<T>, M extends Enumeration & { readonly value: number }>(
  months: readonly M[],
  child: ChronoElement<unknown>,
): ElementRule<T, M> {
  return elementRule<T, M>(
    {
      getValue: (date) => date.month as M,
      getMinimum: () => months.at(0) as M,
      getMaximum: () => months.at(-1) as M,
      withValue: (date, month) => date.inMonth(date.year, given(month, 'Missing month.').value),
    },
    child,
  );
}

/** For a calendar with one era, which every date keeps. */
export function eraRule<T, E>(era: E, child: ChronoElement<unknown>): ElementRule<T, E> {
  return elementRule<T, E>(
    {
      getValue: () => era,
      getMinimum: () => era,
      getMaximum: () => era,
      withValue: (date, value) => {
        given(value, 'Missing era value.');
        return date;
      },
    },
    child,
  );
}

/** Counts from 1; what lies beyond the maximum is refused even when it is meant leniently. */
function numberRule<T>(
  get: (date: T) => number,
  maximum: (date: T) => number,
  set: (date: T, value: number) => T,
  child: ChronoElement<unknown> | null = null,
): ElementRule<T, number> {
  const rule: ElementRule<T, number> = elementRule(
    {
      getValue: get,
      getMinimum: () => 1,
      getMaximum: maximum,
      withValue: (date, value) => {
        if (value !== null && rule.isValid(date, value)) return set(date, value);
        throw new IllegalArgumentException(`Out of range: ${value}`);
      },
    },
    child,
  );
  return rule;
}

/** How a unit moves and measures dates whose years have twelve months. */
export function yearMonthUnitRule<T extends Calendrical<T> & YearMonthDay<T>>(unit: DateUnit): UnitRule<T> {
  const months = { YEARS: 12, MONTHS: 1 }[unit.name] ?? 0;
  const days = { WEEKS: 7, DAYS: 1 }[unit.name] ?? 0;
  const monthCount = (date: T) => date.year * 12 + date.month.value - 1;
  return {
    addTo: (date, amount) => {
      if (months === 0) {
        const day = addLong(date.getDaysSinceEpochUTC(), multiplyLong(amount, days));
        return date.getChronology().getCalendarSystem().toDate(Number(day));
      }
      const count = addLong(monthCount(date), multiplyLong(amount, months));
      return date.inMonth(MathUtils.safeCast(floorDiv(count, 12)), Number(floorMod(count, 12)) + 1);
    },
    between: (start, end) => {
      if (months === 0) return Math.trunc((end.getDaysSinceEpochUTC() - start.getDaysSinceEpochUTC()) / days) + 0;
      const count = wholeUnits(monthCount(end) - monthCount(start), start.dayOfMonth - end.dayOfMonth);
      return Math.trunc(count / months) + 0;
    },
  };
}
