import type { UnixTime } from './UnixTime.ts';

/** A clock. */
export class TimeSource {
  constructor(readonly currentTime: () => UnixTime) {}
}
