import { Enumeration } from '#core/Enumeration.ts';
import type { OverlapResolver } from './OverlapResolver.ts';
import { TransitionResolver } from './TransitionResolver.ts';

/** How to resolve a local time in a gap, which is skipped when the clocks go forward. */
export class GapResolver extends Enumeration {
  static readonly typeName = 'net.ridi4z.tz.GapResolver';
  /** Adds the length of the gap: 02:30 becomes 03:30. */
  static readonly PUSH_FORWARD = new GapResolver('PUSH_FORWARD', 0);
  /** Uses the first valid time after the gap: 02:30 becomes 03:00. */
  static readonly NEXT_VALID_TIME = new GapResolver('NEXT_VALID_TIME', 1);
  static readonly ABORT = new GapResolver('ABORT', 2);

  and(overlapResolver: OverlapResolver): TransitionResolver {
    return TransitionResolver.of(this, overlapResolver);
  }
}
