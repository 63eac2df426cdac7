import { add, floorDiv, floorMod, type Int64, multiply, subtract } from '#core/Int64.ts';

/** A point on a time scale, as seconds and nanoseconds since the scale's epoch. */
export interface Reading {
  readonly seconds: Int64;
  /** 0 to 999,999,999. */
  readonly nanosecond: number;
}

/** Adds `amount` units. `unit` is the unit's length in nanoseconds: a multiple or a fraction of a second. */
export function advance({ seconds, nanosecond }: Reading, amount: Int64, unit: number): Reading {
  if (unit >= 1e9) return { seconds: add(seconds, multiply(amount, unit / 1e9)), nanosecond };
  const nanos = add(multiply(amount, unit), nanosecond);
  return { seconds: add(seconds, floorDiv(nanos, 1e9)), nanosecond: Number(floorMod(nanos, 1e9)) };
}

/** Returns the time from `start` to `end` as seconds and nanoseconds that have the same sign. */
export function elapsed(start: Reading, end: Reading): { readonly seconds: Int64; readonly nanos: number } {
  const seconds = subtract(end.seconds, start.seconds);
  const nanos = end.nanosecond - start.nanosecond;
  if (seconds > 0 && nanos < 0) return { seconds: subtract(seconds, 1), nanos: nanos + 1e9 };
  if (seconds < 0 && nanos > 0) return { seconds: add(seconds, 1), nanos: nanos - 1e9 };
  return { seconds, nanos };
}
