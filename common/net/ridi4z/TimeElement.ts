import { once } from '#core/once.ts';
import { required } from '#core/required.ts';
import { CalendarUnit } from './CalendarUnit.ts';
import { ClockUnit } from './ClockUnit.ts';
import { ElementOperator } from './ElementOperator.ts';
import { ChronoOperator } from './engine/ChronoOperator.ts';
import { NANOS_PER_DAY } from './internal/time/clockArithmetic.ts';
import { PlainTime } from './PlainTime.ts';
import { PlainTimestamp } from './PlainTimestamp.ts';
import { ZonalElement } from './ZonalElement.ts';

/** The element whose value is the whole time of day. */
export class TimeElement extends ZonalElement<PlainTime> {
  private static readonly instance = once(
    () => new TimeElement('WALL_TIME', PlainTime, PlainTime.MIN, PlainTime.of(23, 59, 59, 999_999_999)),
  );

  static get INSTANCE(): TimeElement {
    return TimeElement.instance();
  }

  override isTimeElement(): boolean {
    return true;
  }

  /** Moves a timestamp forward to the next occurrence of the time, a whole day if it is already at that time. */
  setToNext(time: PlainTime): ElementOperator {
    return this.navigate(time, ElementOperator.OP_NAV_NEXT, 1, (to, from) => to.isAfter(from));
  }

  setToPrevious(time: PlainTime): ElementOperator {
    return this.navigate(time, ElementOperator.OP_NAV_PREVIOUS, -1, (to, from) => to.isBefore(from));
  }

  setToNextOrSame(time: PlainTime): ElementOperator {
    return this.navigate(time, ElementOperator.OP_NAV_NEXT_OR_SAME, 1, (to, from) => !to.isBefore(from));
  }

  setToPreviousOrSame(time: PlainTime): ElementOperator {
    return this.navigate(time, ElementOperator.OP_NAV_PREVIOUS_OR_SAME, -1, (to, from) => !to.isAfter(from));
  }

  roundedToFullHour(): ElementOperator {
    return this.roundingOperator(ClockUnit.HOURS, ElementOperator.OP_ROUND_FULL_HOUR, 0.5);
  }

  roundedToFullMinute(): ElementOperator {
    return this.roundingOperator(ClockUnit.MINUTES, ElementOperator.OP_ROUND_FULL_MINUTE, 0.5);
  }

  setToNextFullHour(): ElementOperator {
    return this.roundingOperator(ClockUnit.HOURS, ElementOperator.OP_NEXT_FULL_HOUR, 1);
  }

  setToNextFullMinute(): ElementOperator {
    return this.roundingOperator(ClockUnit.MINUTES, ElementOperator.OP_NEXT_FULL_MINUTE, 1);
  }

  /** Sets the time on the same date, then adds `days` if the result is in the wrong direction. */
  private navigate(
    time: PlainTime,
    type: number,
    days: number,
    isInDirection: (to: PlainTimestamp, from: PlainTimestamp) => boolean,
  ): ElementOperator {
    required(time, 'Missing target wall time.');
    const change = new ChronoOperator((from: PlainTimestamp) => {
      const to = PlainTimestamp.of(from.calendarDate, time);
      return isInDirection(to, from) ? to : to.plus(days, CalendarUnit.DAYS);
    });
    return new ElementOperator(this, type, change);
  }

  /**
   * Adds `part` of the unit, then truncates to the unit. A time of day wraps past 24:00 only if it started at 24:00.
   */
  private roundingOperator({ nanos }: ClockUnit, type: number, part: number): ElementOperator {
    const change = new ChronoOperator((entity: PlainTime | PlainTimestamp) => {
      const full = Math.floor(entity.get(this).nanoOfDay / nanos + part) * nanos;
      const time = PlainTime.createFromNanos(full > NANOS_PER_DAY ? full - NANOS_PER_DAY : full);
      return entity instanceof PlainTimestamp ? PlainTimestamp.of(entity.calendarDate, time) : time;
    });
    return new ElementOperator(this, type, change);
  }
}
