import { UnsupportedOperationException } from '#core/errors.ts';
import { doubleHash, textHash } from '#core/hash.ts';
import { Moment } from '../../Moment.ts';
import type { PlainDate } from '../../PlainDate.ts';
import type { PlainTime } from '../../PlainTime.ts';
import { TimeScale } from '../../scale/TimeScale.ts';
import type { ZonalOffset } from '../../tz/ZonalOffset.ts';
import {
  checkJulianDay,
  JULIAN_DAY_OF_1970,
  JULIAN_DAY_OF_1972,
  julianCenturies,
  MAX_JULIAN_DAY,
  MIN_JULIAN_DAY,
  SECONDS_PER_DAY,
} from './internal/timeScales.ts';

/**
 * The time coordinate of astronomy: days since the start of the Julian period, on one time scale. Days begin at noon,
 * so 2451545.0 is noon of 2000-01-01. Near the present the value resolves about 40 microseconds.
 */
export class JulianDay {
  /** Noon of -2000-01-01. */
  static readonly MIN = MIN_JULIAN_DAY;
  /** Noon of 3000-12-31. */
  static readonly MAX = MAX_JULIAN_DAY;

  private constructor(
    private readonly value: number,
    /** `TT`, `UT` or `POSIX`. */
    readonly scale: TimeScale,
  ) {
    checkJulianDay(value);
  }

  /** A Julian Ephemeris Day, on Terrestrial Time. */
  static ofEphemerisTime(time: number | Moment): JulianDay;
  /** Reads the date and time as Terrestrial Time at the offset, not as civil time. */
  static ofEphemerisTime(date: PlainDate, time: PlainTime, offset: ZonalOffset): JulianDay;
  static ofEphemerisTime(...args: [number | Moment] | [PlainDate, PlainTime, ZonalOffset]): JulianDay {
    if (args.length === 1) return JulianDay.of(args[0], TimeScale.TT);
    const [date, time, offset] = args;
    const midnight = JULIAN_DAY_OF_1972 + date.getDaysSinceEpochUTC();
    const value = midnight + time.nanoOfDay / (SECONDS_PER_DAY * 1e9) - offset.integralAmount / SECONDS_PER_DAY;
    return new JulianDay(value, TimeScale.TT);
  }

  /** On Universal Time, which follows the rotation of the earth. */
  static ofMeanSolarTime(time: number | Moment): JulianDay {
    return JulianDay.of(time, TimeScale.UT);
  }

  /** On UTC with leap seconds ignored. */
  static ofSimplifiedTime(time: number | Moment): JulianDay {
    return JulianDay.of(time, TimeScale.POSIX);
  }

  /** The Julian day of an instant on `TT`, `UT` or `POSIX`, without a range check. */
  static getValue(moment: Moment, scale: TimeScale): number {
    const { seconds, nanosecond } = moment.read(scale);
    return (Number(seconds) + secondsBeforeEpoch(scale) + nanosecond / 1e9) / SECONDS_PER_DAY;
  }

  private static of(time: number | Moment, scale: TimeScale): JulianDay {
    return new JulianDay(typeof time === 'number' ? time : JulianDay.getValue(time, scale), scale);
  }

  getValue(): number {
    return this.value;
  }

  /** The modified Julian date, which counts from midnight of 1858-11-17. */
  getMJD(): number {
    return this.value - 2_400_000.5;
  }

  /** Julian centuries since J2000.0. */
  getCenturyJ2000(): number {
    return julianCenturies(this.value);
  }

  plusDays(amount: number): JulianDay {
    return new JulianDay(this.value + amount, this.scale);
  }

  minusDays(amount: number): JulianDay {
    return this.plusDays(-amount);
  }

  plusSeconds(amount: number): JulianDay {
    return this.plusDays(amount / SECONDS_PER_DAY);
  }

  minusSeconds(amount: number): JulianDay {
    return this.plusSeconds(-amount);
  }

  /** The nanoseconds of the result carry the rounding noise of the floating-point value. */
  toMoment(): Moment {
    const seconds = this.value * SECONDS_PER_DAY;
    const whole = Math.floor(seconds);
    return Moment.of(whole - secondsBeforeEpoch(this.scale), Math.trunc((seconds - whole) * 1e9), this.scale);
  }

  equals(other: unknown): boolean {
    return other instanceof JulianDay && other.value === this.value && other.scale === this.scale;
  }

  hashCode(): number {
    return doubleHash(this.value) ^ textHash(this.scale.name);
  }

  /** "JD(TT)2451545" */
  toString(): string {
    return `JD(${this.scale})${this.value}`;
  }
}

/** The seconds from Julian day 0 to the day from which a scale counts. */
function secondsBeforeEpoch(scale: TimeScale): number {
  if (scale === TimeScale.TT || scale === TimeScale.UT) return JULIAN_DAY_OF_1972 * SECONDS_PER_DAY;
  if (scale === TimeScale.POSIX) return JULIAN_DAY_OF_1970 * SECONDS_PER_DAY;
  throw new UnsupportedOperationException(scale.name);
}
