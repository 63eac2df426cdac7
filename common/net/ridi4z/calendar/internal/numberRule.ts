import { IllegalArgumentException } from '#core/errors.ts';
import type { ChronoElement } from '../../engine/ChronoElement.ts';
import { type ElementRule, elementRule } from '../../engine/ElementRule.ts';

/** Builds the error message for null and for a value out of bounds. */
export type RangeMessage = (value: number | null) => string;

interface NumberField<T> {
  get(date: T): number;
  /** The default is 1. */
  minimum?(date: T): number;
  maximum(date: T): number;
  /** Only called with a value within the bounds. */
  set(date: T, value: number): T;
  readonly child?: ChronoElement<unknown>;
  readonly message?: RangeMessage;
}

/** The rule of an integer element of a date. Setting a value out of bounds throws, even in lenient mode. */
export function numberRule<T>({
  get,
  minimum = () => 1,
  maximum,
  set,
  child,
  message = (value) => `Out of range: ${value}`,
}: NumberField<T>): ElementRule<T, number> {
  const rule: ElementRule<T, number> = elementRule(
    {
      getValue: get,
      getMinimum: minimum,
      getMaximum: maximum,
      withValue: (date, value) => {
        if (value !== null && rule.isValid(date, value)) return set(date, value);
        throw new IllegalArgumentException(message(value));
      },
    },
    child,
  );
  return rule;
}
