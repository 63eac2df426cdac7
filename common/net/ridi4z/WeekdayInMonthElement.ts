import { once } from '#core/once.ts';
import { AbstractDateElement } from './AbstractDateElement.ts';
import { INTEGER, type ValueType } from './engine/ValueType.ts';

/** Which of its kind a weekday is in the month: the second Friday, the last Monday. */
export class WeekdayInMonthElement extends AbstractDateElement<number> {
  private static readonly instance = once(() => new WeekdayInMonthElement());

  /** The ordinal of the last one, whether fourth or fifth. */
  static readonly LAST = 2 ** 31 - 1;

  private constructor() {
    super('WEEKDAY_IN_MONTH');
  }

  static get INSTANCE(): WeekdayInMonthElement {
    return WeekdayInMonthElement.instance();
  }

  getType(): ValueType<number> {
    return INTEGER;
  }

  getDefaultMinimum(): number {
    return 1;
  }

  getDefaultMaximum(): number {
    return 5;
  }

  override getSymbol(): string {
    return 'F';
  }
}
