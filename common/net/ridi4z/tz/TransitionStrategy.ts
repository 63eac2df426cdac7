import type { Int64 } from '#core/Int64.ts';
import type { GregorianDate } from '../base/GregorianDate.ts';
import type { WallTime } from '../base/WallTime.ts';
import type { OverlapResolver } from './OverlapResolver.ts';
import type { Timezone } from './Timezone.ts';
import type { ZonalOffset } from './ZonalOffset.ts';

/** What a local time means where the clocks change: some times are skipped then, others come twice. */
export interface TransitionStrategy {
  /** The instant of a local time, in whole seconds since 1970-01-01T00:00Z. */
  resolve(date: GregorianDate, time: WallTime, tz: Timezone): Int64;
  /** The offset that a local time has. */
  getOffset(date: GregorianDate, time: WallTime, tz: Timezone): ZonalOffset;
  /** The same strategy with another answer to times that come twice. */
  using(overlapResolver: OverlapResolver): TransitionStrategy;
}
