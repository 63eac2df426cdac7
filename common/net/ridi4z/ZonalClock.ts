import { IllegalArgumentException } from '#core/errors.ts';
import { once } from '#core/once.ts';
import { required } from '#core/required.ts';
import type { TimeSource } from './base/TimeSource.ts';
import { CalendarFamily } from './engine/CalendarFamily.ts';
import type { Chronology } from './engine/Chronology.ts';
import type { StartOfDay } from './engine/StartOfDay.ts';
import type { VariantSource } from './engine/VariantSource.ts';
import { Attributes } from './format/Attributes.ts';
import type { AnyDate, GeneralTimestamp } from './GeneralTimestamp.ts';
import { Moment } from './Moment.ts';
import type { PlainDate } from './PlainDate.ts';
import type { PlainTimestamp } from './PlainTimestamp.ts';
import { SystemClock } from './SystemClock.ts';
import { Timezone } from './tz/Timezone.ts';
import type { TZID } from './tz/TZID.ts';

/** A clock with a time zone: what day it is there, and what time. */
export class ZonalClock {
  private static readonly system = once(() => new ZonalClock(SystemClock.INSTANCE, Timezone.ofSystem()));

  private readonly zone: Timezone;

  constructor(
    private readonly source: TimeSource,
    timezone: Timezone | TZID | string,
  ) {
    required(source, 'Missing time source.');
    required(timezone, 'Missing timezone.');
    this.zone = timezone instanceof Timezone ? timezone : Timezone.of(timezone);
  }

  /** The host's clock in the host's zone. */
  static ofSystem(): ZonalClock {
    return ZonalClock.system();
  }

  today(): PlainDate {
    return this.now().calendarDate;
  }

  now(): PlainTimestamp;
  /** The current value of any type: `clock.now(IndianCalendar.axis())`. */
  now<T>(chronology: Chronology<T>): T;
  /** The current date of a calendar with variants, and the time. */
  now<D extends AnyDate<D>>(
    family: Chronology<D>,
    variant: string | VariantSource,
    startOfDay: StartOfDay,
  ): GeneralTimestamp<D>;
  now<D extends AnyDate<D>>(
    chronology?: Chronology<D>,
    variant?: string | VariantSource,
    startOfDay?: StartOfDay,
  ): PlainTimestamp | GeneralTimestamp<D> | D {
    if (!chronology) return this.currentMoment().in(this.zone);
    if (!variant) return this.currentValue(chronology);
    const start = required(startOfDay, 'Missing start of day.');
    return this.currentMoment().toGeneralTimestamp(chronology, variant, this.getTimezone(), start);
  }

  currentMoment(): Moment {
    return Moment.from(this.source.currentTime());
  }

  getTimezone(): TZID {
    return this.zone.iD;
  }

  private currentValue<T>(chronology: Chronology<T>): T {
    const attributes = new Attributes.Builder().setTimezone(this.getTimezone()).build();
    const value = chronology.createFrom(this.source, attributes);
    if (value !== null) return value;
    const reason = chronology instanceof CalendarFamily ? 'Calendar variant required' : 'Insufficient data';
    throw new IllegalArgumentException(`${reason}: ZonalClock`);
  }
}
