import type { TimeSpan } from './TimeSpan.ts';

/** Converts a time span to a normal form, for example 90 minutes to 1 hour and 30 minutes. */
export interface Normalizer {
  normalize(timespan: TimeSpan): TimeSpan;
}
