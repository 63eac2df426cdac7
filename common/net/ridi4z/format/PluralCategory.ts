import { Enumeration } from '#core/Enumeration.ts';

/** The plural categories that languages can have, as defined by Unicode CLDR. */
export class PluralCategory extends Enumeration {
  static readonly typeName = 'net.ridi4z.format.PluralCategory';
  static readonly ZERO = new PluralCategory('ZERO', 0);
  static readonly ONE = new PluralCategory('ONE', 1);
  static readonly TWO = new PluralCategory('TWO', 2);
  static readonly FEW = new PluralCategory('FEW', 3);
  static readonly MANY = new PluralCategory('MANY', 4);
  static readonly OTHER = new PluralCategory('OTHER', 5);
}
