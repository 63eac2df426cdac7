import { INTEGER } from './engine/ValueType.ts';
import { ProportionalElement } from './ProportionalElement.ts';

/** An integer element of a date, such as the day of the month. */
export class IntegerDateElement extends ProportionalElement {
  static create(name: string, minimum: number, maximum: number, symbol?: string): IntegerDateElement {
    return new IntegerDateElement(name, INTEGER, minimum, maximum, symbol);
  }

  override isDateElement(): boolean {
    return true;
  }
}
