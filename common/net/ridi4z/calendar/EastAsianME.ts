/*
 * Gives the lunisolar calendars one shared date element whose values are `EastAsianMonth`
 * instances.
 */
import { once } from '#core/once.ts';
import { DisplayElement } from '../format/DisplayElement.ts';
import { EastAsianMonth } from './EastAsianMonth.ts';

/** The month element of the lunisolar calendars. */
export class EastAsianME extends DisplayElement<EastAsianMonth> {
  private static readonly instance = once(() => new EastAsianME());

  protected constructor() {
    // Both bounds are ordinary months; leap month 12 still compares greater than the upper one.
    super('MONTH_OF_YEAR', EastAsianMonth, EastAsianMonth.valueOf(1), EastAsianMonth.valueOf(12), 'M');
  }

  static get SINGLETON_EA(): EastAsianME {
    return EastAsianME.instance();
  }

  override isDateElement(): boolean {
    return true;
  }
}
