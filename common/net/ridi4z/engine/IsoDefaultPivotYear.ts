import { dateOf, yearIn } from '#core/gregorian.ts';
import { once } from '#core/once.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';

const DAY_IN_MILLIS = 86_400_000;
const value = once(() => yearIn(dateOf(Math.floor(CalendarWrapperUtils.currentTimeMillis() / DAY_IN_MILLIS))) + 20);

/** The default pivot year for two-digit years: the current year plus 20, computed on first use. */
export class IsoDefaultPivotYear {
  private constructor() {}

  static get VALUE(): number {
    return value();
  }
}
