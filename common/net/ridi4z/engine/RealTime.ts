import type { Int64 } from '#core/Int64.ts';

/** A duration in SI seconds, which include leap seconds. */
export interface RealTime {
  getSeconds(): Int64;
  /** The fraction of a second, in nanoseconds. */
  getFraction(): number;
}
