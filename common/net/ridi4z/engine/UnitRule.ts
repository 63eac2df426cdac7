import type { Int64 } from '#core/Int64.ts';

/** Adds one unit to values of type T, and measures distances in that unit. */
export interface UnitRule<T> {
  addTo(timepoint: T, amount: Int64): T;
  /** Returns the number of whole units from `start` to `end`, negative if `end` is earlier. */
  between(start: T, end: T): Int64;
}

/**
 * Drops an incomplete last unit from `count`, a difference that ignored the finer fields. `excess` compares those
 * fields: it is positive if the start is further into its unit than the end, and negative if the end is.
 */
export function wholeUnits(count: number, excess: number): number {
  if (count > 0 && excess > 0) return count - 1;
  return count < 0 && excess < 0 ? count + 1 : count;
}
