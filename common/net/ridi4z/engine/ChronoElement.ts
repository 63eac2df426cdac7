import type { ChronoDisplay } from './ChronoDisplay.ts';
import type { ValueType } from './ValueType.ts';

/** The value that `getSymbol` returns for an element that has no letter in format patterns. */
export const NO_SYMBOL = '\0';

/**
 * A named, typed field of date and time values, such as the day of the month. Each value type gets and sets the field
 * through its own `ElementRule`.
 */
export interface ChronoElement<V> {
  /** A small integer that equal elements share. Chronologies use it as the index into their array of rules. */
  readonly id: number;
  elementName(): string;
  getType(): ValueType<V>;
  /** Returns the element's letter in format patterns, or `NO_SYMBOL`. */
  getSymbol(): string;
  /** Compares two dates or times by the value of this element. */
  compare(first: ChronoDisplay, second: ChronoDisplay): number;
  getDefaultMinimum(): V;
  getDefaultMaximum(): V;
  isDateElement(): boolean;
  isTimeElement(): boolean;
  /** Whether `with` accepts an out-of-range value and carries the overflow into other fields. */
  isLenient(): boolean;
  getDisplayName(language: string): string;
}
