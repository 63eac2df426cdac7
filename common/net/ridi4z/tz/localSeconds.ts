import { dayOf } from '#core/gregorian.ts';
import { add, type Int64, multiply } from '#core/Int64.ts';
import type { GregorianDate } from '../base/GregorianDate.ts';
import type { WallTime } from '../base/WallTime.ts';

/** Returns the seconds since 1970-01-01T00:00 local time. 24:00 equals 00:00 of the next day. */
export function localSeconds(date: GregorianDate, time: WallTime): Int64 {
  const day = dayOf(date.getYear(), date.getMonth(), date.getDayOfMonth());
  return add(multiply(day, 86_400), time.getHour() * 3600 + time.getMinute() * 60 + time.getSecond());
}
