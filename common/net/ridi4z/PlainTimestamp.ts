/*
 * Combines a `PlainDate` and a `PlainTime` into one immutable value and converts between it and
 * instants. Times passed to `of` go through `join`, which moves 24:00 to the start of the next
 * day, so that a point in local time has one representation. Field getters delegate to the two
 * parts, and comparison looks at the date before the time. `at` subtracts a fixed offset to get a
 * `Moment`, while `in` lets the strategy of the zone choose unless the zone is fixed. Arithmetic
 * goes through `move`, on which the outcome of `normalize` also depends.
 */
import { type Int64, subtract } from '#core/Int64.ts';
import { once } from '#core/once.ts';
import { required } from '#core/required.ts';
import { ToolsManager } from '#task/platform/ToolsManager.ts';
import type { GregorianDate } from './base/GregorianDate.ts';
import { localTime, type Shift } from './base/localTime.ts';
import type { UnixTime } from './base/UnixTime.ts';
import type { WallTime } from './base/WallTime.ts';
import { CalendarUnit } from './CalendarUnit.ts';
import { ClockUnit } from './ClockUnit.ts';
import type { Function } from './custom/Function.ts';
import { BridgeChronology } from './engine/BridgeChronology.ts';
import type { ChronoElement } from './engine/ChronoElement.ts';
import type { ChronoUnit } from './engine/ChronoUnit.ts';
import type { Converter } from './engine/Converter.ts';
import { EpochDays } from './engine/EpochDays.ts';
import type { Normalizer } from './engine/Normalizer.ts';
import type { TimeAxis } from './engine/TimeAxis.ts';
import { TimePoint } from './engine/TimePoint.ts';
import type { TimeSpan } from './engine/TimeSpan.ts';
import { FormatSupport } from './FormatSupport.ts';
import type { ChronoPattern, TemporalFormatter } from './format/TemporalFormatter.ts';
import { IsoDuration } from './IsoDuration.ts';
import { moveClock } from './internal/time/clockArithmetic.ts';
import { plainTimestampAxis } from './internal/timestamp/plainTimestampChronology.ts';
import { Moment } from './Moment.ts';
import { PlainDate } from './PlainDate.ts';
import { PlainTime } from './PlainTime.ts';
import { TimeScale } from './scale/TimeScale.ts';
import { localSeconds } from './tz/localSeconds.ts';
import { Timezone } from './tz/Timezone.ts';
import type { TZID } from './tz/TZID.ts';
import { ZonalOffset } from './tz/ZonalOffset.ts';
import { ZonalClock } from './ZonalClock.ts';

/**
 * Wrapped in `once`, so the metric is built when `normalize` first needs it and not while the
 * module loads. It has no weeks or milliseconds, so these show up as days and nanoseconds.
 */
const standardMetric = once(() => {
  const { YEARS, MONTHS, DAYS } = CalendarUnit;
  const { HOURS, MINUTES, SECONDS, NANOS } = ClockUnit;
  return IsoDuration.in(YEARS, MONTHS, DAYS, HOURS, MINUTES, SECONDS, NANOS);
});

/** A local date and time: an ISO date with a time of day, without a zone. */
export class PlainTimestamp extends TimePoint<PlainTimestamp> implements Normalizer, GregorianDate, WallTime {
  static readonly typeName = 'net.ridi4z.PlainTimestamp';

  /**
   * Stores its arguments unchecked. Code in this class must pass a time below 24:00; use `join`
   * where 24:00 is possible.
   */
  private constructor(
    readonly calendarDate: PlainDate,
    /** Never 24:00, which is stored as 00:00 of the next day. */
    readonly wallTime: PlainTime,
  ) {
    super();
  }

  static get MIN(): PlainTimestamp {
    return plainTimestampAxis().getMinimum();
  }

  static get MAX(): PlainTimestamp {
    return plainTimestampAxis().getMaximum();
  }

  static of(date: PlainDate, time: PlainTime): PlainTimestamp;
  static of(
    year: number,
    month: number,
    dayOfMonth: number,
    hour: number,
    minute: number,
    second?: number,
  ): PlainTimestamp;
  static of(...parts: [PlainDate, PlainTime] | [number, number, number, number, number, number?]): PlainTimestamp {
    // Two arguments are a date and a time; five or six are fields.
    if (parts.length === 2) return PlainTimestamp.join(...parts);
    const [year, month, dayOfMonth, hour, minute, second] = parts;
    // A missing second reaches `PlainTime.of` as undefined and defaults to 0. Hour 24 is accepted
    // with minute 0: 2012-02-28 with 24:00 becomes 2012-02-29T00:00.
    return PlainTimestamp.join(PlainDate.of(year, month, dayOfMonth), PlainTime.of(hour, minute, second));
  }

  /** Returns the local date and time of an instant at an offset. A null offset means UTC. */
  static from(ut: UnixTime, offset: Shift | null = null): PlainTimestamp {
    const { day, nanoOfDay } = localTime(ut, offset);
    // `day` counts from 1970-01-01, so day 0 must be read with `EpochDays.UNIX` to give that date.
    return new PlainTimestamp(PlainDate.of(day, EpochDays.UNIX), PlainTime.createFromNanos(nanoOfDay));
  }

  /** Returns the current date and time in the system zone. */
  static nowInSystemTime(): PlainTimestamp {
    return ZonalClock.ofSystem().now();
  }

  static axis(): TimeAxis<PlainTimestamp>;
  /** Returns the axis adapted to an external timestamp type. */
  static axis<S>(converter: Converter<S, PlainTimestamp>): BridgeChronology<S, PlainTimestamp>;
  static axis<S>(
    converter?: Converter<S, PlainTimestamp>,
  ): TimeAxis<PlainTimestamp> | BridgeChronology<S, PlainTimestamp> {
    return converter ? new BridgeChronology(converter, plainTimestampAxis()) : plainTimestampAxis();
  }

  static formatter(pattern: string, patternType: ChronoPattern, locale: string): TemporalFormatter {
    return FormatSupport.createFormatter(PlainTimestamp, pattern, patternType, locale);
  }

  /** Creates a formatter with the host's locale. */
  static localFormatter(pattern: string, patternType: ChronoPattern): TemporalFormatter {
    return PlainTimestamp.formatter(pattern, patternType, ToolsManager.getInstance().getDefaultLocale() as string);
  }

  private static join(date: PlainDate, time: PlainTime): PlainTimestamp {
    // Both parts are checked before the comparison with 24:00, so a missing part is reported here
    // and not later by some getter.
    required(date, 'Missing date.');
    required(time, 'Missing time.');
    // Comparing by identity is enough, because `PlainTime` has a single shared instance for 24:00.
    if (time !== PlainTime.MAX) return new PlainTimestamp(date, time);
    return new PlainTimestamp(date.plus(1, CalendarUnit.DAYS), PlainTime.MIN);
  }

  getYear(): number {
    return this.calendarDate.getYear();
  }

  getMonth(): number {
    return this.calendarDate.getMonth();
  }

  getDayOfMonth(): number {
    return this.calendarDate.getDayOfMonth();
  }

  getHour(): number {
    return this.wallTime.getHour();
  }

  getMinute(): number {
    return this.wallTime.getMinute();
  }

  getSecond(): number {
    return this.wallTime.getSecond();
  }

  getNanosecond(): number {
    return this.wallTime.getNanosecond();
  }

  toDate(): PlainDate {
    return this.calendarDate;
  }

  toTime(): PlainTime {
    return this.wallTime;
  }

  /** Converts this local time to an instant at a fixed offset. */
  at(offset: ZonalOffset): Moment {
    // Local time minus offset is the instant. The fraction of the offset is taken off first and
    // may push the nanoseconds out of the range of one second.
    const nanos = this.wallTime.getNanosecond() - offset.fractionalAmount;
    // `Math.floor` makes the carry -1 for a negative value. With a nanosecond of 0 and an offset
    // fraction of 500,000,000, `nanos` is -500,000,000 and the carry is -1.
    const carry = Math.floor(nanos / 1e9);
    // Subtracting the negative carry borrows one second more. In that example the seconds drop by
    // the whole offset plus 1, and the nanoseconds below become 500,000,000, which together is
    // half a second less.
    const seconds = subtract(localSeconds(this.calendarDate, this.wallTime), offset.integralAmount - carry);
    return Moment.of(seconds, nanos - carry * 1e9, TimeScale.POSIX);
  }

  atUTC(): Moment {
    return this.at(ZonalOffset.UTC);
  }

  /** Converts this local time to an instant in a zone. The zone's strategy resolves gaps and overlaps. */
  in(tz: Timezone): Moment {
    const { calendarDate, wallTime } = this;
    // A fixed zone has one offset, so no strategy is needed. This path also accounts for fractions
    // of a second in the offset.
    if (tz.isFixed) return this.at(tz.getOffset(calendarDate, wallTime));
    const seconds = tz.strategy.resolve(calendarDate, wallTime, tz);
    // The strategy resolves whole seconds only; the nanosecond is taken over from the local time
    // unchanged.
    const moment = Moment.of(seconds, wallTime.getNanosecond(), TimeScale.POSIX);
    // Only strict mode makes this extra check. Fixed zones have already returned above and skip
    // it.
    if (tz.strategy === Timezone.STRICT_MODE) Moment.checkNegativeLS(seconds, this);
    return moment;
  }

  inTimezone(tzid: TZID): Moment {
    return this.in(Timezone.of(tzid));
  }

  /** Like `in`, with the system zone. */
  inStdTimezone(): Moment {
    return this.in(Timezone.ofSystem());
  }

  /** Whether this local time exists in the zone. Times in the gap at the start of daylight saving time don't. */
  override isValid(tzid: TZID | null): boolean;
  override isValid<V>(element: ChronoElement<V>, value: NoInfer<V> | null): boolean;
  override isValid<V>(zoneOrElement: TZID | ChronoElement<V> | null, value: V | null = null): boolean {
    if (zoneOrElement === null) return false;
    // The `canonical` property is what tells a zone id from an element, so an element must not
    // have a property of that name.
    if ('canonical' in zoneOrElement) return !Timezone.of(zoneOrElement).isInvalid(this.calendarDate, this.wallTime);
    return super.isValid(zoneOrElement, value);
  }

  override getChronology(): TimeAxis<PlainTimestamp> {
    return PlainTimestamp.axis();
  }

  override with(date: PlainDate): PlainTimestamp;
  override with(time: PlainTime): PlainTimestamp;
  override with<V>(element: ChronoElement<V>, value: NoInfer<V> | null): PlainTimestamp;
  override with(operator: Function<PlainTimestamp, PlainTimestamp>): PlainTimestamp;
  override with<V>(
    change: PlainDate | PlainTime | ChronoElement<V> | Function<PlainTimestamp, PlainTimestamp>,
    value: V | null = null,
  ): PlainTimestamp {
    // A bare date or time is turned into an element and a value, so that all changes use the same
    // inherited method.
    if (change instanceof PlainDate) return super.with(PlainDate.CALENDAR_DATE, change);
    if (change instanceof PlainTime) return super.with(PlainTime.WALL_TIME, change);
    // Elements and operator functions both end up here; for an operator, `value` stays null.
    return super.with(change as ChronoElement<V>, value);
  }

  /** Converts a span to the units from years to nanoseconds, counted from this timestamp. */
  normalize(timespan: TimeSpan): IsoDuration {
    // The result depends on this timestamp, since months differ in length. 30 days from 2012-02-01
    // end on 2012-03-02 and become 1 month 1 day, but from 2012-03-01 they end on 2012-03-31 and
    // stay 30 days.
    return this.until(this.plus(timespan), standardMetric());
  }

  compareTo(other: PlainTimestamp): number {
    // A date difference of 0 is falsy, so the time decides only between equal dates.
    return Math.sign(this.calendarDate.compareTo(other.calendarDate)) || this.wallTime.compareTo(other.wallTime);
  }

  equals(other: unknown): boolean {
    return other instanceof PlainTimestamp && this.isSimultaneous(other);
  }

  hashCode(): number {
    return (13 * this.calendarDate.hashCode() + 37 * this.wallTime.hashCode()) | 0;
  }

  /** Returns a string such as "2012-02-29T17:45". Trailing zero fields of the time are omitted. */
  override toString(): string {
    // The text of the time starts with "T", which serves as the separator. Midnight is printed as
    // "T00".
    return `${this.calendarDate}${this.wallTime}`;
  }

  /** Calendar units change only the date. Clock units carry over into the date. */
  protected override move(amount: Int64, unit: ChronoUnit): PlainTimestamp {
    // The time is already below 24:00 and is kept, so the constructor can be called directly.
    if (unit instanceof CalendarUnit) return new PlainTimestamp(this.calendarDate.plus(amount, unit), this.wallTime);
    if (!(unit instanceof ClockUnit)) return super.move(amount, unit);
    // For 2012-02-28T22:00 plus three hours, `days` is 1 and `nanoOfDay` is one hour, which gives
    // 2012-02-29T01:00. A negative amount moves the date back in the same way.
    const { days, nanoOfDay } = moveClock(this.wallTime.nanoOfDay, amount, unit);
    return new PlainTimestamp(this.calendarDate.plus(days, CalendarUnit.DAYS), PlainTime.createFromNanos(nanoOfDay));
  }
}
