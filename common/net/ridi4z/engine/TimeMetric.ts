import type { TimePoint } from './TimePoint.ts';
import type { TimeSpan } from './TimeSpan.ts';

/** Measures the span between two points of one time axis. */
export interface TimeMetric<S extends TimeSpan> {
  between<T extends TimePoint<T>>(start: T, end: T): S;
}
