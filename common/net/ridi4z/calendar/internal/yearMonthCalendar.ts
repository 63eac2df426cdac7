/*
 * Assembles the chronology of a calendar that has eras, numbered years, months and days. A
 * calendar first creates its elements with `yearMonthElements`, then passes them with a
 * description to `yearMonthAxis` or, if it has variants, to `yearMonthFamily`. Both set up a
 * builder, let `appendYearMonthParts` fill it, and build the result. That shared step provides
 * default rules for the five main elements, and the description replaces only those in which the
 * calendar differs.
 */
import { Enumeration } from '#core/Enumeration.ts';
import type { CalendarEra } from '../../engine/CalendarEra.ts';
import { CalendarFamily } from '../../engine/CalendarFamily.ts';
import type { CalendarSystem } from '../../engine/CalendarSystem.ts';
import type { CalendarVariant } from '../../engine/CalendarVariant.ts';
import type { Calendrical } from '../../engine/Calendrical.ts';
import type { ChronoMerger } from '../../engine/ChronoMerger.ts';
import type { ElementRule } from '../../engine/ElementRule.ts';
import { TimeAxis } from '../../engine/TimeAxis.ts';
import type { ValueType } from '../../engine/ValueType.ts';
import type { Weekmodel } from '../../Weekmodel.ts';
import { StdEnumDateElement } from '../service/StdEnumDateElement.ts';
import { StdIntegerDateElement } from '../service/StdIntegerDateElement.ts';
import {
  appendCommonParts,
  type CalendarBuilder,
  type CommonOptions,
  type DayElements,
  type DayLimits,
  dayElements,
  unitNamed,
} from './commonParts.ts';
import { fixedMonths, type MonthOrder } from './MonthArithmetic.ts';
import type { RangeMessage } from './numberRule.ts';
import {
  dayOfMonthRule,
  dayOfYearRule,
  eraRule,
  monthArithmetic,
  type NumberedMonth,
  type YearMonthDay,
  yearRule,
} from './yearMonthRules.ts';

/**
 * The number serves the month rules. Being an `Enumeration` lets `appendYearMonthParts` list the
 * constants when a calendar gives no month order of its own.
 */
type AnyMonth = Enumeration & NumberedMonth;
type AnyEra = Enumeration & CalendarEra;

export interface YearMonthElements<M extends AnyMonth, E extends AnyEra> extends DayElements {
  readonly ERA: StdEnumDateElement<E>;
  readonly YEAR_OF_ERA: StdIntegerDateElement;
  readonly MONTH_OF_YEAR: StdEnumDateElement<M>;
}

/** Creates the elements of a calendar with numbered years, months and days, given its date, era and month types. */
export function yearMonthElements<M extends AnyMonth, E extends AnyEra>(
  type: ValueType<unknown>,
  era: ValueType<E>,
  month: ValueType<M>,
  weekmodel: Weekmodel,
  limits: DayLimits & { readonly maxYear: number },
): YearMonthElements<M, E> {
  // The year of era starts at 1 and ends at `maxYear`. These are limits of the element as such;
  // the limits for a particular date come from its rule.
  return {
    ERA: new StdEnumDateElement('ERA', type, era, 'G'),
    YEAR_OF_ERA: new StdIntegerDateElement('YEAR_OF_ERA', type, 1, limits.maxYear, 'y', null),
    MONTH_OF_YEAR: new StdEnumDateElement('MONTH_OF_YEAR', type, month, 'M'),
    ...dayElements(type, weekmodel, limits),
  };
}

/** A calendar's merger, and its overrides of the defaults. */
interface Description<T, M, E> extends CommonOptions<T> {
  /**
   * The one required entry among those declared here. The others have defaults in
   * `appendYearMonthParts` or are passed on as undefined.
   */
  readonly merger: ChronoMerger<T>;
  /** By default, every year has all constants of the month enumeration. */
  readonly months?: MonthOrder<M>;
  /** Returns the error message for setting the month to null or to one that the date's year doesn't have. */
  readonly monthMessage?: (month: M | null, date: T) => string;
  /** The out-of-range message for the year, the day of the month and the day of the year. */
  readonly numberMessage?: RangeMessage;
  /**
   * A rule given here replaces the default for that element as a whole, including its child
   * element and its error messages. `numberMessage` and `monthMessage` then have no effect on it.
   */
  readonly rules?: {
    readonly ERA?: ElementRule<T, E>;
    readonly YEAR_OF_ERA?: ElementRule<T, number>;
    readonly MONTH_OF_YEAR?: ElementRule<T, M>;
    readonly DAY_OF_MONTH?: ElementRule<T, number>;
    readonly DAY_OF_YEAR?: ElementRule<T, number>;
  };
}

/** Builds and registers the chronology of a calendar without variants. */
export function yearMonthAxis<T extends Calendrical<T> & YearMonthDay<T, M, E>, M extends AnyMonth, E extends AnyEra>(
  type: ValueType<T>,
  elements: YearMonthElements<M, E>,
  description: Description<T, M, E> & { readonly system: CalendarSystem<T> },
): TimeAxis<T> {
  // The parts have to be appended between `setUp` and `build`, because they are added to this same
  // builder and nothing is returned.
  const builder = TimeAxis.Builder.setUp(type, description.merger, description.system);
  appendYearMonthParts(builder, elements, description);
  return builder.build();
}

/** Builds and registers the chronology of a calendar with variants. */
export function yearMonthFamily<
  T extends CalendarVariant<T> & YearMonthDay<T, M, E>,
  M extends AnyMonth,
  E extends AnyEra,
>(
  type: ValueType<T>,
  elements: YearMonthElements<M, E>,
  description: Description<T, M, E> & { readonly systems: ReadonlyMap<string, CalendarSystem<T>> },
): CalendarFamily<T> {
  // Differs from `yearMonthAxis` in taking a map of calendar systems in place of a single one.
  const builder = CalendarFamily.Builder.setUp(type, description.merger, description.systems);
  appendYearMonthParts(builder, elements, description);
  return builder.build();
}

function appendYearMonthParts<T extends YearMonthDay<T, M, E>, M extends AnyMonth, E extends AnyEra>(
  builder: CalendarBuilder<T>,
  elements: YearMonthElements<M, E>,
  description: Description<T, M, E>,
): void {
  const { ERA, YEAR_OF_ERA, MONTH_OF_YEAR, DAY_OF_MONTH, DAY_OF_YEAR } = elements;
  // `values` is a static method that finds the constants through `this`. The month class is known
  // only from the element at this point, so it is supplied with `call`.
  const {
    months = fixedMonths(Enumeration.values.call(MONTH_OF_YEAR.getType()) as readonly M[]),
    monthMessage = () => 'Missing month.',
    numberMessage,
    units = [],
  } = description;
  // One object provides the month rule and the unit rules for years and months, so setting a month
  // and adding months follow the same month order.
  const arithmetic = monthArithmetic<T, M>(months);
  // The description is spread last so that its rules win. A key that is present but undefined
  // would also overwrite the default, so leave out the key to keep the default.
  const rules = {
    ERA: eraRule<T, E>(YEAR_OF_ERA),
    YEAR_OF_ERA: yearRule<T>(MONTH_OF_YEAR, numberMessage),
    MONTH_OF_YEAR: arithmetic.monthRule(DAY_OF_MONTH, monthMessage),
    DAY_OF_MONTH: dayOfMonthRule<T>(numberMessage),
    DAY_OF_YEAR: dayOfYearRule<T>(numberMessage),
    ...description.rules,
  };
  // The era gets no unit, unlike the elements below.
  builder.appendElement(ERA, rules.ERA);
  builder.appendElement(YEAR_OF_ERA, rules.YEAR_OF_ERA, unitNamed(units, 'YEARS'));
  builder.appendElement(MONTH_OF_YEAR, rules.MONTH_OF_YEAR, unitNamed(units, 'MONTHS'));
  builder.appendElement(DAY_OF_MONTH, rules.DAY_OF_MONTH, unitNamed(units, 'DAYS'));
  // Shares its unit with the day of the month, since a step of one day changes either.
  builder.appendElement(DAY_OF_YEAR, rules.DAY_OF_YEAR, unitNamed(units, 'DAYS'));
  // The order of the spreads matters. `convertible` comes before the description, which may thus
  // replace it. `unitRules` comes after it and merges both sets: if it came first, a description
  // with a rule for one unit would drop the defaults for `YEARS` and `MONTHS`.
  appendCommonParts(builder, elements, {
    convertible: ['YEARS', 'MONTHS'],
    ...description,
    unitRules: { YEARS: arithmetic.years, MONTHS: arithmetic.months, ...description.unitRules },
  });
}
