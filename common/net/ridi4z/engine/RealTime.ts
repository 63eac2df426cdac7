import type { Int64 } from '#core/Int64.ts';

/** A span of real seconds, as clocks of physics count them. */
export interface RealTime {
  getSeconds(): Int64;
  /** Nanoseconds beyond them. */
  getFraction(): number;
}
