import type { UnixTime } from './UnixTime.ts';

/** A clock: a callback that returns the current instant. */
export class TimeSource {
  constructor(readonly currentTime: () => UnixTime) {}
}
