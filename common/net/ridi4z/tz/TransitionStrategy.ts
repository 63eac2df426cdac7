import type { Int64 } from '#core/Int64.ts';
import type { GregorianDate } from '../base/GregorianDate.ts';
import type { WallTime } from '../base/WallTime.ts';
import type { OverlapResolver } from './OverlapResolver.ts';
import type { Timezone } from './Timezone.ts';
import type { ZonalOffset } from './ZonalOffset.ts';

/** Resolves local times at offset transitions, where some are skipped (a gap) or occur twice (an overlap). */
export interface TransitionStrategy {
  /** Returns the instant of a local time, in whole seconds since 1970-01-01T00:00Z. */
  resolve(date: GregorianDate, time: WallTime, tz: Timezone): Int64;
  /** Returns the offset that applies to a local time. */
  getOffset(date: GregorianDate, time: WallTime, tz: Timezone): ZonalOffset;
  /** Returns this strategy with another overlap resolver. */
  using(overlapResolver: OverlapResolver): TransitionStrategy;
}
