import type { ChronoDisplay } from './ChronoDisplay.ts';
import { ElementEnumeration } from './ElementEnumeration.ts';
import { BOOLEAN, type ValueType } from './ValueType.ts';

/** Flags that a parser sets next to the parsed values. */
export class FlagElement extends ElementEnumeration<boolean> {
  static readonly typeName = 'net.ridi4z.engine.FlagElement';
  static readonly LEAP_SECOND = new FlagElement('LEAP_SECOND', 0);
  static readonly DAYLIGHT_SAVING = new FlagElement('DAYLIGHT_SAVING', 1);

  /** An entity that has the flag sorts after one that doesn't. */
  override compare(first: ChronoDisplay, second: ChronoDisplay): number {
    return Number(first.contains(this)) - Number(second.contains(this));
  }

  getType(): ValueType<boolean> {
    return BOOLEAN;
  }

  getDefaultMinimum(): boolean {
    return false;
  }

  getDefaultMaximum(): boolean {
    return true;
  }
}
