import { AbstractDateElement } from './AbstractDateElement.ts';
import { NO_SYMBOL } from './engine/ChronoElement.ts';
import { INTEGER, type ValueType } from './engine/ValueType.ts';

/** An element of a date whose values are whole numbers, such as the day of the month. */
export class IntegerDateElement extends AbstractDateElement<number> {
  private constructor(
    name: string,
    private readonly minimum: number,
    private readonly maximum: number,
    private readonly symbol: string,
  ) {
    super(name);
  }

  static create(name: string, minimum: number, maximum: number, symbol = NO_SYMBOL): IntegerDateElement {
    return new IntegerDateElement(name, minimum, maximum, symbol);
  }

  getType(): ValueType<number> {
    return INTEGER;
  }

  getDefaultMinimum(): number {
    return this.minimum;
  }

  getDefaultMaximum(): number {
    return this.maximum;
  }

  override getSymbol(): string {
    return this.symbol;
  }
}
