/*
 * Builds the element and unit rules that a lunisolar calendar system needs, given the system and
 * its day-of-month element. Year and month changes go through one shared `MonthArithmetic`, which
 * works on related Gregorian years; `cycles.ts` converts these to and from cycle numbers. The day
 * elements count days since the epoch instead and let the calendar system turn the sum back into a
 * date. The `units` part reuses the year and month rules of the same arithmetic.
 */
import { ArithmeticException, IllegalArgumentException } from '#core/errors.ts';
import { wholeNumber } from '../../../base/longs.ts';
import type { ChronoElement } from '../../../engine/ChronoElement.ts';
import { type ElementRule, elementRule, given } from '../../../engine/ElementRule.ts';
import type { UnitRule } from '../../../engine/UnitRule.ts';
import { CyclicYear } from '../../CyclicYear.ts';
import type { EastAsianCalendar } from '../../EastAsianCalendar.ts';
import type { EastAsianCS } from '../../EastAsianCS.ts';
import { EastAsianCY } from '../../EastAsianCY.ts';
import { EastAsianME } from '../../EastAsianME.ts';
import { EastAsianMonth } from '../../EastAsianMonth.ts';
import { multipleOf } from '../commonParts.ts';
import { MonthArithmetic } from '../MonthArithmetic.ts';
import { numberRule } from '../numberRule.ts';
import { cycleOf, relatedYear, yearOfCycleOf } from './cycles.ts';

const MAX_MONTHS_TO_ADD = 1200;

/** The rules of the elements and units that the three lunisolar calendars share, by their names. */
export function eastAsianRules<T extends EastAsianCalendar<T>>(
  system: EastAsianCS<T>,
  dayOfMonth: ChronoElement<number>,
) {
  // Dates are rebuilt through `ofClamped` with the old day of month, since the target month can be
  // shorter than the current one.
  const arithmetic = new MonthArithmetic<T, EastAsianMonth>(system.monthOrder, {
    yearOf: (date) => date.relatedGregorianYear,
    inMonth: (date, year, month) => system.ofClamped(year, month, date.dayOfMonth),
  });
  return {
    CYCLE: numberRule<T>({
      get: (date) => date.cycle,
      minimum: () => cycleOf(system.minYear),
      maximum: () => cycleOf(system.maxYear),
      // The year keeps its place in the sixty: from year 41 of cycle 78 (2024), setting cycle 77
      // leads to related year 1964.
      set: (date, cycle) => arithmetic.inYear(date, relatedYear(cycle, date.year.number)),
      child: EastAsianCY.SINGLETON,
      message: outOfRange('Sexagesimal cycle'),
    }),
    YEAR_OF_CYCLE: yearOfCycleRule(system, arithmetic),
    // The maximum is the ordinary month 12 even when a leap month follows it.
    MONTH_OF_YEAR: { ...arithmetic.monthRule(dayOfMonth), getMaximum: () => EastAsianMonth.valueOf(12) },
    MONTH_AS_ORDINAL: arithmetic.ordinalRule(dayOfMonth, outOfRange('Ordinal month')),
    DAY_OF_MONTH: dayRule<T>(
      'Day of month',
      (date) => date.dayOfMonth,
      (date) => date.lengthOfMonth(),
    ),
    DAY_OF_YEAR: dayRule<T>(
      'Day of year',
      (date) => date.dayOfYear,
      (date) => date.lengthOfYear(),
    ),
    units: {
      CYCLES: multipleOf(arithmetic.years, 60),
      YEARS: arithmetic.years,
      MONTHS: limited(arithmetic.months),
    },
  };
}

function yearOfCycleRule<T extends EastAsianCalendar<T>>(
  { minYear, maxYear }: EastAsianCS<T>,
  arithmetic: MonthArithmetic<T, EastAsianMonth>,
): ElementRule<T, CyclicYear> {
  // A system's range can begin or end inside a cycle. If `maxYear` were 2024, dates in cycle 78
  // would have the maximum 41, and dates in earlier cycles 60.
  const bound = (date: T, year: number, otherwise: number) =>
    CyclicYear.of(date.cycle === cycleOf(year) ? yearOfCycleOf(year) : otherwise);
  const rule: ElementRule<T, CyclicYear> = elementRule(
    {
      getValue: (date) => date.year,
      getMinimum: (date) => bound(date, minYear, 1),
      getMaximum: (date) => bound(date, maxYear, 60),
      withValue: (date, year) => {
        // `rule` is read when a value is set, after the constant has been assigned, so the check
        // can use the bounds above through the finished rule.
        if (!year || !rule.isValid(date, year)) throw new IllegalArgumentException(`Invalid cyclic year: ${year}`);
        return arithmetic.inYear(date, relatedYear(date.cycle, year.number));
      },
    },
    EastAsianME.SINGLETON_EA,
  );
  return rule;
}

/**
 * The rule of the day of the month or year. In lenient mode, an out-of-range day overflows into another month or year.
 */
function dayRule<T extends EastAsianCalendar<T>>(
  name: string,
  get: (date: T) => number,
  maximum: (date: T) => number,
): ElementRule<T, number> {
  // Moves by the difference in days: setting day 32 on a date with day 10 goes 22 days forward,
  // whatever month that reaches.
  const set = (date: T, day: number) => date.getCalendarSystem().toDate(date.getDaysSinceEpochUTC() + day - get(date));
  const strict = numberRule<T>({ get, maximum, set, message: outOfRange(name) });
  return {
    ...strict,
    withValue: (date, day, lenient) =>
      lenient ? set(date, Number(wholeNumber(given(day)))) : strict.withValue(date, day, false),
  };
}

function limited<T>(months: UnitRule<T>): UnitRule<T> {
  return {
    ...months,
    // The limit holds in both directions: 1200 and -1200 are passed on, 1201 throws. The other
    // members of the rule stay as they are.
    addTo: (date, amount) => {
      if (Math.abs(Number(amount)) <= MAX_MONTHS_TO_ADD) return months.addTo(date, amount);
      throw new ArithmeticException(`Month arithmetic limited to delta not greater than ${MAX_MONTHS_TO_ADD}.`);
    },
  };
}

function outOfRange(name: string): (value: number | null) => string {
  return (value) => (value === null ? 'Missing element value.' : `${name} out of range: ${value}`);
}
