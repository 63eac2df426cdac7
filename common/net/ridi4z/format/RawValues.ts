/*
 * Keeps the last values passed to its callback and hands them out through `get`. Until the
 * callback has run, `get` returns an empty display instead of null.
 */
import { ChronoException } from '#core/errors.ts';
import { Consumer } from '../custom/Consumer.ts';
import type { Supplier } from '../custom/Supplier.ts';
import { type ChronoDisplay, MISSING } from '../engine/ChronoDisplay.ts';
import type { ChronoElement } from '../engine/ChronoElement.ts';

/**
 * Returning `never` lets this one function stand in for methods with different result types.
 */
const throwUnsupported = (element: ChronoElement<unknown>): never => {
  throw new ChronoException(`Not supported:${element.elementName()}`);
};

const EmptyRawValues: ChronoDisplay & { toString(): string } = {
  contains: () => false,
  get: throwUnsupported,
  // Unlike `get`, an absent number is reported by a marker value, not an exception.
  getInt: () => MISSING,
  getMinimum: throwUnsupported,
  getMaximum: throwUnsupported,
  hasTimezone: () => false,
  getTimezone: () => {
    throw new ChronoException('Timezone does not exist.');
  },
  toString: () => 'raw-values={}',
};

/** A callback that captures a parser's raw values before they are merged into a date or time. */
export class RawValues extends Consumer<ChronoDisplay> implements Supplier<ChronoDisplay> {
  static readonly EmptyRawValues = EmptyRawValues;

  private values: ChronoDisplay = EmptyRawValues;

  constructor() {
    // The arrow function uses `this`, which is unavailable until `super` returns, so it may only
    // be called after that.
    super((values) => {
      this.values = values;
    });
  }

  get(): ChronoDisplay {
    return this.values;
  }
}
