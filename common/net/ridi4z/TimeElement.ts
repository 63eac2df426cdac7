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

/** The element of the whole time of day. */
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

  /** Moves a timestamp on to when the clock next shows the time, a day later if it shows it now. */
  setToNext(time: PlainTime): ElementOperator {
    return this.goTo(time, ElementOperator.OP_NAV_NEXT, 1, (there, here) => there.isAfter(here));
  }

  setToPrevious(time: PlainTime): ElementOperator {
    return this.goTo(time, ElementOperator.OP_NAV_PREVIOUS, -1, (there, here) => there.isBefore(here));
  }

  setToNextOrSame(time: PlainTime): ElementOperator {
    return this.goTo(time, ElementOperator.OP_NAV_NEXT_OR_SAME, 1, (there, here) => !there.isBefore(here));
  }

  setToPreviousOrSame(time: PlainTime): ElementOperator {
    return this.goTo(time, ElementOperator.OP_NAV_PREVIOUS_OR_SAME, -1, (there, here) => !there.isAfter(here));
  }

  roundedToFullHour(): ElementOperator {
    return this.toFull(ClockUnit.HOURS, ElementOperator.OP_ROUND_FULL_HOUR, 0.5);
  }

  roundedToFullMinute(): ElementOperator {
    return this.toFull(ClockUnit.MINUTES, ElementOperator.OP_ROUND_FULL_MINUTE, 0.5);
  }

  setToNextFullHour(): ElementOperator {
    return this.toFull(ClockUnit.HOURS, ElementOperator.OP_NEXT_FULL_HOUR, 1);
  }

  setToNextFullMinute(): ElementOperator {
    return this.toFull(ClockUnit.MINUTES, ElementOperator.OP_NEXT_FULL_MINUTE, 1);
  }

  /** To the time on the same date, or on the neighbouring one where that lies the wrong way. */
  private goTo(
    time: PlainTime,
    type: number,
    days: number,
    isRight: (there: PlainTimestamp, here: PlainTimestamp) => boolean,
  ): ElementOperator {
    required(time, 'Missing target wall time.');
    const change = new ChronoOperator((here: PlainTimestamp) => {
      const there = PlainTimestamp.of(here.calendarDate, time);
      return isRight(there, here) ? there : there.plus(days, CalendarUnit.DAYS);
    });
    return new ElementOperator(this, type, change);
  }

  /** Adds a part of the unit and cuts off what is finer. A time of day passes 24:00 only when it was there before. */
  private toFull({ nanos }: ClockUnit, type: number, part: number): ElementOperator {
    const change = new ChronoOperator((entity: PlainTime | PlainTimestamp) => {
      const full = Math.floor(entity.get(this).nanoOfDay / nanos + part) * nanos;
      const time = PlainTime.createFromNanos(full > NANOS_PER_DAY ? full - NANOS_PER_DAY : full);
      return entity instanceof PlainTimestamp ? PlainTimestamp.of(entity.calendarDate, time) : time;
    });
    return new ElementOperator(this, type, change);
  }
}
