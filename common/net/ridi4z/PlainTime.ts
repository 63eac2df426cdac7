/*
 * Represents a time of day as one count of nanoseconds since midnight, from which the hour,
 * minute, second and nanosecond are computed on demand. The public factories check their input and
 * then go through `at`, which hands out one shared instance per full hour. The element getters ask
 * `plainTimeChronology()` on each access, so loading the class doesn't call it. Arithmetic arrives
 * in `move`, which passes clock units to `moveClock` and keeps only the time of its result. 24:00
 * is a value of its own, distinct from 00:00 in comparison, equality and text.
 */
import type { Decimal } from '#core/Decimal.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import type { Int64 } from '#core/Int64.ts';
import { required } from '#core/required.ts';
import { ToolsManager } from '#task/platform/ToolsManager.ts';
import type { AmPmElement } from './AmPmElement.ts';
import { localTime, type Shift } from './base/localTime.ts';
import { isUnixTime, type UnixTime } from './base/UnixTime.ts';
import type { WallTime } from './base/WallTime.ts';
import { ClockUnit } from './ClockUnit.ts';
import { BridgeChronology } from './engine/BridgeChronology.ts';
import type { ChronoElement } from './engine/ChronoElement.ts';
import type { ChronoUnit } from './engine/ChronoUnit.ts';
import type { Converter } from './engine/Converter.ts';
import type { TimeAxis } from './engine/TimeAxis.ts';
import { TimePoint } from './engine/TimePoint.ts';
import { FormatSupport } from './FormatSupport.ts';
import type { DisplayMode } from './format/DisplayMode.ts';
import type { ChronoPattern, TemporalFormatter } from './format/TemporalFormatter.ts';
import { moveClock, NANOS_PER_DAY } from './internal/time/clockArithmetic.ts';
import { plainTimeChronology } from './internal/time/plainTimeChronology.ts';
import type { PrecisionElement } from './PrecisionElement.ts';
import type { TimeElement } from './TimeElement.ts';
import type { DecimalTimeElement, IntegerTimeElement, LongElement } from './timeElements.ts';
import { ZonalClock } from './ZonalClock.ts';

/**
 * A time of day without a date or zone, from 00:00 to 24:00 inclusive. Arithmetic wraps around: 23:00 plus two hours is
 * 01:00.
 */
export class PlainTime extends TimePoint<PlainTime> implements WallTime {
  static readonly typeName = 'net.ridi4z.PlainTime';
  static readonly ISO_DECIMAL_SEPARATOR = ',';
  /**
   * Must stay above `MIN` and `MAX`: their initializers call `of`, which ends in `at` and reads
   * this table. Index 24 holds 24:00.
   */
  private static readonly fullHours = Array.from({ length: 25 }, (_, hour) => new PlainTime(hour * 3600e9));
  static readonly MIN = PlainTime.of(0);
  static readonly MAX = PlainTime.of(24);

  /**
   * Checks nothing and bypasses the shared full hours. Outside the table above, create instances
   * through `at`, because code such as `hasReducedRange` and `PlainTimestamp.of` recognizes 24:00
   * by identity with `MAX`.
   */
  private constructor(readonly nanoOfDay: number) {
    super();
  }

  static get WALL_TIME(): TimeElement {
    return plainTimeChronology().WALL_TIME;
  }
  static get COMPONENT(): TimeElement {
    return PlainTime.WALL_TIME;
  }
  static get AM_PM_OF_DAY(): AmPmElement {
    return plainTimeChronology().AM_PM_OF_DAY;
  }
  static get CLOCK_HOUR_OF_AMPM(): IntegerTimeElement {
    return plainTimeChronology().CLOCK_HOUR_OF_AMPM;
  }
  static get CLOCK_HOUR_OF_DAY(): IntegerTimeElement {
    return plainTimeChronology().CLOCK_HOUR_OF_DAY;
  }
  static get DIGITAL_HOUR_OF_AMPM(): IntegerTimeElement {
    return plainTimeChronology().DIGITAL_HOUR_OF_AMPM;
  }
  static get DIGITAL_HOUR_OF_DAY(): IntegerTimeElement {
    return plainTimeChronology().DIGITAL_HOUR_OF_DAY;
  }
  static get HOUR_FROM_0_TO_24(): IntegerTimeElement {
    return plainTimeChronology().HOUR_FROM_0_TO_24;
  }
  /**
   * Another name for `HOUR_FROM_0_TO_24`; both getters return the same element.
   */
  static get ISO_HOUR(): IntegerTimeElement {
    return PlainTime.HOUR_FROM_0_TO_24;
  }
  static get MINUTE_OF_HOUR(): IntegerTimeElement {
    return plainTimeChronology().MINUTE_OF_HOUR;
  }
  static get MINUTE_OF_DAY(): IntegerTimeElement {
    return plainTimeChronology().MINUTE_OF_DAY;
  }
  static get SECOND_OF_MINUTE(): IntegerTimeElement {
    return plainTimeChronology().SECOND_OF_MINUTE;
  }
  static get SECOND_OF_DAY(): IntegerTimeElement {
    return plainTimeChronology().SECOND_OF_DAY;
  }
  static get MILLI_OF_SECOND(): IntegerTimeElement {
    return plainTimeChronology().MILLI_OF_SECOND;
  }
  static get MICRO_OF_SECOND(): IntegerTimeElement {
    return plainTimeChronology().MICRO_OF_SECOND;
  }
  static get NANO_OF_SECOND(): IntegerTimeElement {
    return plainTimeChronology().NANO_OF_SECOND;
  }
  static get MILLI_OF_DAY(): IntegerTimeElement {
    return plainTimeChronology().MILLI_OF_DAY;
  }
  static get MICRO_OF_DAY(): LongElement {
    return plainTimeChronology().MICRO_OF_DAY;
  }
  static get NANO_OF_DAY(): LongElement {
    return plainTimeChronology().NANO_OF_DAY;
  }
  static get DECIMAL_HOUR(): DecimalTimeElement {
    return plainTimeChronology().DECIMAL_HOUR;
  }
  static get DECIMAL_MINUTE(): DecimalTimeElement {
    return plainTimeChronology().DECIMAL_MINUTE;
  }
  static get DECIMAL_SECOND(): DecimalTimeElement {
    return plainTimeChronology().DECIMAL_SECOND;
  }
  static get PRECISION(): PrecisionElement<ClockUnit> {
    return plainTimeChronology().PRECISION;
  }

  static of(hour: number, minute?: number, second?: number, nanosecond?: number): PlainTime;
  /** Creates a time from decimal hours, such as 12.5 for 12:30. */
  static of(decimal: Decimal): PlainTime;
  static of(hour: number | Decimal, minute = 0, second = 0, nanosecond = 0): PlainTime {
    // A `Decimal` is applied as an element value to 00:00, so the range checks below don't run for
    // it.
    if (typeof hour === 'object') return PlainTime.MIN.with(PlainTime.DECIMAL_HOUR, hour);
    check('HOUR_OF_DAY', hour, 24);
    check('MINUTE_OF_HOUR', minute, 59);
    check('SECOND_OF_MINUTE', second, 59);
    check('NANO_OF_SECOND', nanosecond, 999_999_999);
    // The sum stays far below 2^53, so it is exact as a number. For 09:05:07 it is 32,400e9 +
    // 300e9 + 7e9 = 32,707e9.
    const nanoOfDay = hour * 3600e9 + minute * 60e9 + second * 1e9 + nanosecond;
    // Hour 24 passes its own check, so 24:30 is only caught here: 88,200e9 is more than the
    // 86,400e9 nanoseconds of a day.
    if (nanoOfDay > NANOS_PER_DAY) throw new IllegalArgumentException('T24:00:00 exceeded.');
    return PlainTime.at(nanoOfDay);
  }

  /** Creates a time from the milliseconds since midnight and the nanoseconds within that millisecond. */
  static createFromMillis(milliOfDay: number, nanos: number): PlainTime {
    // Only the sum is range-checked, in `createFromNanos`.
    return PlainTime.createFromNanos(milliOfDay * 1e6 + nanos);
  }

  /** Creates a time from the microseconds since midnight and the nanoseconds within that microsecond. */
  static createFromMicros(microOfDay: number, nanos: number): PlainTime {
    return PlainTime.createFromNanos(microOfDay * 1e3 + nanos);
  }

  /** Creates a time from the nanoseconds since midnight, up to a whole day. */
  static createFromNanos(nanoOfDay: number): PlainTime {
    // Valid input takes this path and skips the split into fields.
    if (Number.isInteger(nanoOfDay) && nanoOfDay >= 0 && nanoOfDay <= NANOS_PER_DAY) return PlainTime.at(nanoOfDay);
    // Reached only by values that are fractional, negative, not finite or longer than a day.
    // Splitting them lets `of` throw with the name of the failing field: -1 is reported as
    // NANO_OF_SECOND -1, and 25 hours as HOUR_OF_DAY 25.
    const [seconds, nano] = [Math.trunc(nanoOfDay / 1e9), nanoOfDay % 1e9];
    return PlainTime.of(Math.trunc(seconds / 3600), Math.trunc(seconds / 60) % 60, seconds % 60, nano);
  }

  static from(time: WallTime): PlainTime;
  /** Returns the local time of an instant at an offset. */
  static from(ut: UnixTime, offset: Shift): PlainTime;
  static from(source: WallTime | UnixTime, offset?: Shift): PlainTime {
    if (source instanceof PlainTime) return source;
    // `at` has no range check, so this relies on `localTime` returning a nanosecond of day within
    // one day.
    if (isUnixTime(source)) return PlainTime.at(localTime(source, required(offset, 'Missing offset.')).nanoOfDay);
    // Other wall times, `PlainTimestamp` among them, are rebuilt from their four fields and pass
    // the checks of `of`.
    return PlainTime.of(source.getHour(), source.getMinute(), source.getSecond(), source.getNanosecond());
  }

  static midnightAtStartOfDay(): PlainTime {
    return PlainTime.MIN;
  }

  static midnightAtEndOfDay(): PlainTime {
    return PlainTime.MAX;
  }

  /** Returns the current time in the system zone. */
  static nowInSystemTime(): PlainTime {
    return ZonalClock.ofSystem().now().wallTime;
  }

  static axis(): TimeAxis<PlainTime>;
  /** Returns the axis adapted to an external time type. */
  static axis<S>(converter: Converter<S, PlainTime>): BridgeChronology<S, PlainTime>;
  static axis<S>(converter?: Converter<S, PlainTime>): TimeAxis<PlainTime> | BridgeChronology<S, PlainTime> {
    const { axis } = plainTimeChronology();
    return converter ? new BridgeChronology(converter, axis) : axis;
  }

  static formatter(pattern: string, patternType: ChronoPattern, locale: string): TemporalFormatter;
  /** This overload always throws, because the library has no patterns for display modes. */
  static formatter(mode: DisplayMode, locale: string): TemporalFormatter;
  static formatter(...by: [string, ChronoPattern, string] | [DisplayMode, string]): TemporalFormatter {
    // The overloads are told apart by the number of arguments alone.
    if (by.length === 3) return FormatSupport.createFormatter(PlainTime, ...by);
    return FormatSupport.createFormatter(PlainTime, '', by[1]);
  }

  /** Creates a formatter with the host's locale. */
  static localFormatter(pattern: string, patternType: ChronoPattern): TemporalFormatter;
  static localFormatter(mode: DisplayMode): TemporalFormatter;
  static localFormatter(...by: [string, ChronoPattern] | [DisplayMode]): TemporalFormatter {
    const locale = ToolsManager.getInstance().getDefaultLocale() as string;
    // The cast only satisfies the type checker. At run time `by` has one or two entries, so
    // `formatter` receives two or three arguments and picks the matching overload itself.
    return PlainTime.formatter(...(by as [string, ChronoPattern]), locale);
  }

  /** Returns the element with this name, or null. `PRECISION` is not included. */
  static lookupElement(name: string): ChronoElement<unknown> | null {
    return plainTimeChronology().byName.get(name) ?? null;
  }

  /** Full hours are shared instances, since most times are full hours. */
  private static at(nanoOfDay: number): PlainTime {
    // Expects 0 to 24 hours. For 09:05 the quotient 9.08 is cut to 9, and 9 * 3600e9 differs from
    // 32,700e9, so a new instance is made. For 09:00 the product matches and the shared instance
    // is returned.
    const hour = (nanoOfDay / 3600e9) | 0;
    const isFull = hour * 3600e9 === nanoOfDay;
    return isFull ? (PlainTime.fullHours[hour] as PlainTime) : new PlainTime(nanoOfDay);
  }

  getHour(): number {
    // Gives 24 for 24:00, while the minute, second and nanosecond are then 0.
    return (this.nanoOfDay / 3600e9) | 0;
  }

  getMinute(): number {
    return ((this.nanoOfDay / 60e9) | 0) % 60;
  }

  getSecond(): number {
    // A day has at most 86,400 seconds, so the quotient fits the 32 bits that `| 0` keeps.
    return ((this.nanoOfDay / 1e9) | 0) % 60;
  }

  getNanosecond(): number {
    return this.nanoOfDay % 1e9;
  }

  /** Whether the time is 00:00 or 24:00. */
  get isMidnight(): boolean {
    return this.nanoOfDay % NANOS_PER_DAY === 0;
  }

  /** Whether non-zero finer fields prevent an element such as `MINUTE_OF_DAY` from being set to its value at 24:00. */
  hasReducedRange(element: ChronoElement<unknown>): boolean {
    // 24:00 is the largest time already, and an element that a time doesn't contain has no range
    // to reduce.
    if (this === PlainTime.MAX || !this.contains(element)) return false;
    // 00:00 has no finer fields set, so its maximum serves as the full range. With 30 seconds set,
    // for example, the minute of day can't reach 24:00, since 24:00:30 lies outside the day.
    return this.getMaximum(element) !== PlainTime.MIN.getMaximum(element);
  }

  override getChronology(): TimeAxis<PlainTime> {
    return PlainTime.axis();
  }

  compareTo(other: PlainTime): number {
    // 00:00 sorts first and 24:00 last; they are not treated as the same time.
    return Math.sign(this.nanoOfDay - other.nanoOfDay);
  }

  equals(other: unknown): boolean {
    return other instanceof PlainTime && other.nanoOfDay === this.nanoOfDay;
  }

  hashCode(): number {
    // Built from the same value that `equals` compares, so equal times have equal hashes. 09:05:07
    // gives 9 + 300 + 25,200 = 25,509. The nanosecond term can exceed 32 bits, and `| 0` wraps it.
    return (this.getHour() + 60 * this.getMinute() + 3600 * this.getSecond() + 37 * this.getNanosecond()) | 0;
  }

  /** Omits trailing zero fields: "T09", "T09:05", "T09:05:07", "T09:05:07,120". */
  override toString(): string {
    const [hour, minute, second] = [this.getHour(), this.getMinute(), this.getSecond()].map(twoDigits);
    const nano = this.getNanosecond();
    // The finest non-zero field is tested first, since it forces all coarser ones to be printed:
    // 09:00:05 becomes "T09:00:05", not "T09:05". 24:00 becomes "T24".
    if (nano > 0) return `T${hour}:${minute}:${second}${formatFraction(nano)}`;
    if (second !== '00') return `T${hour}:${minute}:${second}`;
    return minute === '00' ? `T${hour}` : `T${hour}:${minute}`;
  }

  /** A result of midnight is 24:00 when adding and 00:00 when subtracting. */
  protected override move(amount: Int64, unit: ChronoUnit): PlainTime {
    // Units other than `ClockUnit` are left to the base class.
    if (!(unit instanceof ClockUnit)) return super.move(amount, unit);
    // The days carried over are dropped, which makes the time wrap around. `PlainTimestamp` uses
    // them to move its date.
    const { nanoOfDay } = moveClock(this.nanoOfDay, amount, unit);
    // 22:00 plus two hours is 24:00, and 02:00 minus two hours is 00:00. 23:00 plus two hours
    // isn't midnight and gives 01:00.
    return nanoOfDay === 0 && amount > 0 ? PlainTime.MAX : PlainTime.at(nanoOfDay);
  }
}

function check(field: string, value: number, maximum: number): void {
  // `Number.isInteger` also rejects NaN, infinities and fractions.
  if (Number.isInteger(value) && value >= 0 && value <= maximum) return;
  throw new IllegalArgumentException(`${field} out of range: ${value}`);
}

function twoDigits(value: number): string {
  return String(value).padStart(2, '0');
}

/** Formats the fraction of a second with 3, 6 or 9 digits. */
function formatFraction(nano: number): string {
  // Leading zeros must be restored before cutting: 1,500,000 becomes "001500000".
  const digits = String(nano).padStart(9, '0');
  // Picks the shortest group of three digits that loses nothing: 120,000,000 gives ",120",
  // 1,500,000 gives ",001500", and 1 gives ",000000001".
  return PlainTime.ISO_DECIMAL_SEPARATOR + digits.slice(0, nano % 1e6 === 0 ? 3 : nano % 1e3 === 0 ? 6 : 9);
}
