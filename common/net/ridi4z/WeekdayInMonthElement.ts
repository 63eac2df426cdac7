import { once } from '#core/once.ts';
import { AbstractDateElement } from './AbstractDateElement.ts';
import { INTEGER } from './engine/ValueType.ts';

/** Which of its kind a weekday is in the month: the second Friday, the last Monday. */
export class WeekdayInMonthElement extends AbstractDateElement<number> {
  private static readonly instance = once(() => new WeekdayInMonthElement('WEEKDAY_IN_MONTH', INTEGER, 1, 5, 'F'));

  /** The ordinal of the last one, whether fourth or fifth. */
  static readonly LAST = 2 ** 31 - 1;

  static get INSTANCE(): WeekdayInMonthElement {
    return WeekdayInMonthElement.instance();
  }
}
