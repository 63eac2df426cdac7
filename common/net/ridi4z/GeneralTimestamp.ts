import { ChronoException } from '#core/errors.ts';
import { required } from '#core/required.ts';
import { CalendarUnit } from './CalendarUnit.ts';
import type { CalendarDate } from './engine/CalendarDate.ts';
import { CalendarDays } from './engine/CalendarDays.ts';
import type { ChronoDisplay } from './engine/ChronoDisplay.ts';
import type { ChronoElement } from './engine/ChronoElement.ts';
import type { ChronoEntity } from './engine/ChronoEntity.ts';
import type { StartOfDay } from './engine/StartOfDay.ts';
import { NANOS_PER_DAY } from './internal/time/clockArithmetic.ts';
import type { Moment } from './Moment.ts';
import { PlainDate } from './PlainDate.ts';
import { PlainTime } from './PlainTime.ts';
import type { PlainTimestamp } from './PlainTimestamp.ts';
import type { Timezone } from './tz/Timezone.ts';
import type { TZID } from './tz/TZID.ts';
import type { ZonalOffset } from './tz/ZonalOffset.ts';

/** A date in any calendar, with or without variants. */
export interface AnyDate<D> extends ChronoEntity<D>, CalendarDate {
  plus(days: CalendarDays): D;
  equals(other: unknown): boolean;
  hashCode(): number;
}

/** A date in any calendar with a time of day. The calendar's day need not start at midnight. */
export class GeneralTimestamp<D extends AnyDate<D>> implements ChronoDisplay {
  static readonly typeName = 'net.ridi4z.GeneralTimestamp';

  private constructor(
    private readonly date: D,
    /** Never 24:00, which is stored as 00:00 of the next day. */
    private readonly time: PlainTime,
  ) {}

  static of<D extends AnyDate<D>>(date: D, time: PlainTime): GeneralTimestamp<D> {
    if (required(time, 'Missing time.') !== PlainTime.MAX) return new GeneralTimestamp(date, time);
    return new GeneralTimestamp(date.plus(CalendarDays.ONE), PlainTime.MIN);
  }

  /** An alias of `of` for dates of a calendar with variants. */
  static ofCV<D extends AnyDate<D>>(date: D, time: PlainTime): GeneralTimestamp<D> {
    return GeneralTimestamp.of(date, time);
  }

  toDate(): D {
    return this.date;
  }

  toTime(): PlainTime {
    return this.time;
  }

  /** Converts to an instant at an offset, given when the calendar's day starts. */
  at(offset: ZonalOffset, startOfDay: StartOfDay): Moment {
    return this.toIso(offset, startOfDay).at(offset);
  }

  in(tz: Timezone, startOfDay: StartOfDay): Moment {
    return this.toIso(tz.iD, startOfDay).in(tz);
  }

  contains(element: ChronoElement<unknown>): boolean {
    return this.partFor(element).contains(element);
  }

  get<V>(element: ChronoElement<V>): V {
    return this.partFor(element).get(element);
  }

  getInt(element: ChronoElement<number>): number {
    return this.partFor(element).getInt(element);
  }

  getMinimum<V>(element: ChronoElement<V>): V {
    return this.partFor(element).getMinimum(element);
  }

  getMaximum<V>(element: ChronoElement<V>): V {
    return this.partFor(element).getMaximum(element);
  }

  hasTimezone(): boolean {
    return false;
  }

  getTimezone(): never {
    throw new ChronoException(`Timezone not available: ${this}`);
  }

  equals(other: unknown): boolean {
    return other instanceof GeneralTimestamp && other.time.equals(this.time) && this.date.equals(other.date);
  }

  hashCode(): number {
    return (this.date.hashCode() + this.time.hashCode()) | 0;
  }

  toString(): string {
    return `${this.date}${this.time}`;
  }

  /**
   * If days start in the evening, an evening time is on the previous civil day. If they start in the morning, an
   * earlier time is on the next one.
   */
  private toIso(tzid: TZID, startOfDay: StartOfDay): PlainTimestamp {
    const date = this.date.transform(PlainDate);
    const sinceStart = this.time.nanoOfDay - startOfDay.getDeviation(date, tzid) * 1e9;
    return date.plus(-Math.floor(sinceStart / NANOS_PER_DAY), CalendarUnit.DAYS).at(this.time);
  }

  private partFor(element: ChronoElement<unknown>): ChronoDisplay {
    return element.isDateElement() ? this.date : this.time;
  }
}
