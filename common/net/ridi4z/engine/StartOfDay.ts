import { ChronoException, IllegalArgumentException } from '#core/errors.ts';
import { required } from '#core/required.ts';
import { MathUtils } from '../base/MathUtils.ts';
import type { UnixTime } from '../base/UnixTime.ts';
import { UTC_DAY_OF_1970 } from '../base/utcDays.ts';
import type { Function } from '../custom/Function.ts';
import { Timezone } from '../tz/Timezone.ts';
import type { TZID } from '../tz/TZID.ts';
import type { CalendarDate } from './CalendarDate.ts';

/** When a calendar's day starts, in seconds from midnight. A negative value means on the previous civil day. */
export abstract class StartOfDay {
  static readonly typeName = 'net.ridi4z.engine.StartOfDay';

  static get MIDNIGHT(): StartOfDay {
    return MIDNIGHT;
  }

  /** 18:00 on the previous civil day. */
  static get EVENING(): StartOfDay {
    return EVENING;
  }

  /** 06:00. */
  static get MORNING(): StartOfDay {
    return MORNING;
  }

  static ofFixedDeviation(deviation: number): StartOfDay {
    if (deviation === 0) return StartOfDay.MIDNIGHT;
    if (deviation === EVENING.getDeviation()) return StartOfDay.EVENING;
    if (!Number.isInteger(deviation) || deviation <= -43_200 || deviation > 43_200) {
      throw new IllegalArgumentException(`Start of day out of range: ${deviation}`);
    }
    return new FixedStartOfDay(deviation);
  }

  /** Creates a start of day that is defined by an event, such as sunset. */
  static definedBy(event: Function<CalendarDate, UnixTime | null>): StartOfDay {
    return new FunctionalStartOfDay(required(event, 'Missing event function.'));
  }

  abstract getDeviation(calendarDay: CalendarDate, tzid: TZID): number;
}

class FixedStartOfDay extends StartOfDay {
  constructor(private readonly deviation: number) {
    super();
  }

  override getDeviation(): number {
    return this.deviation;
  }

  equals(other: unknown): boolean {
    return other instanceof FixedStartOfDay && other.deviation === this.deviation;
  }

  hashCode(): number {
    return this.deviation;
  }

  override toString(): string {
    return `FixedStartOfDay[${this.deviation}]`;
  }
}

class FunctionalStartOfDay extends StartOfDay {
  constructor(private readonly event: Function<CalendarDate, UnixTime | null>) {
    super();
  }

  getDeviation(calendarDay: CalendarDate, tzid: TZID): number {
    const start = this.event.apply(calendarDay);
    if (!start) throw new ChronoException('Cannot determine start of day: No event.');
    const { integralAmount } = Timezone.of(tzid).getOffset(start);
    const midnight = (calendarDay.getDaysSinceEpochUTC() - UTC_DAY_OF_1970) * 86_400;
    const deviation = MathUtils.safeCast(start.posixTime + integralAmount - midnight);
    // An event at or after noon stands for the start of the next day, so it counts back from midnight.
    return deviation >= 43_200 ? deviation - 86_400 : deviation;
  }
}

const MIDNIGHT = new FixedStartOfDay(0);
const EVENING = new FixedStartOfDay(-21_600);
const MORNING = new FixedStartOfDay(21_600);
