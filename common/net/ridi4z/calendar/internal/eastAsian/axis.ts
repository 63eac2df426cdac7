/*
 * Assembles the time axis of a lunisolar date class from its units, its day elements and the rules
 * for its calendar system, and adds era elements if the calendar has them. The same axis gets a
 * merger that turns parsed values into a date: it settles the year first, then uses month and day,
 * or else the day of the year. `Unit` and `defaultWeekmodel` are read at once, so the class must
 * have them before the call; `CYCLE` and the day elements are read from the class only during
 * parsing.
 */
import { MISSING } from '../../../engine/ChronoDisplay.ts';
import { type ChronoElement, NO_SYMBOL } from '../../../engine/ChronoElement.ts';
import type { ChronoEntity } from '../../../engine/ChronoEntity.ts';
import type { ChronoUnit } from '../../../engine/ChronoUnit.ts';
import type { ElementRule } from '../../../engine/ElementRule.ts';
import { TimeAxis } from '../../../engine/TimeAxis.ts';
import { ValidationElement } from '../../../engine/ValidationElement.ts';
import type { ValueType } from '../../../engine/ValueType.ts';
import type { Weekmodel } from '../../../Weekmodel.ts';
import { CommonElements } from '../../CommonElements.ts';
import type { EastAsianCalendar } from '../../EastAsianCalendar.ts';
import type { EastAsianCS } from '../../EastAsianCS.ts';
import { EastAsianCY } from '../../EastAsianCY.ts';
import { EastAsianME } from '../../EastAsianME.ts';
import { EastAsianMonth } from '../../EastAsianMonth.ts';
import { EastAsianST } from '../../EastAsianST.ts';
import { EastAsianYear } from '../../EastAsianYear.ts';
import { StdIntegerDateElement } from '../../service/StdIntegerDateElement.ts';
import { calendarMerger } from '../calendarMerger.ts';
import { appendCommonParts, dayElements } from '../commonParts.ts';
import { cycleOf } from './cycles.ts';
import { eastAsianRules } from './rules.ts';
import type { EastAsianUnits } from './units.ts';

/** The static members of a lunisolar date class that are needed to build its axis. */
interface CalendarClass<T> extends ValueType<T> {
  readonly Unit: EastAsianUnits;
  readonly defaultWeekmodel: Weekmodel;
  readonly CYCLE: ChronoElement<number>;
  readonly DAY_OF_MONTH: ChronoElement<number>;
  readonly DAY_OF_YEAR: ChronoElement<number>;
  of(year: EastAsianYear, month: EastAsianMonth, dayOfMonth: number): T;
}

/** The extra configuration of a calendar that has eras. */
interface Eras<T, E> {
  /**
   * Both tuples are spread into `appendElement`, so their order must match its parameters.
   */
  readonly era: readonly [ChronoElement<E>, ElementRule<T, E>];
  readonly yearOfEra: readonly [ChronoElement<number>, ElementRule<T, number>, baseUnit?: ChronoUnit];
  /** Finds the year in parsed values that have neither a related Gregorian year nor a cycle with its year. */
  parsedYear(entity: ChronoEntity<unknown>): EastAsianYear | null;
}

/** Builds and registers the chronology of a lunisolar calendar. */
export function eastAsianAxis<T extends EastAsianCalendar<T>, E>(
  type: CalendarClass<T>,
  system: EastAsianCS<T>,
  eras?: Eras<T, E>,
): TimeAxis<T> {
  const { YEARS, MONTHS, DAYS } = type.Unit;
  const days = dayElements(type, type.defaultWeekmodel, { daysInMonth: 30, daysInYear: 355 });
  // Uses the element just created, because a getter on the class that looks it up in the
  // registered chronology would find nothing yet.
  const rules = eastAsianRules(system, days.DAY_OF_MONTH);
  const integerElement = (name: string, minimum: number, maximum: number) =>
    new StdIntegerDateElement(name, type, minimum, maximum, NO_SYMBOL, null);
  const merger = calendarMerger(type, 'chinese', {
    getDefaultPivotYear: () => 100,
    fromEntity: (entity) => {
      // The era is the last resort: a related Gregorian year, or a cycle with its year, wins over
      // it. Without eras the result is undefined, which the next check treats like null.
      const year = parsedYear(entity, type) ?? eras?.parsedYear(entity);
      if (!year) return ValidationElement.flag(entity, 'Cannot determine East Asian year.');
      return parsedDate(entity, type, year);
    },
  });

  const builder = TimeAxis.Builder.setUp(type, merger, system);
  if (eras) builder.appendElement(...eras.era);
  builder.appendElement(integerElement('CYCLE', cycleOf(system.minYear), cycleOf(system.maxYear)), rules.CYCLE);
  if (eras) builder.appendElement(...eras.yearOfEra);
  builder
    .appendElement(EastAsianCY.SINGLETON, rules.YEAR_OF_CYCLE, YEARS)
    .appendElement(EastAsianST.SINGLETON, EastAsianST.rule<T>())
    .appendElement(EastAsianME.SINGLETON_EA, rules.MONTH_OF_YEAR, MONTHS)
    .appendElement(integerElement('MONTH_AS_ORDINAL', 1, 12), rules.MONTH_AS_ORDINAL, MONTHS)
    .appendElement(days.DAY_OF_MONTH, rules.DAY_OF_MONTH, DAYS)
    .appendElement(days.DAY_OF_YEAR, rules.DAY_OF_YEAR, DAYS);
  appendCommonParts(builder, days, {
    units: type.Unit.values(),
    unitRules: rules.units,
    convertible: ['CYCLES', 'YEARS'],
  });
  return builder.build();
}

function parsedYear<T>(entity: ChronoEntity<unknown>, { CYCLE }: CalendarClass<T>): EastAsianYear | null {
  const gregorian = entity.getInt(CommonElements.RELATED_GREGORIAN_YEAR);
  if (gregorian !== MISSING) return EastAsianYear.forGregorian(gregorian);
  const cycle = entity.getInt(CYCLE);
  // A cycle alone leaves sixty possible years, so the year within it must be present too.
  if (cycle === MISSING || !entity.contains(EastAsianCY.SINGLETON)) return null;
  return entity.get(EastAsianCY.SINGLETON).inCycle(cycle);
}

/** A day of the year past the year's end gives a date in a later year. */
function parsedDate<T extends EastAsianCalendar<T>>(
  entity: ChronoEntity<unknown>,
  type: CalendarClass<T>,
  year: EastAsianYear,
): T | null {
  // A parsed month decides the path: if its day is missing, the result is null, even when a day of
  // the year was parsed.
  if (entity.contains(EastAsianME.SINGLETON_EA)) {
    const day = entity.getInt(type.DAY_OF_MONTH);
    return day === MISSING ? null : type.of(year, entity.get(EastAsianME.SINGLETON_EA), day);
  }
  const day = entity.getInt(type.DAY_OF_YEAR);
  // Zero or a negative number would otherwise count back into the year before.
  if (day === MISSING || day < 1) return null;
  // Day 1 adds nothing and stays on New Year; day 60 adds 59 days.
  return type.of(year, EastAsianMonth.valueOf(1), 1).plus(day - 1, type.Unit.DAYS);
}
