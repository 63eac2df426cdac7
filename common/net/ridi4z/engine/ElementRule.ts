import { compare } from '#core/comparing.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import type { ChronoElement } from './ChronoElement.ts';

/** Gets, validates and sets one element in values of type T. Each method receives the value as `context`. */
export interface ElementRule<T, V> {
  getValue(context: T): V;
  /** The bounds depend on the context: the last day of February depends on the year. */
  getMinimum(context: T): V;
  getMaximum(context: T): V;
  isValid(context: T, value: V | null): boolean;
  /** Throws for an invalid value, unless `lenient` is set and the element can carry the overflow into other fields. */
  withValue(context: T, value: V | null, lenient: boolean): T;
  /** Returns the next finer element, which `atFloor` sets to its minimum and `atCeiling` to its maximum, or null. */
  getChildAtFloor(context: T): ChronoElement<unknown> | null;
  getChildAtCeiling(context: T): ChronoElement<unknown> | null;
}

/**
 * Fills in the defaults of a rule: a value is valid if it is within the bounds (and an integer, if it is a number), and
 * `child` is used for both floor and ceiling.
 */
export function elementRule<T, V>(
  parts: Pick<ElementRule<T, V>, 'getValue' | 'getMinimum' | 'getMaximum' | 'withValue'> & Partial<ElementRule<T, V>>,
  child: ChronoElement<unknown> | null = null,
): ElementRule<T, V> {
  return {
    isValid: (context, value) =>
      value !== null &&
      (typeof value !== 'number' || Number.isInteger(value)) &&
      compare(parts.getMinimum(context), value) <= 0 &&
      compare(value, parts.getMaximum(context)) <= 0,
    getChildAtFloor: () => child,
    getChildAtCeiling: () => child,
    ...parts,
  };
}

/** Returns the value, or throws an `IllegalArgumentException` if it is null. */
export function given<V>(value: V | null, message = 'Missing element value.'): V {
  if (value === null) throw new IllegalArgumentException(message);
  return value;
}
