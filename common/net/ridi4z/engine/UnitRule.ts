import type { Int64 } from '#core/Int64.ts';

/** How one unit moves and measures values of type T. */
export interface UnitRule<T> {
  addTo(timepoint: T, amount: Int64): T;
  /** Whole units from start to end, negative when the end is earlier. */
  between(start: T, end: T): Int64;
}

/**
 * The whole units in a count that saw only the fields above the unit's own border. `excess` is above zero when the
 * start lies further in its unit than the end, so that the last unit is not complete.
 */
export function wholeUnits(count: number, excess: number): number {
  if (count > 0 && excess > 0) return count - 1;
  return count < 0 && excess < 0 ? count + 1 : count;
}
