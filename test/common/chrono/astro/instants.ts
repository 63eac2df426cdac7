/*
 * Lets tests write instants as ISO text and compare them as fractional POSIX seconds.
 */
import { Moment } from '#chrono/Moment.ts';
import { TimeScale } from '#chrono/scale/TimeScale.ts';

/** Reads an ISO instant such as "2024-01-11T11:57:22Z". */
export function moment(text: string): Moment {
  const millis = Date.parse(text);
  // Flooring keeps the nanoseconds non-negative before 1970.
  const seconds = Math.floor(millis / 1000);
  return Moment.of(seconds, (millis - seconds * 1000) * 1e6, TimeScale.POSIX);
}

export function secondsOf(instant: Moment): number {
  return instant.posixTime + instant.nanosecond / 1e9;
}
