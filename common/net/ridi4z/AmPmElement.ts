import { once } from '#core/once.ts';
import { DisplayElement } from './format/DisplayElement.ts';
import { Meridiem } from './Meridiem.ts';

/** The element of the half of the day. */
export class AmPmElement extends DisplayElement<Meridiem> {
  private static readonly instance = once(
    () => new AmPmElement('AM_PM_OF_DAY', Meridiem, Meridiem.AM, Meridiem.PM, 'a'),
  );

  static get AM_PM_OF_DAY(): AmPmElement {
    return AmPmElement.instance();
  }

  override isTimeElement(): boolean {
    return true;
  }
}
