/*
 * Reads and changes single fields of a date. An integer field is described by small functions,
 * which `integerRule` turns into a rule for the time axis. In strict mode a field with its own
 * setter builds the new date directly; otherwise the date moves by the difference between the new
 * and the current value. Months, quarters and whole dates have typed values and get rules of their
 * own.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { lengthOfMonth } from '#core/gregorian.ts';
import { required } from '#core/required.ts';
import { GregorianMath } from '../../base/GregorianMath.ts';
import { MathUtils } from '../../base/MathUtils.ts';
import { utcDayOf } from '../../base/utcDays.ts';
import { CalendarUnit } from '../../CalendarUnit.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import { type ElementRule, elementRule, given } from '../../engine/ElementRule.ts';
import { Month } from '../../Month.ts';
import { PlainDate } from '../../PlainDate.ts';
import { Quarter } from '../../Quarter.ts';
import { countInMonth } from './weekRules.ts';

/** An integer field of a date. If `set` is omitted, the field is set by adding the difference in its unit. */
interface IntegerField {
  /**
   * Counts as 1 if omitted.
   */
  readonly minimum?: number;
  get(date: PlainDate): number;
  maximum(date: PlainDate): number;
  /**
   * Called in strict mode only, and without a range check beforehand.
   */
  set?(date: PlainDate, value: number): PlainDate;
}

export const year: IntegerField = {
  minimum: GregorianMath.MIN_YEAR,
  get: (date) => date.getYear(),
  maximum: () => GregorianMath.MAX_YEAR,
  set: (date, value) => {
    const month = date.getMonth();
    // The day is shortened to fit: 29 February 2024 set to 2023 becomes 28 February 2023.
    return PlainDate.of(value, month, Math.min(date.getDayOfMonth(), lengthOfMonth(value, month)));
  },
};

export const month: IntegerField = {
  get: (date) => date.getMonth(),
  maximum: () => 12,
  set: (date, value) => {
    const length = GregorianMath.getLengthOfMonth(date.getYear(), value);
    return PlainDate.of(date.getYear(), value, Math.min(date.getDayOfMonth(), length));
  },
};

export const dayOfMonth: IntegerField = {
  get: (date) => date.getDayOfMonth(),
  maximum: (date) => date.lengthOfMonth(),
  set: (date, value) => PlainDate.of(date.getYear(), date.getMonth(), value),
};

export const dayOfYear: IntegerField = {
  get: (date) => date.dayOfYear,
  maximum: (date) => date.lengthOfYear(),
  // With two numbers, the second is the day of the year.
  set: (date, value) => PlainDate.of(date.getYear(), value),
};

export const dayOfQuarter: IntegerField = {
  // For 15 February, 45 days after 1 January, this gives 46.
  get: (date) => date.daysSinceUTC - startOfQuarter(date) + 1,
  maximum: (date) => startOfQuarter(date, 1) - startOfQuarter(date),
};

export const weekdayInMonth: IntegerField = {
  // Days 1 to 7 hold the first occurrence of their weekday, so day 15 gives ceil(15 / 7) = 3.
  get: (date) => Math.ceil(date.getDayOfMonth() / 7),
  maximum: (date) => countInMonth(date.getDayOfMonth(), date.lengthOfMonth()),
};

/**
 * Returns the first day of the date's quarter, or of one `later` quarters on. From the fourth
 * quarter, the next one gives month (4 + 1) * 3 - 2 = 13, so this relies on `utcDayOf` carrying
 * into January of the following year.
 */
function startOfQuarter(date: PlainDate, later = 0): number {
  return utcDayOf(date.getYear(), (Math.ceil(date.getMonth() / 3) + later) * 3 - 2, 1);
}

/** In lenient mode an out-of-range value carries over: day 35 of February is in March. */
export function integerRule(
  field: IntegerField,
  unit: CalendarUnit,
  child: ChronoElement<unknown> | null = null,
): ElementRule<PlainDate, number> {
  const rule: ElementRule<PlainDate, number> = elementRule(
    {
      getValue: field.get,
      getMinimum: () => field.minimum ?? 1,
      getMaximum: field.maximum,
      withValue: (date, value, lenient) => {
        const newValue = required(value, 'Missing element value.');
        const current = field.get(date);
        if (newValue === current) return date;
        if (!lenient && field.set) return field.set(date, newValue);
        // Reached only by fields without a setter. Without this check, adding the difference would
        // silently move the date into another quarter or month.
        if (!lenient && !rule.isValid(date, newValue)) throw new IllegalArgumentException(`Out of range: ${newValue}`);
        return date.plus(MathUtils.safeSubtract(newValue, current), unit);
      },
    },
    child,
  );
  return rule;
}

export function monthRule(child: ChronoElement<unknown>): ElementRule<PlainDate, Month> {
  return elementRule(
    {
      getValue: (date) => Month.valueOf(date.getMonth()),
      getMinimum: () => Month.JANUARY,
      getMaximum: () => Month.DECEMBER,
      // The difference stays within the year, since both numbers are from 1 to 12. March to
      // January adds -2 months.
      withValue: (date, value) => date.plus(given(value).value - date.getMonth(), CalendarUnit.MONTHS),
    },
    child,
  );
}

export function quarterRule(child: ChronoElement<unknown>): ElementRule<PlainDate, Quarter> {
  const quarterOf = (date: PlainDate) => Quarter.valueOf(Math.ceil(date.getMonth() / 3));
  return elementRule(
    {
      getValue: quarterOf,
      getMinimum: () => Quarter.Q1,
      getMaximum: () => Quarter.Q4,
      // The position within the quarter is kept: 15 May set to Q4 moves two quarters, to 15
      // November.
      withValue: (date, value) => date.plus(given(value).value - quarterOf(date).value, CalendarUnit.QUARTERS),
    },
    child,
  );
}

export const dateRule: ElementRule<PlainDate, PlainDate> = elementRule({
  getValue: (date) => date,
  getMinimum: () => PlainDate.MIN,
  getMaximum: () => PlainDate.MAX,
  // The new value replaces the whole date, so nothing of the old one is kept.
  withValue: (_date, value) => given(value, 'Missing date value.'),
});
