import { dayOf } from '#core/gregorian.ts';
import { add, type Int64, multiply } from '#core/Int64.ts';
import type { GregorianDate } from '../base/GregorianDate.ts';
import type { WallTime } from '../base/WallTime.ts';

/** Seconds since 1970-01-01T00:00 of the same clocks. 24:00 is the next day's 00:00. */
export function localSeconds(date: GregorianDate, time: WallTime): Int64 {
  const day = dayOf(date.getYear(), date.getMonth(), date.getDayOfMonth());
  return add(multiply(day, 86_400), time.getHour() * 3600 + time.getMinute() * 60 + time.getSecond());
}
