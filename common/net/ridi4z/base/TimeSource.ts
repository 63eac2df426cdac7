import type { UnixTime } from './UnixTime.ts';

/** A clock. */
export interface TimeSource {
  currentTime(): UnixTime;
}
