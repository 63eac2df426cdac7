import { once } from '#core/once.ts';
import { PlainDate } from './PlainDate.ts';
import { ZonalElement } from './ZonalElement.ts';

/** The element whose value is the whole ISO date. */
export class DateElement extends ZonalElement<PlainDate> {
  private static readonly instance = once(
    () => new DateElement('CALENDAR_DATE', PlainDate, PlainDate.MIN, PlainDate.MAX),
  );

  /** These six methods are part of the public API but provide no operator: they return null. */
  readonly firstDayOfNextMonth = noOperator;
  readonly firstDayOfNextQuarter = noOperator;
  readonly firstDayOfNextYear = noOperator;
  readonly lastDayOfPreviousMonth = noOperator;
  readonly lastDayOfPreviousQuarter = noOperator;
  readonly lastDayOfPreviousYear = noOperator;

  static get INSTANCE(): DateElement {
    return DateElement.instance();
  }

  override isDateElement(): boolean {
    return true;
  }
}

function noOperator(): null {
  return null;
}
