import { Decimal } from '#core/Decimal.ts';
import { ChronoException, IllegalArgumentException, UnsupportedOperationException } from '#core/errors.ts';
import { dayOf } from '#core/gregorian.ts';
import { longHash } from '#core/hash.ts';
import { add, compare, floorDiv, floorMod, type Int64, multiply, subtract } from '#core/Int64.ts';
import { ToolsManager } from '#task/platform/ToolsManager.ts';
import { GregorianMath } from './base/GregorianMath.ts';
import { advance, type Reading } from './base/readings.ts';
import type { UnixTime } from './base/UnixTime.ts';
import { ClockUnit } from './ClockUnit.ts';
import type { TimeUnit } from './custom/TimeUnit.ts';
import type { ElementOperator } from './ElementOperator.ts';
import { BridgeChronology } from './engine/BridgeChronology.ts';
import type { ChronoElement } from './engine/ChronoElement.ts';
import type { Chronology } from './engine/Chronology.ts';
import type { ChronoOperator } from './engine/ChronoOperator.ts';
import type { ChronoUnit } from './engine/ChronoUnit.ts';
import type { Converter } from './engine/Converter.ts';
import { EpochDays } from './engine/EpochDays.ts';
import type { RealTime } from './engine/RealTime.ts';
import type { StartOfDay } from './engine/StartOfDay.ts';
import type { TimeAxis } from './engine/TimeAxis.ts';
import type { TimeMetric } from './engine/TimeMetric.ts';
import { TimePoint } from './engine/TimePoint.ts';
import type { TimeSpan } from './engine/TimeSpan.ts';
import type { VariantSource } from './engine/VariantSource.ts';
import { FormatSupport } from './FormatSupport.ts';
import type { DisplayMode } from './format/DisplayMode.ts';
import type { ChronoPattern, TemporalFormatter } from './format/TemporalFormatter.ts';
import { type AnyDate, GeneralTimestamp } from './GeneralTimestamp.ts';
import { continuousScale } from './internal/moment/continuousScales.ts';
import { adjustIn } from './internal/moment/localAdjustment.ts';
import { momentChronology } from './internal/moment/momentChronology.ts';
import { PlainDate } from './PlainDate.ts';
import { PlainTime } from './PlainTime.ts';
import { PlainTimestamp } from './PlainTimestamp.ts';
import type { PrecisionElement } from './PrecisionElement.ts';
import { SI } from './SI.ts';
import { SystemClock } from './SystemClock.ts';
import { LeapSeconds } from './scale/LeapSeconds.ts';
import { TimeScale } from './scale/TimeScale.ts';
import type { UniversalTime } from './scale/UniversalTime.ts';
import { Timezone } from './tz/Timezone.ts';
import type { TZID } from './tz/TZID.ts';
import type { ZonalOffset } from './tz/ZonalOffset.ts';

/** The supported range, in days since 1970-01-01. It is the range of `PlainDate`, taken in UTC. */
const FIRST_DAY = dayOf(GregorianMath.MIN_YEAR, 1, 1);
const LAST_DAY = dayOf(GregorianMath.MAX_YEAR, 12, 31);

/**
 * An instant on the global time line, including leap seconds: `Moment.of(1420156826, TimeScale.UTC)` is
 * 2016-12-31T23:59:60Z. Arithmetic with `TimeUnit` ignores leap seconds, as POSIX does; arithmetic with `SI` counts
 * them.
 */
export class Moment extends TimePoint<Moment> implements UniversalTime {
  static readonly typeName = 'net.ridi4z.Moment';
  static readonly MIN = new Moment(FIRST_DAY, 0, 0, false);
  static readonly MAX = new Moment(LAST_DAY, 86_399, 999_999_999, false);
  static readonly UNIX_EPOCH = new Moment(0, 0, 0, false);

  private constructor(
    /** Days since 1970-01-01 in UTC. */
    readonly epochDay: number,
    /** 0 to 86,399. A leap second has the same value as the second before it. */
    readonly secondOfDay: number,
    readonly nanosecond: number,
    /** Whether the instant is within an inserted leap second. */
    readonly isPositiveLS: boolean,
  ) {
    super();
  }

  static of(elapsedTime: Int64, scale: TimeScale): Moment;
  static of(elapsedTime: Int64, nanosecond: number, scale: TimeScale): Moment;
  static of(seconds: Int64, ...rest: [TimeScale] | [number, TimeScale]): Moment {
    const [nanosecond, scale] = rest.length === 2 ? rest : [0, ...rest];
    if (typeof seconds === 'number' && !Number.isInteger(seconds)) {
      throw new IllegalArgumentException(`Not a whole number: ${seconds}`);
    }
    if (!(Number.isInteger(nanosecond) && nanosecond >= 0 && nanosecond < 1e9)) {
      throw new IllegalArgumentException(`Nanosecond out of range: ${nanosecond}`);
    }
    if (scale === TimeScale.POSIX) {
      return seconds === 0 && nanosecond === 0 ? Moment.UNIX_EPOCH : Moment.at(seconds, nanosecond);
    }
    const reading = { seconds, nanosecond };
    const utc = scale === TimeScale.UTC ? reading : continuousScale(scale).toUTC(reading);
    const leapSeconds = LeapSeconds.getInstance();
    return Moment.at(leapSeconds.strip(utc.seconds), utc.nanosecond, leapSeconds.isPositiveLS(utc.seconds));
  }

  static from(ut: UnixTime): Moment {
    if (ut instanceof Moment) return ut;
    if (!isUniversalTime(ut)) return Moment.of(ut.posixTime, ut.nanosecond, TimeScale.POSIX);
    return Moment.of(ut.getElapsedTime(TimeScale.UTC), ut.getNanosecond(TimeScale.UTC), TimeScale.UTC);
  }

  static get POSIX_TIME(): ChronoElement<Int64> {
    return momentChronology().POSIX_TIME;
  }
  static get FRACTION(): ChronoElement<number> {
    return momentChronology().FRACTION;
  }
  static get PRECISION(): PrecisionElement<TimeUnit> {
    return momentChronology().PRECISION;
  }

  static nowInSystemTime(): Moment {
    return SystemClock.currentMoment();
  }

  static axis(): TimeAxis<Moment>;
  /** Returns the axis adapted to an external type of instants. */
  static axis<S>(converter: Converter<S, Moment>): BridgeChronology<S, Moment>;
  static axis<S>(converter?: Converter<S, Moment>): TimeAxis<Moment> | BridgeChronology<S, Moment> {
    const { axis } = momentChronology();
    return converter ? new BridgeChronology(converter, axis) : axis;
  }

  /** Creates a formatter with the host's locale and zone. */
  static localFormatter(pattern: string, patternType: ChronoPattern): TemporalFormatter;
  static localFormatter(mode: DisplayMode): TemporalFormatter;
  static localFormatter(...by: [string, ChronoPattern] | [DisplayMode]): TemporalFormatter {
    const locale = ToolsManager.getInstance().getDefaultLocale() as string;
    return Moment.formatter(...(by as [string, ChronoPattern]), locale, Timezone.ofSystem().iD);
  }

  static formatter(pattern: string, patternType: ChronoPattern, locale: string, tzid: TZID | string): TemporalFormatter;
  /** This overload always throws, because the library has no patterns for display modes. */
  static formatter(mode: DisplayMode, locale: string, tzid: TZID | string): TemporalFormatter;
  static formatter(
    ...by: [string, ChronoPattern, string, TZID | string] | [DisplayMode, string, TZID | string]
  ): TemporalFormatter {
    if (by.length === 4) return FormatSupport.createFormatter(Moment, ...by);
    const [, locale, tzid] = by;
    return FormatSupport.createFormatter(Moment, '', locale, tzid);
  }

  /** Returns an operator that moves an instant to the next leap second, and throws if none is known. */
  static nextLeapSecond(): ChronoOperator<Moment> {
    return momentChronology().NEXT_LS;
  }

  /** Throws if the local time falls in a second that a negative leap second removed. */
  static checkNegativeLS(posixTime: Int64, timestamp: PlainTimestamp): void {
    const leapSeconds = LeapSeconds.getInstance();
    if (leapSeconds.strip(leapSeconds.enhance(posixTime)) === posixTime) return;
    throw new ChronoException(`Illegal local timestamp due to negative leap second: ${timestamp}`);
  }

  static check1972(moment: Moment): void {
    if (moment.posixTime >= LeapSeconds.UNIX_OFFSET) return;
    throw new UnsupportedOperationException('Cannot calculate SI-duration before 1972-01-01.');
  }

  private static at(posixTime: Int64, nanosecond: number, isPositiveLS = false): Moment {
    const day = Number(floorDiv(posixTime, 86_400));
    const second = Number(floorMod(posixTime, 86_400));
    if (day < FIRST_DAY || day > LAST_DAY) {
      throw new IllegalArgumentException(`UNIX time (UT) out of supported range: ${posixTime}`);
    }
    return new Moment(day, second, nanosecond, isPositiveLS);
  }

  /** Loses precision beyond 285 million years (2^53 seconds). `exactPosixTime` doesn't. */
  get posixTime(): number {
    return this.epochDay * 86_400 + this.secondOfDay;
  }

  get exactPosixTime(): Int64 {
    return add(multiply(this.epochDay, 86_400), this.secondOfDay);
  }

  /** Seconds since 1972-01-01, with leap seconds. */
  get elapsedTimeUTC(): Int64 {
    return add(LeapSeconds.getInstance().enhance(this.exactPosixTime), this.isPositiveLS ? 1 : 0);
  }

  /** The date in UTC. */
  get dateUTC(): PlainDate {
    return PlainDate.of(this.epochDay, EpochDays.UNIX);
  }

  /** The time of day in UTC. A leap second is returned as 23:59:59. */
  get timeUTC(): PlainTime {
    return PlainTime.createFromNanos(this.secondOfDay * 1e9 + this.nanosecond);
  }

  isLeapSecond(): boolean {
    return this.isPositiveLS;
  }

  getElapsedTime(scale: TimeScale): number {
    return Number(this.read(scale).seconds);
  }

  getNanosecond(scale: TimeScale): number {
    return this.read(scale).nanosecond;
  }

  read(scale: TimeScale): Reading {
    const { nanosecond } = this;
    if (scale === TimeScale.POSIX) return { seconds: this.exactPosixTime, nanosecond };
    if (scale === TimeScale.UTC) return { seconds: this.elapsedTimeUTC, nanosecond };
    return continuousScale(scale).read(this);
  }

  /** Returns the seconds since the epoch of a time scale, with nine decimal places. */
  transform(scale: TimeScale): Decimal {
    const { seconds, nanosecond } = this.read(scale);
    return Decimal.of(BigInt(seconds) * 1_000_000_000n + BigInt(nanosecond), 9);
  }

  toLocalTimestamp(): PlainTimestamp {
    return this.in(Timezone.ofSystem());
  }

  toZonalTimestamp(tzid: TZID | string): PlainTimestamp {
    return this.in(Timezone.of(tzid));
  }

  /** Returns the local time in a zone or at an offset (null means UTC). A leap second maps to the second before it. */
  in(zoneOrOffset: Timezone | ZonalOffset | null): PlainTimestamp {
    return PlainTimestamp.from(
      this,
      zoneOrOffset && 'getOffset' in zoneOrOffset ? zoneOrOffset.getOffset(this) : zoneOrOffset,
    );
  }

  /** Applies an operator to the local time in a zone. It implements `PlainDate.DAY_OF_MONTH.maximized().in(tz)`. */
  adjust(operator: ElementOperator, tz: Timezone): Moment {
    return adjustIn(tz, this, operator);
  }

  /** Converts to a date in another calendar plus the time of day. `startOfDay` says when that calendar's day starts. */
  toGeneralTimestamp<D extends AnyDate<D>>(
    chronology: Chronology<D>,
    tzid: TZID,
    startOfDay: StartOfDay,
  ): GeneralTimestamp<D>;
  toGeneralTimestamp<D extends AnyDate<D>>(
    family: Chronology<D>,
    variant: string | VariantSource,
    tzid: TZID,
    startOfDay: StartOfDay,
  ): GeneralTimestamp<D>;
  toGeneralTimestamp<D extends AnyDate<D>>(
    calendar: Chronology<D>,
    ...rest: [TZID, StartOfDay] | [string | VariantSource, TZID, StartOfDay]
  ): GeneralTimestamp<D> {
    const [variant, tzid, startOfDay] = rest.length === 3 ? rest : [undefined, ...rest];
    const local = this.toZonalTimestamp(tzid);
    const deviation = startOfDay.getDeviation(local.calendarDate, tzid);
    const { calendarDate } = local.minus(deviation, ClockUnit.SECONDS);
    return GeneralTimestamp.of(calendarDate.transform(calendar, variant), local.wallTime);
  }

  override getChronology(): TimeAxis<Moment> {
    return Moment.axis();
  }

  override plus(span: TimeSpan | RealTime): Moment;
  override plus(amount: Int64, unit: ChronoUnit): Moment;
  override plus(by: TimeSpan | RealTime | Int64, unit?: ChronoUnit): Moment {
    if (isRealTime(by)) return this.plus(by.getSeconds(), SI.SECONDS).plus(by.getFraction(), SI.NANOSECONDS);
    if (unit instanceof SI) Moment.check1972(this);
    return super.plus(by as Int64, unit as ChronoUnit);
  }

  override minus(span: TimeSpan | RealTime): Moment;
  override minus(amount: Int64, unit: ChronoUnit): Moment;
  override minus(by: TimeSpan | RealTime | Int64, unit?: ChronoUnit): Moment {
    if (isRealTime(by)) return this.minus(by.getSeconds(), SI.SECONDS).minus(by.getFraction(), SI.NANOSECONDS);
    return super.minus(by as Int64, unit as ChronoUnit);
  }

  override until(end: Moment, unit: ChronoUnit): Int64;
  override until<S extends TimeSpan>(end: Moment, metric: TimeMetric<S>): S;
  override until(end: Moment, by: ChronoUnit | TimeMetric<TimeSpan>): Int64 | TimeSpan {
    return by instanceof SI ? by.between(this, end) : super.until(end, by as ChronoUnit);
  }

  compareTo(other: Moment): number {
    return compare(this.elapsedTimeUTC, other.elapsedTimeUTC) || Math.sign(this.nanosecond - other.nanosecond);
  }

  override isAfter(other: UniversalTime): boolean {
    return this.compareTo(Moment.from(other)) > 0;
  }

  override isBefore(other: UniversalTime): boolean {
    return this.compareTo(Moment.from(other)) < 0;
  }

  override isSimultaneous(other: UniversalTime): boolean {
    return this.compareTo(Moment.from(other)) === 0;
  }

  equals(other: unknown): boolean {
    return (
      other instanceof Moment &&
      other.epochDay === this.epochDay &&
      other.secondOfDay === this.secondOfDay &&
      other.nanosecond === this.nanosecond &&
      other.isPositiveLS === this.isPositiveLS
    );
  }

  hashCode(): number {
    return (19 * longHash(this.exactPosixTime) + 37 * this.nanosecond) | 0;
  }

  /** Returns a string such as "2012-01-01T00:00:00Z", or the time on the given scale: "TAI-2012-01-01T00:00:34Z". */
  override toString(scale?: TimeScale): string {
    if (!scale) return this.formatUTC(true);
    if (scale === TimeScale.UTC) return `${scale}-${this.formatUTC(false)}`;
    return `${scale}-${PlainTimestamp.from(this.transformForPrint(scale))}Z`;
  }

  /** Returns the instant whose UTC date and time equal this instant's date and time on the given scale. */
  transformForPrint(scale: TimeScale): Moment {
    if (scale === TimeScale.UTC) return this;
    const { seconds, nanosecond } = this.read(scale);
    return Moment.at(add(seconds, epochOf(scale)), nanosecond);
  }

  /** The inverse of `transformForPrint`: interprets this instant's UTC date and time as being on the given scale. */
  transformForParse(scale: TimeScale): Moment {
    if (scale === TimeScale.UTC) return this;
    if (this.isPositiveLS) {
      throw new IllegalArgumentException(`Leap seconds do not exist on continuous time scale: ${scale}`);
    }
    return Moment.of(subtract(this.exactPosixTime, epochOf(scale)), this.nanosecond, scale);
  }

  protected override move(amount: Int64, unit: ChronoUnit): Moment {
    if (!(unit instanceof SI)) return super.move(amount, unit);
    const { seconds, nanosecond } = advance(this.read(TimeScale.UTC), amount, unit.nanos);
    const moved = Moment.of(seconds, nanosecond, TimeScale.UTC);
    Moment.check1972(moved);
    return moved;
  }

  /** Unless `extended` is set, trailing zero minutes and seconds are omitted. */
  private formatUTC(extended: boolean): string {
    const { dateUTC, timeUTC, nanosecond } = this;
    const second = timeUTC.getSecond() + (this.isPositiveLS ? 1 : 0);
    const parts = [timeUTC.getHour(), timeUTC.getMinute(), second];
    while (!extended && nanosecond === 0 && parts.length > 1 && parts.at(-1) === 0) parts.pop();
    const time = parts.map((part) => String(part).padStart(2, '0')).join(':');
    return `${dateUTC}T${time}${nanosecond > 0 ? `,${String(nanosecond).padStart(9, '0')}` : ''}Z`;
  }
}

function isUniversalTime(ut: UnixTime): ut is UniversalTime {
  return 'getElapsedTime' in ut;
}

function isRealTime(span: TimeSpan | RealTime | Int64): span is RealTime {
  return typeof span === 'object' && 'getSeconds' in span;
}

/** Returns the epoch of a scale, in seconds since 1970-01-01T00:00 on that scale. */
function epochOf(scale: TimeScale): number {
  return scale === TimeScale.POSIX ? 0 : continuousScale(scale).epoch;
}
