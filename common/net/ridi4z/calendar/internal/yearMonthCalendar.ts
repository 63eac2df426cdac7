import { Enumeration } from '#core/Enumeration.ts';
import type { CalendarSystem } from '../../engine/CalendarSystem.ts';
import type { Calendrical } from '../../engine/Calendrical.ts';
import type { ChronoMerger } from '../../engine/ChronoMerger.ts';
import type { ElementRule } from '../../engine/ElementRule.ts';
import { TimeAxis } from '../../engine/TimeAxis.ts';
import type { UnitRule } from '../../engine/UnitRule.ts';
import type { ValueType } from '../../engine/ValueType.ts';
import { weekdayRule } from '../../internal/date/weekRules.ts';
import type { Weekmodel } from '../../Weekmodel.ts';
import { CommonElements } from '../CommonElements.ts';
import type { DateUnit } from '../DateUnit.ts';
import { RelatedGregorianYearElement } from '../RelatedGregorianYearElement.ts';
import { StdEnumDateElement } from '../service/StdEnumDateElement.ts';
import { StdIntegerDateElement } from '../service/StdIntegerDateElement.ts';
import { StdWeekdayElement } from '../service/StdWeekdayElement.ts';
import { WeekdayInMonthElement } from '../WeekdayInMonthElement.ts';
import { calendarDays } from './calendarDays.ts';

interface Limits {
  readonly maximumYear: number;
  readonly longestMonth: number;
  readonly shortestYear: number;
}

/** The elements that every calendar of years, months and days has, for its own type of dates, months and eras. */
export function yearMonthElements<M extends Enumeration, E extends Enumeration>(
  type: ValueType<unknown>,
  era: ValueType<E>,
  month: ValueType<M>,
  weekmodel: Weekmodel,
  { maximumYear, longestMonth, shortestYear }: Limits,
) {
  const DAY_OF_MONTH = new StdIntegerDateElement('DAY_OF_MONTH', type, 1, longestMonth, 'd');
  const DAY_OF_WEEK = new StdWeekdayElement(type, weekmodel);
  return {
    ERA: new StdEnumDateElement('ERA', type, era, 'G'),
    YEAR_OF_ERA: new StdIntegerDateElement('YEAR_OF_ERA', type, 1, maximumYear, 'y', null),
    MONTH_OF_YEAR: new StdEnumDateElement('MONTH_OF_YEAR', type, month, 'M'),
    DAY_OF_MONTH,
    DAY_OF_YEAR: new StdIntegerDateElement('DAY_OF_YEAR', type, 1, shortestYear, 'D'),
    DAY_OF_WEEK,
    WEEKDAY_IN_MONTH: new WeekdayInMonthElement(type, DAY_OF_MONTH, DAY_OF_WEEK),
  };
}

type YearMonthElements<M extends Enumeration, E extends Enumeration> = ReturnType<typeof yearMonthElements<M, E>>;

interface Behaviour<T, M, E> {
  readonly system: CalendarSystem<T>;
  readonly merger: ChronoMerger<T>;
  readonly weekmodel: Weekmodel;
  readonly rules: {
    readonly ERA: ElementRule<T, E>;
    readonly YEAR_OF_ERA: ElementRule<T, number>;
    readonly MONTH_OF_YEAR: ElementRule<T, M>;
    readonly DAY_OF_MONTH: ElementRule<T, number>;
    readonly DAY_OF_YEAR: ElementRule<T, number>;
  };
  /** The calendar's own years, months, weeks and days. */
  readonly units: ValueType<DateUnit>;
  unitRule(unit: DateUnit): UnitRule<T>;
}

/** Puts the axis together from what a calendar does in its own way and what all do alike. */
export function yearMonthAxis<T extends Calendrical<T>, M extends Enumeration, E extends Enumeration>(
  type: ValueType<T>,
  elements: YearMonthElements<M, E>,
  { system, merger, weekmodel, rules, units, unitRule }: Behaviour<T, M, E>,
): TimeAxis<T> {
  const [YEARS, MONTHS, WEEKS, DAYS] = Enumeration.values.call(units) as [DateUnit, DateUnit, DateUnit, DateUnit];
  const { DAY_OF_MONTH, DAY_OF_YEAR, WEEKDAY_IN_MONTH } = elements;
  return TimeAxis.Builder.setUp(type, merger, system)
    .appendElement(elements.ERA, rules.ERA)
    .appendElement(elements.YEAR_OF_ERA, rules.YEAR_OF_ERA, YEARS)
    .appendElement(elements.MONTH_OF_YEAR, rules.MONTH_OF_YEAR, MONTHS)
    .appendElement(DAY_OF_MONTH, rules.DAY_OF_MONTH, DAYS)
    .appendElement(DAY_OF_YEAR, rules.DAY_OF_YEAR, DAYS)
    .appendElement(elements.DAY_OF_WEEK, weekdayRule(weekmodel, calendarDays<T>(), 'Missing weekday.'), DAYS)
    .appendElement(WEEKDAY_IN_MONTH, WeekdayInMonthElement.getRule(WEEKDAY_IN_MONTH))
    .appendElement(CommonElements.RELATED_GREGORIAN_YEAR, RelatedGregorianYearElement.rule<T>(DAY_OF_YEAR))
    .appendUnit(YEARS, unitRule(YEARS), YEARS.getLength(), [MONTHS])
    .appendUnit(MONTHS, unitRule(MONTHS), MONTHS.getLength(), [YEARS])
    .appendUnit(WEEKS, unitRule(WEEKS), WEEKS.getLength(), [DAYS])
    .appendUnit(DAYS, unitRule(DAYS), DAYS.getLength(), [WEEKS])
    .appendExtension(new CommonElements.Weekengine(type, DAY_OF_MONTH, DAY_OF_YEAR, weekmodel))
    .build();
}
