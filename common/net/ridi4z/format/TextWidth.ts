import { Enumeration } from '#core/Enumeration.ts';

/** The length of a localized name, from the full word to a single letter. */
export class TextWidth extends Enumeration {
  static readonly typeName = 'net.ridi4z.format.TextWidth';
  static readonly WIDE = new TextWidth('WIDE', 0);
  static readonly ABBREVIATED = new TextWidth('ABBREVIATED', 1);
  static readonly SHORT = new TextWidth('SHORT', 2);
  static readonly NARROW = new TextWidth('NARROW', 3);
}
