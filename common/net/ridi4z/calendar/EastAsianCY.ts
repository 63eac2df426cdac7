/*
 * Gives the lunisolar calendars one shared date element for the sexagesimal year, with values
 * running from jia-zi (1) to gui-hai (60).
 */
import { once } from '#core/once.ts';
import { BasicElement } from '../engine/BasicElement.ts';
import { CyclicYear } from './CyclicYear.ts';

/** The year-of-cycle element of the lunisolar calendars. */
export class EastAsianCY extends BasicElement<CyclicYear> {
  private static readonly instance = once(
    () => new EastAsianCY('CYCLIC_YEAR', CyclicYear, CyclicYear.of(1), CyclicYear.of(60), 'U'),
  );

  static get SINGLETON(): EastAsianCY {
    return EastAsianCY.instance();
  }

  override isDateElement(): boolean {
    return true;
  }

  /**
   * Ignores the language, so callers get no label from it.
   */
  override getDisplayName(_language: string): string {
    return '';
  }
}
