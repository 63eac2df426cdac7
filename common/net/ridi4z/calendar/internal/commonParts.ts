import { truncDiv } from '#core/Int64.ts';
import { required } from '#core/required.ts';
import { addLong, multiplyLong } from '../../base/longs.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import type { ChronoExtension } from '../../engine/ChronoExtension.ts';
import type { Chronology } from '../../engine/Chronology.ts';
import type { ChronoUnit } from '../../engine/ChronoUnit.ts';
import type { ElementRule } from '../../engine/ElementRule.ts';
import { EpochDays } from '../../engine/EpochDays.ts';
import type { UnitRule } from '../../engine/UnitRule.ts';
import type { ValueType } from '../../engine/ValueType.ts';
import type { AnyDate } from '../../GeneralTimestamp.ts';
import { weekdayRule } from '../../internal/date/weekRules.ts';
import type { Weekmodel } from '../../Weekmodel.ts';
import { CommonElements } from '../CommonElements.ts';
import { RelatedGregorianYearElement } from '../RelatedGregorianYearElement.ts';
import { StdIntegerDateElement } from '../service/StdIntegerDateElement.ts';
import { StdWeekdayElement } from '../service/StdWeekdayElement.ts';
import { WeekdayInMonthElement } from '../WeekdayInMonthElement.ts';
import { calendarDays } from './calendarDays.ts';

/** The default maxima of the day elements. The rules give the real maxima of a date. */
export interface DayLimits {
  readonly daysInMonth: number;
  readonly daysInYear: number;
}

/** Creates the day and weekday elements for a calendar's date type. */
export function dayElements(type: ValueType<unknown>, weekmodel: Weekmodel, { daysInMonth, daysInYear }: DayLimits) {
  const DAY_OF_MONTH = new StdIntegerDateElement('DAY_OF_MONTH', type, 1, daysInMonth, 'd');
  const DAY_OF_WEEK = new StdWeekdayElement(type, weekmodel);
  return {
    DAY_OF_MONTH,
    DAY_OF_YEAR: new StdIntegerDateElement('DAY_OF_YEAR', type, 1, daysInYear, 'D'),
    DAY_OF_WEEK,
    WEEKDAY_IN_MONTH: new WeekdayInMonthElement(type, DAY_OF_MONTH, DAY_OF_WEEK),
  };
}

export type DayElements = ReturnType<typeof dayElements>;

/** The week elements of a finished chronology. They need no registration. */
export function weekElements(chronology: Chronology<unknown>, model: Weekmodel) {
  return {
    LOCAL_DAY_OF_WEEK: CommonElements.localDayOfWeek(chronology, model),
    WEEK_OF_YEAR: CommonElements.weekOfYear(chronology, model),
    WEEK_OF_MONTH: CommonElements.weekOfMonth(chronology, model),
    BOUNDED_WEEK_OF_YEAR: CommonElements.boundedWeekOfYear(chronology, model),
    BOUNDED_WEEK_OF_MONTH: CommonElements.boundedWeekOfMonth(chronology, model),
  };
}

/** The builder of a time axis or of a calendar family. A family has no units and ignores base units. */
export interface CalendarBuilder<T> {
  appendElement<V>(element: ChronoElement<V>, rule: ElementRule<T, V>, baseUnit?: ChronoUnit): unknown;
  appendExtension(extension: ChronoExtension): unknown;
  appendUnit?(unit: ChronoUnit, rule: UnitRule<T>, length: number, convertible: Iterable<ChronoUnit>): unknown;
}

export type NamedUnit = ChronoUnit & { readonly name: string };

export interface CommonOptions<T> {
  readonly units?: readonly NamedUnit[];
  /** Keyed by unit name. `DAYS` has a default rule, and `WEEKS` defaults to seven times `DAYS`. */
  readonly unitRules?: Readonly<Record<string, UnitRule<T>>>;
  /** The names of the units that convert into one another, apart from `WEEKS` and `DAYS`. */
  readonly convertible?: readonly string[];
  /** False for a calendar without the week extension. */
  readonly weekEngine?: boolean;
}

/** Appends what all calendars share: weekday, weekday in month, related Gregorian year, week extension and units. */
export function appendCommonParts<T extends AnyDate<T>>(
  builder: CalendarBuilder<T>,
  { DAY_OF_MONTH, DAY_OF_YEAR, DAY_OF_WEEK, WEEKDAY_IN_MONTH }: DayElements,
  { units = [], unitRules = {}, convertible = [], weekEngine = true }: CommonOptions<T> = {},
): void {
  const { chronoType, model } = DAY_OF_WEEK;
  const weekday = weekdayRule(model, calendarDays<T>(), 'Missing weekday.');
  builder.appendElement(DAY_OF_WEEK, weekday, unitNamed(units, 'DAYS'));
  builder.appendElement(WEEKDAY_IN_MONTH, WeekdayInMonthElement.getRule<T>(WEEKDAY_IN_MONTH));
  builder.appendElement(CommonElements.RELATED_GREGORIAN_YEAR, RelatedGregorianYearElement.rule<T>(DAY_OF_YEAR));
  if (weekEngine) builder.appendExtension(new CommonElements.Weekengine(chronoType, DAY_OF_MONTH, DAY_OF_YEAR, model));

  const DAYS = unitRules.DAYS ?? daysRule<T>();
  const rules: Record<string, UnitRule<T>> = { DAYS, WEEKS: multipleOf(DAYS, 7), ...unitRules };
  for (const unit of units) {
    const group = [convertible, ['WEEKS', 'DAYS']].find((names) => names.includes(unit.name)) ?? [];
    const others = units.filter(({ name }) => group.includes(name));
    builder.appendUnit?.(unit, required(rules[unit.name], 'Missing unit rule.'), unit.getLength(), others);
  }
}

export function unitNamed(units: readonly NamedUnit[], name: string): NamedUnit | undefined {
  return units.find((unit) => unit.name === name);
}

export function daysRule<T extends AnyDate<T>>(): UnitRule<T> {
  return {
    addTo: (date, amount) => date.with(EpochDays.UTC, Number(addLong(date.getDaysSinceEpochUTC(), amount))),
    between: (start, end) => end.getDaysSinceEpochUTC() - start.getDaysSinceEpochUTC(),
  };
}

/** The rule of a unit that is a multiple of another, such as a week (7 days) or a cycle (60 years). */
export function multipleOf<T>(rule: UnitRule<T>, factor: number): UnitRule<T> {
  return {
    addTo: (date, amount) => rule.addTo(date, multiplyLong(amount, factor)),
    between: (start, end) => truncDiv(rule.between(start, end), factor),
  };
}
