import type { DateValue } from '../values/DateValue.ts';
import { hasTime } from '../values/DateValue.ts';

/** Packs a value into one number, so that merging and comparing cost no more than a subtraction. */
export class DateValueComparison {
  private constructor() {}

  /** A date stands before every time of its day, midnight too. Exact up to the year 2^27. */
  static comparable(dv: DateValue): number {
    const date = (dv.year() * 16 + dv.month()) * 32 + dv.day();
    return hasTime(dv) ? ((date * 32 + dv.hour()) * 64 + dv.minute()) * 64 + dv.second() + 1 : date * 131_072;
  }
}
