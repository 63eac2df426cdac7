import { IllegalArgumentException, UnsupportedOperationException } from '#core/errors.ts';
import { type Int64, subtract } from '#core/Int64.ts';
import { once } from '#core/once.ts';
import type { GregorianDate } from '../base/GregorianDate.ts';
import type { WallTime } from '../base/WallTime.ts';
import { GapResolver } from './GapResolver.ts';
import { localSeconds } from './localSeconds.ts';
import { OverlapResolver } from './OverlapResolver.ts';
import type { Timezone } from './Timezone.ts';
import type { TransitionStrategy } from './TransitionStrategy.ts';
import { ZonalOffset } from './ZonalOffset.ts';

/** A strategy made of a gap resolver and an overlap resolver. There is one shared instance per combination. */
export class TransitionResolver implements TransitionStrategy {
  private static readonly all = once(() =>
    GapResolver.values().map((gap) => OverlapResolver.values().map((overlap) => new TransitionResolver(gap, overlap))),
  );

  private constructor(
    private readonly gapResolver: GapResolver,
    private readonly overlapResolver: OverlapResolver,
  ) {}

  static of(gapResolver: GapResolver, overlapResolver: OverlapResolver): TransitionResolver {
    return TransitionResolver.all()[gapResolver.ordinal]?.[overlapResolver.ordinal] as TransitionResolver;
  }

  resolve(date: GregorianDate, time: WallTime, tz: Timezone): Int64 {
    if (this.gapResolver === GapResolver.NEXT_VALID_TIME) {
      const conflict = tz.history?.getConflictTransition(date, time);
      if (conflict?.isGap) return conflict.posixTime;
    }
    const local = localSeconds(date, time);
    const { integralAmount } = this.getOffset(date, time, tz);
    // In a gap, the offset after the transition gives an instant before it. Using the offset at that instant instead
    // pushes the time forward by the length of the gap.
    const posixTime = Number(subtract(local, integralAmount));
    return subtract(local, tz.getOffset({ posixTime, nanosecond: 0 }).integralAmount);
  }

  getOffset(date: GregorianDate, time: WallTime, tz: Timezone): ZonalOffset {
    const { history } = tz;
    if (!history) return this.getOffsetWithoutHistory(date, time, tz);
    const conflict = history.getConflictTransition(date, time);
    if (!conflict) return history.getValidOffsets(date, time)[0] as ZonalOffset;
    if (conflict.isGap && this.gapResolver === GapResolver.ABORT) throw gapError(date, time, tz);
    const isEarlier = conflict.isOverlap && this.overlapResolver === OverlapResolver.EARLIER_OFFSET;
    return ZonalOffset.ofTotalSeconds(isEarlier ? conflict.previousOffset : conflict.totalOffset);
  }

  using(overlapResolver: OverlapResolver): TransitionResolver {
    return this.gapResolver.and(overlapResolver);
  }

  toString(): string {
    return `TransitionResolver:[gap=${this.gapResolver},overlap=${this.overlapResolver}]`;
  }

  /** A zone without a history can only report the offset after a transition, and whether a time is in a gap. */
  private getOffsetWithoutHistory(date: GregorianDate, time: WallTime, tz: Timezone): ZonalOffset {
    if (this.gapResolver === GapResolver.NEXT_VALID_TIME || this.overlapResolver === OverlapResolver.EARLIER_OFFSET) {
      throw new UnsupportedOperationException('Timezone provider does not expose its transition history.');
    }
    if (this.gapResolver === GapResolver.ABORT && tz.isInvalid(date, time)) throw gapError(date, time, tz);
    return tz.getOffset(date, time);
  }
}

function gapError(date: GregorianDate, time: WallTime, tz: Timezone): IllegalArgumentException {
  const local = `local-date=${date}, local-time=${time} [${tz.iD.canonical()}]`;
  return new IllegalArgumentException(`Invalid local timestamp due to timezone transition: ${local}`);
}
