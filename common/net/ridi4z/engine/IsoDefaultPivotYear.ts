import { dateOf, yearIn } from '#core/gregorian.ts';
import { once } from '#core/once.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';

const DAY_IN_MILLIS = 86_400_000;
const value = once(() => yearIn(dateOf(Math.floor(CalendarWrapperUtils.currentTimeMillis() / DAY_IN_MILLIS))) + 20);

/** The year before which two-digit years end: twenty years from now, as seen at the first use. */
export class IsoDefaultPivotYear {
  private constructor() {}

  static get VALUE(): number {
    return value();
  }
}
