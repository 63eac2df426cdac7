import { Enumeration } from '#core/Enumeration.ts';
import type { OverlapResolver } from './OverlapResolver.ts';
import { TransitionResolver } from './TransitionResolver.ts';

/** What becomes of a local time that the clocks skip. */
export class GapResolver extends Enumeration {
  static readonly typeName = 'net.ridi4z.tz.GapResolver';
  /** It moves forward by what the clocks skip: 02:30 becomes 03:30. */
  static readonly PUSH_FORWARD = new GapResolver('PUSH_FORWARD', 0);
  /** It becomes the first time after the change: 02:30 becomes 03:00. */
  static readonly NEXT_VALID_TIME = new GapResolver('NEXT_VALID_TIME', 1);
  static readonly ABORT = new GapResolver('ABORT', 2);

  and(overlapResolver: OverlapResolver): TransitionResolver {
    return TransitionResolver.of(this, overlapResolver);
  }
}
