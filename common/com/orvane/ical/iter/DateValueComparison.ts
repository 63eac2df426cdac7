import type { DateValue } from '../values/DateValue.ts';
import { hasTime } from '../values/DateValue.ts';

/** Packs a date or date-time into a numeric sort key, so that a comparison is a single subtraction. */
export class DateValueComparison {
  private constructor() {}

  /** A date sorts before every date-time on the same day, including midnight. Exact up to the year 2^27. */
  static comparable(dv: DateValue): number {
    const date = (dv.year() * 16 + dv.month()) * 32 + dv.day();
    return hasTime(dv) ? ((date * 32 + dv.hour()) * 64 + dv.minute()) * 64 + dv.second() + 1 : date * 131_072;
  }
}
