import { Enumeration } from '#core/Enumeration.ts';
import type { AttributeQuery } from '../engine/AttributeQuery.ts';
import { PredefinedKey } from './PredefinedKey.ts';

/** How readily parsed values are taken as a date or time. */
export class Leniency extends Enumeration {
  static readonly typeName = 'net.ridi4z.format.Leniency';
  static readonly STRICT = new Leniency('STRICT', 0);
  static readonly SMART = new Leniency('SMART', 1);
  static readonly LAX = new Leniency('LAX', 2);

  /** The setting that holds a leniency. It stands here because chronologies read it before all other settings. */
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
