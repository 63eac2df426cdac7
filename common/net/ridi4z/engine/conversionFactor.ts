import type { ChronoUnit } from './ChronoUnit.ts';
import type { TimeAxis } from './TimeAxis.ts';
import type { TimePoint } from './TimePoint.ts';

/**
 * Returns how many `into` make one `unit`. Returns 0 if they are not convertible or the factor is a million or more.
 */
export function conversionFactor<T extends TimePoint<T>>(
  axis: TimeAxis<T>,
  unit: ChronoUnit,
  into: ChronoUnit,
): number {
  if (!axis.isConvertible(unit, into)) return 0;
  const factor = Math.round(axis.getLength(unit) / axis.getLength(into));
  return factor > 1 && factor < 1e6 ? factor : 0;
}
