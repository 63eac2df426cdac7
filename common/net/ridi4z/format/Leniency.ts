import { Enumeration } from '#core/Enumeration.ts';
import type { AttributeQuery } from '../engine/AttributeQuery.ts';
import { PredefinedKey } from './PredefinedKey.ts';

/** How strictly parsed values are validated. */
export class Leniency extends Enumeration {
  static readonly typeName = 'net.ridi4z.format.Leniency';
  static readonly STRICT = new Leniency('STRICT', 0);
  static readonly SMART = new Leniency('SMART', 1);
  static readonly LAX = new Leniency('LAX', 2);

  /**
   * The key of `Attributes.LENIENCY`. It is defined here so that `Chronology` can use it without importing
   * `Attributes`.
   */
  static readonly KEY = PredefinedKey.valueOf('LENIENCY', Leniency);

  static isLax(attributes: AttributeQuery): boolean {
    return attributes.get(Leniency.KEY, Leniency.SMART).isLax;
  }

  get isStrict(): boolean {
    return this === Leniency.STRICT;
  }

  get isSmart(): boolean {
    return this === Leniency.SMART;
  }

  get isLax(): boolean {
    return this === Leniency.LAX;
  }
}
