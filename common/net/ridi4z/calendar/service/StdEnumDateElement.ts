import { Enumeration } from '#core/Enumeration.ts';
import type { AttributeQuery } from '../../engine/AttributeQuery.ts';
import type { ChronoDisplay } from '../../engine/ChronoDisplay.ts';
import type { ChronoEntity } from '../../engine/ChronoEntity.ts';
import type { ValueType } from '../../engine/ValueType.ts';
import { Attributes } from '../../format/Attributes.ts';
import { CalendarText } from '../../format/CalendarText.ts';
import type { NumericalElement } from '../../format/NumericalElement.ts';
import { daySteps, StdDateElement, type Steps } from './StdDateElement.ts';

/** The fallback calendar type, for elements that have no calendar-specific names. */
const DEFAULT_TYPE = 'StdEnumDateElement';

/** An element of a calendar date whose values are enumeration constants, such as the month or era. */
export class StdEnumDateElement<V extends Enumeration> extends StdDateElement<V> implements NumericalElement<V> {
  constructor(
    name: string,
    chronoType: ValueType<unknown>,
    type: ValueType<V>,
    symbol: string,
    /** By default, weekdays step by one day and other elements by their base unit. */
    steps: Steps | null = symbol === 'E' ? daySteps(1) : null,
    entries = Enumeration.values.call(type) as readonly V[],
  ) {
    super(name, chronoType, type, entries.at(0) as V, entries.at(-1) as V, symbol, steps);
  }

  numerical(value: V): number {
    return value.ordinal + 1;
  }

  printToInt(value: V, _context: ChronoDisplay | null, _attributes: AttributeQuery): number {
    return this.numerical(value);
  }

  parseFromInt(_entity: ChronoEntity<unknown>, _value: number): boolean {
    return false;
  }

  /** Returns the calendar type under which locale data lists the names of the values. */
  getCalendarType(attributes: AttributeQuery): string {
    if (this.isWeekdayElement()) return CalendarText.ISO_CALENDAR_TYPE;
    const hasOwnNames = this.isEraElement() || this.isMonthElement();
    return hasOwnNames ? attributes.get(Attributes.CALENDAR_TYPE, DEFAULT_TYPE) : DEFAULT_TYPE;
  }

  /** Whether the date's year has a leap month that needs its own name. */
  hasLeapMonth(_context: ChronoDisplay): boolean {
    return false;
  }

  isEraElement(): boolean {
    return this.getSymbol() === 'G';
  }

  isMonthElement(): boolean {
    return this.getSymbol() === 'M';
  }

  isWeekdayElement(): boolean {
    return this.getSymbol() === 'E';
  }
}
