import { ChronoException } from '#core/errors.ts';
import { Consumer } from '../custom/Consumer.ts';
import type { Supplier } from '../custom/Supplier.ts';
import { type ChronoDisplay, MISSING } from '../engine/ChronoDisplay.ts';
import type { ChronoElement } from '../engine/ChronoElement.ts';

const refuse = (element: ChronoElement<unknown>): never => {
  throw new ChronoException(`Not supported:${element.elementName()}`);
};

const EmptyRawValues: ChronoDisplay & { toString(): string } = {
  contains: () => false,
  get: refuse,
  getInt: () => MISSING,
  getMinimum: refuse,
  getMaximum: refuse,
  hasTimezone: () => false,
  getTimezone: () => {
    throw new ChronoException('Timezone does not exist.');
  },
  toString: () => 'raw-values={}',
};

/** Takes the values that a parser has read, before anything is made of them. */
export class RawValues extends Consumer<ChronoDisplay> implements Supplier<ChronoDisplay> {
  static readonly EmptyRawValues = EmptyRawValues;

  private values: ChronoDisplay = EmptyRawValues;

  constructor() {
    super((values) => {
      this.values = values;
    });
  }

  get(): ChronoDisplay {
    return this.values;
  }
}
