import { once } from '#core/once.ts';
import { BasicElement } from './engine/BasicElement.ts';
import type { ValueType } from './engine/ValueType.ts';
import { PlainDate } from './PlainDate.ts';

/** The element of the whole ISO date. */
export class DateElement extends BasicElement<PlainDate> {
  private static readonly instance = once(() => new DateElement());

  private constructor() {
    super('CALENDAR_DATE');
  }

  static get INSTANCE(): DateElement {
    return DateElement.instance();
  }

  getType(): ValueType<PlainDate> {
    return PlainDate;
  }

  getDefaultMinimum(): PlainDate {
    return PlainDate.MIN;
  }

  getDefaultMaximum(): PlainDate {
    return PlainDate.MAX;
  }

  isDateElement(): boolean {
    return true;
  }

  isTimeElement(): boolean {
    return false;
  }
}
