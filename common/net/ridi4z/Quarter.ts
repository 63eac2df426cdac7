/*
 * Defines the quarters of a year as four constants, tested against a date by its month divided by
 * three, rounded up: May gives 2.
 */
import type { GregorianDate } from './base/GregorianDate.ts';
import { CyclicPart } from './engine/DatePart.ts';

export class Quarter extends CyclicPart<GregorianDate> {
  static readonly typeName = 'net.ridi4z.Quarter';
  static readonly Q1 = new Quarter('Q1', 0);
  static readonly Q2 = new Quarter('Q2', 1);
  static readonly Q3 = new Quarter('Q3', 2);
  static readonly Q4 = new Quarter('Q4', 3);

  test(context: GregorianDate): boolean {
    return Math.ceil(context.getMonth() / 3) === this.value;
  }
}
