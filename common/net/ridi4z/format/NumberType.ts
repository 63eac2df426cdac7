import { Enumeration } from '#core/Enumeration.ts';

/** Whether a number is a cardinal (one, two) or an ordinal (first, second). */
export class NumberType extends Enumeration {
  static readonly typeName = 'net.ridi4z.format.NumberType';
  static readonly CARDINALS = new NumberType('CARDINALS', 0);
  static readonly ORDINALS = new NumberType('ORDINALS', 1);
}
