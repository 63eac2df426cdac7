import type { Enumeration } from '#core/Enumeration.ts';
import { AbstractDateElement } from './AbstractDateElement.ts';
import type { ValueType } from './engine/ValueType.ts';
import type { NumericalElement } from './format/NumericalElement.ts';

/** An element of a date whose values are the entries of an enumeration, such as the months. */
export class EnumElement<V extends Enumeration> extends AbstractDateElement<V> implements NumericalElement<V> {
  constructor(
    name: string,
    private readonly type: ValueType<V>,
    private readonly minimum: V,
    private readonly maximum: V,
    private readonly symbol: string,
  ) {
    super(name);
  }

  getType(): ValueType<V> {
    return this.type;
  }

  getDefaultMinimum(): V {
    return this.minimum;
  }

  getDefaultMaximum(): V {
    return this.maximum;
  }

  override getSymbol(): string {
    return this.symbol;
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
