import { Moment } from '../../../Moment.ts';
import { TimeScale } from '../../../scale/TimeScale.ts';

/** Turns POSIX seconds with a fraction, as the series return them, into an instant. */
export function momentOfPosixTime(posixTime: number): Moment {
  const seconds = Math.floor(posixTime);
  return Moment.of(seconds, Math.trunc((posixTime - seconds) * 1e9), TimeScale.POSIX);
}
