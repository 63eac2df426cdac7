import type { UnixTime } from '../base/UnixTime.ts';
import type { TimeScale } from './TimeScale.ts';

/** An instant that can be expressed in any time scale. */
export interface UniversalTime extends UnixTime {
  /** Whole seconds since the epoch of the scale. */
  getElapsedTime(scale: TimeScale): number;
  /** The fraction of the second on that scale, in nanoseconds. */
  getNanosecond(scale: TimeScale): number;
}
