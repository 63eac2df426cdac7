import { UnsupportedOperationException } from '#core/errors.ts';
import type { GregorianDate } from '../base/GregorianDate.ts';
import type { UnixTime } from '../base/UnixTime.ts';
import type { WallTime } from '../base/WallTime.ts';
import type { ZonalOffset } from './ZonalOffset.ts';
import type { ZonalTransition } from './ZonalTransition.ts';

/** The past and future offset transitions of a zone. */
export abstract class TransitionHistory {
  /** Whether the zone has no transitions. */
  abstract isEmpty(): boolean;
  abstract getStdTransitions(): readonly ZonalTransition[];
  abstract getTransitions(startInclusive: UnixTime, endExclusive: UnixTime): readonly ZonalTransition[];
  /** Returns no offset for a local time in a gap, two for one in an overlap, and otherwise one. */
  abstract getValidOffsets(date: GregorianDate, time: WallTime): readonly ZonalOffset[];
  /** Returns the last transition at or before an instant, or null if there is none. */
  abstract getStartTransition(ut: UnixTime): ZonalTransition | null;
  /** Returns the transition whose gap or overlap contains the local time, or null. */
  abstract getConflictTransition(date: GregorianDate, time: WallTime): ZonalTransition | null;
  abstract getNextTransition(ut: UnixTime): ZonalTransition | null;
  /** Returns the offset before the first transition. */
  abstract getInitialOffset(): ZonalOffset;
  /** Appends a description of the transitions. */
  abstract dump(buffer: { append(text: string): unknown }): void;

  findStartTransition(ut: UnixTime): ZonalTransition | null {
    return this.getStartTransition(ut);
  }

  findConflictTransition(date: GregorianDate, time: WallTime): ZonalTransition | null {
    return this.getConflictTransition(date, time);
  }

  findNextTransition(_ut: UnixTime): ZonalTransition | null {
    throw new UnsupportedOperationException('Not yet implemented.');
  }

  /** Returns the last transition strictly before an instant, or null. */
  findPreviousTransition({ posixTime, nanosecond }: UnixTime): ZonalTransition | null {
    return this.findStartTransition(
      nanosecond === 0
        ? { posixTime: posixTime - 1, nanosecond: 999_999_999 }
        : { posixTime, nanosecond: nanosecond - 1 },
    );
  }
}
