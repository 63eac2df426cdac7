import type { Enumeration } from '#core/Enumeration.ts';
import { AbstractDateElement } from './AbstractDateElement.ts';
import type { ValueType } from './engine/ValueType.ts';
import type { NumericalElement } from './format/NumericalElement.ts';

/** An element of a date whose values are the entries of an enumeration, such as the months. */
export class EnumElement<V extends Enumeration> extends AbstractDateElement<V> implements NumericalElement<V> {
  constructor(name: string, type: ValueType<V>, minimum: V, maximum: V, symbol: string) {
    super(name, type, minimum, maximum, symbol);
  }

  numerical(value: V): number {
    return value.ordinal + 1;
  }

  printToInt(value: V): number {
    return this.numerical(value);
  }

  /** Parsers have to find the entry of a number themselves. */
  parseFromInt(): boolean {
    return false;
  }
}
