/*
 * Models AM/PM as an enum-like class with a single element, which is reached through a getter and
 * is also the sole entry for listing and lookup by name.
 */
import { IllegalStateException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import { Meridiem } from './Meridiem.ts';
import { ZonalElement } from './ZonalElement.ts';

/** The AM/PM element of a time of day. */
export class AmPmElement extends ZonalElement<Meridiem> {
  private static readonly instance = once(
    () => new AmPmElement('AM_PM_OF_DAY', Meridiem, Meridiem.AM, Meridiem.PM, 'a'),
  );

  static get AM_PM_OF_DAY(): AmPmElement {
    return AmPmElement.instance();
  }

  static values(): readonly AmPmElement[] {
    return [AmPmElement.AM_PM_OF_DAY];
  }

  /**
   * The name must match exactly, including case. An unknown name throws instead of returning null.
   */
  static override valueOf(name: string): AmPmElement {
    const found = AmPmElement.values().find((element) => element.elementName() === name);
    if (!found) throw new IllegalStateException(`No enum constant net.ridi4z.AmPmElement.${name}`);
    return found;
  }

  override isTimeElement(): boolean {
    return true;
  }
}
