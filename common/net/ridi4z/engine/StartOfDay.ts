import { IllegalArgumentException } from '#core/errors.ts';
import type { TZID } from '../tz/TZID.ts';
import type { CalendarDate } from './CalendarDate.ts';

/** The time at which a calendar's day begins, as seconds from midnight: below zero on the civil day before. */
export abstract class StartOfDay {
  static readonly typeName = 'net.ridi4z.engine.StartOfDay';

  static get MIDNIGHT(): StartOfDay {
    return MIDNIGHT;
  }

  /** 18:00 of the civil day before. */
  static get EVENING(): StartOfDay {
    return EVENING;
  }

  /** 06:00. */
  static get MORNING(): StartOfDay {
    return MORNING;
  }

  static ofFixedDeviation(deviation: number): StartOfDay {
    if (deviation === 0) return StartOfDay.MIDNIGHT;
    if (deviation === StartOfDay.EVENING.getDeviation()) return StartOfDay.EVENING;
    if (!Number.isInteger(deviation) || deviation <= -43_200 || deviation > 43_200) {
      throw new IllegalArgumentException(`Start of day out of range: ${deviation}`);
    }
    return new FixedStartOfDay(deviation);
  }

  abstract getDeviation(calendarDay?: CalendarDate, tzid?: TZID): number;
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

const MIDNIGHT = new FixedStartOfDay(0);
const EVENING = new FixedStartOfDay(-21_600);
const MORNING = new FixedStartOfDay(21_600);
