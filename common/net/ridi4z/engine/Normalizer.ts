import type { TimeSpan } from './TimeSpan.ts';

/** Brings a span into another form. */
export interface Normalizer {
  normalize(timespan: TimeSpan): TimeSpan;
}
