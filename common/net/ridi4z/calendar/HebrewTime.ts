import { Decimal } from '#core/Decimal.ts';
import { Enumeration } from '#core/Enumeration.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { TimeUnit } from '../custom/TimeUnit.ts';
import type { CalendarDate } from '../engine/CalendarDate.ts';
import { ChronoFunction } from '../engine/ChronoFunction.ts';
import type { ChronoUnit } from '../engine/ChronoUnit.ts';
import { StartOfDay } from '../engine/StartOfDay.ts';
import type { TimeAxis } from '../engine/TimeAxis.ts';
import { TimePoint } from '../engine/TimePoint.ts';
import { GeneralTimestamp } from '../GeneralTimestamp.ts';
import type { Moment } from '../Moment.ts';
import { PlainDate } from '../PlainDate.ts';
import { PlainTime } from '../PlainTime.ts';
import { SystemClock } from '../SystemClock.ts';
import { Timezone } from '../tz/Timezone.ts';
import type { TZID } from '../tz/TZID.ts';
import { SolarTime } from './astro/SolarTime.ts';
import { halfDayAround, halfDayOn } from './internal/hebrew/halfDays.ts';
import { type Field, hebrewTimeChronology, PARTS_IN_HOUR, rangeError } from './internal/hebrew/hebrewTimeChronology.ts';
import type { StdEnumDateElement } from './service/StdEnumDateElement.ts';
import type { StdIntegerDateElement } from './service/StdIntegerDateElement.ts';

const PARTS_IN_HALF_DAY = 12_960;

class ClockCycle extends Enumeration {
  static readonly typeName = 'net.ridi4z.calendar.HebrewTime.ClockCycle';
  static readonly NIGHT = new ClockCycle('NIGHT', 0);
  static readonly DAY = new ClockCycle('DAY', 1);
}

class Unit extends Enumeration implements ChronoUnit {
  static readonly typeName = 'net.ridi4z.calendar.HebrewTime.Unit';
  static readonly HOURS = new Unit('HOURS', 0);
  /** The parts of an hour. */
  static readonly HALAKIM = new Unit('HALAKIM', 1);

  getLength(): number {
    return this === Unit.HOURS ? 3600 : 3600 / PARTS_IN_HOUR;
  }

  isCalendrical(): boolean {
    return false;
  }

  between(start: HebrewTime, end: HebrewTime): number {
    return Number(start.until(end, this));
  }
}

/**
 * A time of the Hebrew day: twelve hours of night, then twelve hours of day, each of 1080 parts (halakim). In clock
 * time the night begins at 18:00 in a zone. In solar time it lasts from sunset to sunrise, so hours vary in length.
 */
export class HebrewTime extends TimePoint<HebrewTime> {
  static readonly typeName = 'net.ridi4z.calendar.HebrewTime';
  static readonly ClockCycle = ClockCycle;
  static readonly Unit = Unit;

  private constructor(
    /** 0 to 11 are the hours of the night, 12 to 23 those of the day. */
    readonly digitalHour: number,
    readonly part: number,
  ) {
    super();
  }

  static get CLOCK_CYCLE(): StdEnumDateElement<ClockCycle> {
    return hebrewTimeChronology().CLOCK_CYCLE;
  }
  static get CLOCK_HOUR(): StdIntegerDateElement {
    return hebrewTimeChronology().CLOCK_HOUR;
  }
  static get DIGITAL_HOUR(): StdIntegerDateElement {
    return hebrewTimeChronology().DIGITAL_HOUR;
  }
  static get PART_OF_HOUR(): StdIntegerDateElement {
    return hebrewTimeChronology().PART_OF_HOUR;
  }

  static ofDigital(hour23: number, part: number): HebrewTime {
    return new HebrewTime(checked('DIGITAL_HOUR', hour23), checked('PART_OF_HOUR', part));
  }

  /** The night begins with hour 12. */
  static ofNight(hour12: number, part: number): HebrewTime {
    return HebrewTime.ofDigital(checked('CLOCK_HOUR', hour12) % 12, part);
  }

  /** The day begins with hour 12. */
  static ofDay(hour12: number, part: number): HebrewTime {
    return HebrewTime.ofDigital((checked('CLOCK_HOUR', hour12) % 12) + 12, part);
  }

  /** Converts an instant using sunrise and sunset at a location. Gives null if the sun does not rise or set. */
  static at(location: SolarTime): ChronoFunction<Moment, HebrewTime | null>;
  /** Converts an instant using the clock time in a zone. */
  static at(zoneId: TZID): ChronoFunction<Moment, HebrewTime>;
  static at(place: SolarTime | TZID): ChronoFunction<Moment, HebrewTime | null> {
    return new ChronoFunction((moment) => (place instanceof SolarTime ? bySun(moment, place) : byClock(moment, place)));
  }

  static now(location: SolarTime): HebrewTime | null {
    return bySun(SystemClock.currentMoment(), location);
  }

  static nowInSystemTime(): HebrewTime {
    return SystemClock.inLocalView().now(HebrewTime.axis());
  }

  static axis(): TimeAxis<HebrewTime> {
    return hebrewTimeChronology().axis;
  }

  get isNight(): boolean {
    return this.digitalHour < 12;
  }

  get isDay(): boolean {
    return !this.isNight;
  }

  /** 1 to 12. Night and day both begin with hour 12. */
  get clockHour(): number {
    return this.digitalHour % 12 || 12;
  }

  /** The parts since the beginning of the night. */
  get partOfDay(): number {
    return this.digitalHour * PARTS_IN_HOUR + this.part;
  }

  /** The instant of this time on a date, using sunrise and sunset. Null if the sun does not rise or set. */
  on(date: CalendarDate, location: SolarTime): Moment | null;
  /** The instant of this time on a date, using clock time. The night begins on the previous civil day. */
  on(date: CalendarDate, zone: Timezone): Moment;
  on(date: CalendarDate, place: SolarTime | Timezone): Moment | null {
    if (place instanceof Timezone) {
      const fraction = Decimal.of(this.part).divide(Decimal.of(PARTS_IN_HOUR), 9, 'FLOOR');
      const wallTime = PlainTime.of(Decimal.of((this.digitalHour + 18) % 24).add(fraction));
      return GeneralTimestamp.of(date.transform(PlainDate), wallTime).in(place, StartOfDay.EVENING);
    }
    const half = halfDayOn(date.getDaysSinceEpochUTC(), this.isNight, place);
    if (!half) return null;
    const seconds = Number(half.start.until(half.end, TimeUnit.SECONDS));
    const elapsed = Math.floor(((this.partOfDay % PARTS_IN_HALF_DAY) * seconds) / PARTS_IN_HALF_DAY);
    return half.start.plus(elapsed, TimeUnit.SECONDS);
  }

  getChronology(): TimeAxis<HebrewTime> {
    return HebrewTime.axis();
  }

  compareTo(other: HebrewTime): number {
    return this.partOfDay - other.partOfDay;
  }

  equals(other: unknown): boolean {
    return other instanceof HebrewTime && other.partOfDay === this.partOfDay;
  }

  hashCode(): number {
    return this.partOfDay;
  }

  /** "23H1079P" */
  override toString(): string {
    return `${this.digitalHour}H${this.part}P`;
  }
}

function checked(field: Field, value: number): number {
  const error = rangeError(field, value);
  if (error) throw new IllegalArgumentException(error);
  return value + 0; // no negative zero
}

/** The decimal hour is rounded down to nine digits, so 18:20 is 0H359P. */
function byClock(moment: Moment, zoneId: TZID): HebrewTime {
  const { wallTime } = moment.toZonalTimestamp(zoneId);
  const fraction = wallTime.get(PlainTime.DECIMAL_HOUR).subtract(Decimal.of(wallTime.getHour()));
  const part = fraction.multiply(Decimal.of(PARTS_IN_HOUR)).setScale(0, 'FLOOR').toNumber();
  return HebrewTime.ofDigital((wallTime.getHour() + 6) % 24, part);
}

function bySun(moment: Moment, location: SolarTime): HebrewTime | null {
  const half = halfDayAround(moment, location);
  if (!half) return null;
  const nanosUntil = (end: Moment) => Number(half.start.until(end, TimeUnit.NANOSECONDS));
  const parts = Math.floor((PARTS_IN_HALF_DAY * nanosUntil(moment)) / nanosUntil(half.end));
  return HebrewTime.ofDigital(Math.floor(parts / PARTS_IN_HOUR) + (half.isNight ? 0 : 12), parts % PARTS_IN_HOUR);
}
