import type { UnixTime } from '../base/UnixTime.ts';
import type { TimeScale } from './TimeScale.ts';

/** An instant that can be read on every time scale. */
export interface UniversalTime extends UnixTime {
  /** Whole seconds since the scale began to count. */
  getElapsedTime(scale: TimeScale): number;
  /** The nanoseconds beyond them. */
  getNanosecond(scale: TimeScale): number;
}
