import { Enumeration } from '#core/Enumeration.ts';
import type { GapResolver } from './GapResolver.ts';
import type { TransitionResolver } from './TransitionResolver.ts';

/** How to resolve a local time in an overlap, which occurs twice when the clocks go back. */
export class OverlapResolver extends Enumeration {
  static readonly typeName = 'net.ridi4z.tz.OverlapResolver';
  static readonly EARLIER_OFFSET = new OverlapResolver('EARLIER_OFFSET', 0);
  static readonly LATER_OFFSET = new OverlapResolver('LATER_OFFSET', 1);

  and(gapResolver: GapResolver): TransitionResolver {
    return gapResolver.and(this);
  }
}
