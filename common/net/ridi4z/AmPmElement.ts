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

  override isTimeElement(): boolean {
    return true;
  }
}
