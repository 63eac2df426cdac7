import { once } from '#core/once.ts';
import { BasicElement } from './engine/BasicElement.ts';
import { PlainDate } from './PlainDate.ts';

/** The element of the whole ISO date. */
export class DateElement extends BasicElement<PlainDate> {
  private static readonly instance = once(
    () => new DateElement('CALENDAR_DATE', PlainDate, PlainDate.MIN, PlainDate.MAX),
  );

  static get INSTANCE(): DateElement {
    return DateElement.instance();
  }

  override isDateElement(): boolean {
    return true;
  }
}
