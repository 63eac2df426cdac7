import type { Int64 } from '#core/Int64.ts';

/** How one unit moves and measures values of type T. */
export interface UnitRule<T> {
  addTo(timepoint: T, amount: Int64): T;
  /** Whole units from start to end, negative when the end is earlier. */
  between(start: T, end: T): Int64;
}
