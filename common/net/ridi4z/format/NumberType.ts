import { Enumeration } from '#core/Enumeration.ts';

/** Whether a number counts or ranks. */
export class NumberType extends Enumeration {
  static readonly typeName = 'net.ridi4z.format.NumberType';
  static readonly CARDINALS = new NumberType('CARDINALS', 0);
  static readonly ORDINALS = new NumberType('ORDINALS', 1);
}
