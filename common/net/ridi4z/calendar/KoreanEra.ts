/*
 * Provides the Dangi era and two formattable elements, the era and the year of era, for
 * chronologies that have an ISO date component. `KoreanEra` hands out both elements from one pair
 * built on first use. When a chronology asks an element for its rule, `derive` builds one with the
 * shared era rules, or returns null if `PlainDate.COMPONENT` is not registered.
 */
import { once } from '#core/once.ts';
import { GregorianMath } from '../base/GregorianMath.ts';
import { CalendarUnit } from '../CalendarUnit.ts';
import type { ChronoElement } from '../engine/ChronoElement.ts';
import type { ChronoEntity } from '../engine/ChronoEntity.ts';
import type { Chronology } from '../engine/Chronology.ts';
import type { ElementRule } from '../engine/ElementRule.ts';
import { INTEGER } from '../engine/ValueType.ts';
import { DisplayElement } from '../format/DisplayElement.ts';
import { PlainDate } from '../PlainDate.ts';
import { dangiYearRule, koreanEraRule } from './internal/eastAsian/eraRules.ts';
import { StdCalendarEra } from './internal/StdCalendarEra.ts';

/** The Korean era. Its two elements also work on every value that contains an ISO date. */
export class KoreanEra extends StdCalendarEra {
  static readonly typeName = 'net.ridi4z.calendar.KoreanEra';
  /** Year 1 is 2333 BC, the legendary founding of the first Korean kingdom. */
  static readonly DANGI = new KoreanEra('DANGI', 0);

  era(): ChronoElement<KoreanEra> {
    return elements().era;
  }

  yearOfEra(): ChronoElement<number> {
    return elements().yearOfEra;
  }
}

/**
 * Deferred with `once`, because both classes are declared below and would not be initialized yet
 * if the constructors ran here while the module loads.
 */
const elements = once(() => ({ era: new EraElement(), yearOfEra: new YearOfEraElement() }));

class EraElement extends DisplayElement<KoreanEra> {
  constructor() {
    super('ERA', KoreanEra, KoreanEra.DANGI, KoreanEra.DANGI, 'G');
  }

  override isDateElement(): boolean {
    return true;
  }

  override derive<T extends ChronoEntity<T>>(chronology: Chronology<T>): ElementRule<T, KoreanEra> | null {
    return chronology.isRegistered(PlainDate.COMPONENT) ? koreanEraRule(KoreanEra.DANGI) : null;
  }
}

class YearOfEraElement extends DisplayElement<number> {
  constructor() {
    // With year 1 in 2333 BC, a Dangi year is the Gregorian year plus 2333, so 3978 and 5332
    // correspond to 1645 and 2999.
    super('YEAR_OF_ERA', INTEGER, 3978, 5332, 'y');
  }

  override isDateElement(): boolean {
    return true;
  }

  override derive<T extends ChronoEntity<T>>(chronology: Chronology<T>): ElementRule<T, number> | null {
    const { COMPONENT } = PlainDate;
    if (!chronology.isRegistered(COMPONENT)) return null;
    // These arguments work in Gregorian years. The last function receives a number of years to
    // move by, not a target year.
    return dangiYearRule<T>(
      [GregorianMath.MIN_YEAR, GregorianMath.MAX_YEAR],
      (context) => context.get(COMPONENT).getYear(),
      (context, years) => context.with(COMPONENT, context.get(COMPONENT).plus(years, CalendarUnit.YEARS)),
    );
  }
}
