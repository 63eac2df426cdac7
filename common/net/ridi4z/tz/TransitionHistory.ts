import { UnsupportedOperationException } from '#core/errors.ts';
import type { GregorianDate } from '../base/GregorianDate.ts';
import type { UnixTime } from '../base/UnixTime.ts';
import type { WallTime } from '../base/WallTime.ts';
import type { ZonalOffset } from './ZonalOffset.ts';
import type { ZonalTransition } from './ZonalTransition.ts';

/** All that is known of how a zone has changed its clocks, and will. */
export abstract class TransitionHistory {
  /** Whether the clocks have never changed. */
  abstract isEmpty(): boolean;
  abstract getStdTransitions(): readonly ZonalTransition[];
  abstract getTransitions(startInclusive: UnixTime, endExclusive: UnixTime): readonly ZonalTransition[];
  /** None for a local time that the clocks skip, two for one that they show twice. */
  abstract getValidOffsets(date: GregorianDate, time: WallTime): readonly ZonalOffset[];
  /** The last change up to an instant, or null before the first one. */
  abstract getStartTransition(ut: UnixTime): ZonalTransition | null;
  /** The change that skips a local time or repeats it. */
  abstract getConflictTransition(date: GregorianDate, time: WallTime): ZonalTransition | null;
  abstract getNextTransition(ut: UnixTime): ZonalTransition | null;
  /** The offset before the first change. */
  abstract getInitialOffset(): ZonalOffset;
  /** Appends a description of the changes. */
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

  /** The last change before an instant. */
  findPreviousTransition({ posixTime, nanosecond }: UnixTime): ZonalTransition | null {
    return this.findStartTransition(
      nanosecond === 0
        ? { posixTime: posixTime - 1, nanosecond: 999_999_999 }
        : { posixTime, nanosecond: nanosecond - 1 },
    );
  }
}
