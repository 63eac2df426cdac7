import type { ChronoDisplay } from './ChronoDisplay.ts';
import type { ValueType } from './ValueType.ts';

/** What `getSymbol` answers for an element that no format pattern can name. */
export const NO_SYMBOL = '\0';

/**
 * A named, typed field of date and time values, such as the day of the month.
 * How a type of values reads and changes it is the work of that type's `ElementRule`.
 */
export interface ChronoElement<V> {
  /** Equal elements share one small number, under which chronologies keep their rules. */
  readonly id: number;
  elementName(): string;
  getType(): ValueType<V>;
  /** The letter that names the element in a format pattern, or `NO_SYMBOL`. */
  getSymbol(): string;
  /** Orders two displays by their values of this element. */
  compare(first: ChronoDisplay, second: ChronoDisplay): number;
  getDefaultMinimum(): V;
  getDefaultMaximum(): V;
  isDateElement(): boolean;
  isTimeElement(): boolean;
  /** Whether `with` may carry values outside the valid range over into other fields. */
  isLenient(): boolean;
  getDisplayName(language: string): string;
}
