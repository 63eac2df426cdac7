/*
 * Reads a time source and expresses the current instant in one fixed zone. The constructor settles
 * the zone once, and each query then takes a fresh reading from the source. Callers get a local
 * timestamp, a value of another chronology, or a timestamp in a calendar with variants, depending
 * on which arguments they pass to `now`.
 */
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

/** A clock combined with a time zone, which returns the current local date and time. */
export class ZonalClock {
  private static readonly system = once(() => new ZonalClock(SystemClock.INSTANCE, Timezone.ofSystem()));

  private readonly zone: Timezone;

  constructor(
    private readonly source: TimeSource,
    timezone: Timezone | TZID | string,
  ) {
    required(source, 'Missing time source.');
    required(timezone, 'Missing timezone.');
    // Identifiers are resolved to a `Timezone` here, so the other methods never have to handle the
    // different argument forms.
    this.zone = timezone instanceof Timezone ? timezone : Timezone.of(timezone);
  }

  /** Returns the system clock in the system zone. */
  static ofSystem(): ZonalClock {
    return ZonalClock.system();
  }

  today(): PlainDate {
    // The date depends on the zone: at 23:30 UTC, a clock at offset +02:00 already shows 01:30 on
    // the next day.
    return this.now().calendarDate;
  }

  now(): PlainTimestamp;
  /** Returns the current value of any chronology: `clock.now(IndianCalendar.axis())`. */
  now<T>(chronology: Chronology<T>): T;
  /** Returns the current date and time in a calendar with variants. */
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
    // The start of day is required only on this path, since the two returns above do not use it.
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
    // The chronology reads the time source itself, so the zone has to reach it as an attribute.
    const attributes = new Attributes.Builder().setTimezone(this.getTimezone()).build();
    const value = chronology.createFrom(this.source, attributes);
    if (value !== null) return value;
    // Null means that the chronology could not build a value from the clock. For a calendar family
    // the message points to the variant, which the caller can supply through the three-argument
    // form of `now`.
    const reason = chronology instanceof CalendarFamily ? 'Calendar variant required' : 'Insufficient data';
    throw new IllegalArgumentException(`${reason}: ZonalClock`);
  }
}
