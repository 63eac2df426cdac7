import { Enumeration } from '#core/Enumeration.ts';
import type { ValueType } from '../../engine/ValueType.ts';
import type { NumericalElement } from '../../format/NumericalElement.ts';
import { StdDateElement, type Steps } from './StdDateElement.ts';

/** The month, era or another entry of an enumeration in a calendar date. */
export class StdEnumDateElement<V extends Enumeration> extends StdDateElement<V> implements NumericalElement<V> {
  constructor(
    name: string,
    chronoType: ValueType<unknown>,
    type: ValueType<V>,
    symbol: string,
    steps: Steps | null = null,
    entries = Enumeration.values.call(type) as readonly V[],
  ) {
    super(name, chronoType, type, entries.at(0) as V, entries.at(-1) as V, symbol, steps);
  }

  numerical(value: V): number {
    return value.ordinal + 1;
  }

  printToInt(value: V): number {
    return this.numerical(value);
  }

  parseFromInt(): boolean {
    return false;
  }
}
