import { compare } from '#core/comparing.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import type { ChronoElement } from './ChronoElement.ts';

/** How one element behaves in values of type T, the context of every call. */
export interface ElementRule<T, V> {
  getValue(context: T): V;
  /** The bounds hold for this very context: the last day of February depends on its year. */
  getMinimum(context: T): V;
  getMaximum(context: T): V;
  isValid(context: T, value: V | null): boolean;
  /** Refuses an invalid value, unless it is lenient and the element can carry it over into other fields. */
  withValue(context: T, value: V | null, lenient: boolean): T;
  /** The next finer element: the one to set to its minimum (maximum) when this one goes to its floor (ceiling). */
  getChildAtFloor(context: T): ChronoElement<unknown> | null;
  getChildAtCeiling(context: T): ChronoElement<unknown> | null;
}

/** Completes a rule: whole numbers and other values within the bounds are valid, one child serves floor and ceiling. */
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

/** The value to set, which has to be there. */
export function given<V>(value: V | null, message = 'Missing element value.'): V {
  if (value === null) throw new IllegalArgumentException(message);
  return value;
}
