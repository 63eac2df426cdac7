import { AbstractDateElement } from './AbstractDateElement.ts';
import { INTEGER } from './engine/ValueType.ts';

/** An element of a date whose values are whole numbers, such as the day of the month. */
export class IntegerDateElement extends AbstractDateElement<number> {
  static create(name: string, minimum: number, maximum: number, symbol?: string): IntegerDateElement {
    return new IntegerDateElement(name, INTEGER, minimum, maximum, symbol);
  }
}
