/*
 * Holds a date as year, month and day of month, and does its arithmetic on two linear counts: days
 * since 1972-01-01 and months since January 1970. The public factories sort out their arguments
 * and pass them to private helpers, which check the ranges before a date is built. Additions turn
 * the date into one of the counts, add, and turn the sum back into fields, with an overflow policy
 * deciding what happens to a day that the target month lacks. Dates don't change after
 * construction, so instances can be shared. Elements and the time axis come from
 * plainDateChronology().
 */
import { ChronoException, IllegalArgumentException, UnsupportedOperationException } from '#core/errors.ts';
import { dayIn, isLeapYear, lengthOfMonth, monthIn, yearIn } from '#core/gregorian.ts';
import { floorDiv, floorMod, type Int64 } from '#core/Int64.ts';
import type { GregorianDate } from './base/GregorianDate.ts';
import { GregorianMath } from './base/GregorianMath.ts';
import { localTime, type Shift } from './base/localTime.ts';
import { addLong, multiplyLong } from './base/longs.ts';
import { MathUtils } from './base/MathUtils.ts';
import { isUnixTime, type UnixTime } from './base/UnixTime.ts';
import { dateOfUtcDay, utcDayOf } from './base/utcDays.ts';
import { CalendarUnit } from './CalendarUnit.ts';
import type { DateElement } from './DateElement.ts';
import type { EnumElement } from './EnumElement.ts';
import { BridgeChronology } from './engine/BridgeChronology.ts';
import type { CalendarDate } from './engine/CalendarDate.ts';
import { Calendrical } from './engine/Calendrical.ts';
import type { ChronoElement } from './engine/ChronoElement.ts';
import type { ChronoUnit } from './engine/ChronoUnit.ts';
import type { Converter } from './engine/Converter.ts';
import { EpochDays } from './engine/EpochDays.ts';
import type { Normalizer } from './engine/Normalizer.ts';
import type { TimeAxis } from './engine/TimeAxis.ts';
import type { TimeSpan } from './engine/TimeSpan.ts';
import { FormatSupport } from './FormatSupport.ts';
import type { DisplayMode } from './format/DisplayMode.ts';
import type { ChronoPattern, TemporalFormatter } from './format/TemporalFormatter.ts';
import type { IntegerDateElement } from './IntegerDateElement.ts';
import { IsoDuration } from './IsoDuration.ts';
import { startOfWeekYear, weekOfYear, weeksIn } from './internal/date/isoWeeks.ts';
import { plainDateChronology } from './internal/date/plainDateChronology.ts';
import { weekdayOf } from './internal/date/weekRules.ts';
import { Moment } from './Moment.ts';
import type { Month } from './Month.ts';
import { OverflowUnit } from './OverflowUnit.ts';
import { PlainTime } from './PlainTime.ts';
import { PlainTimestamp } from './PlainTimestamp.ts';
import type { Quarter } from './Quarter.ts';
import { TimeScale } from './scale/TimeScale.ts';
import { Timezone } from './tz/Timezone.ts';
import type { TZID } from './tz/TZID.ts';
import type { ZonalTransition } from './tz/ZonalTransition.ts';
import type { Weekday } from './Weekday.ts';
import type { WeekdayInMonthElement } from './WeekdayInMonthElement.ts';
import type { YOWElement } from './YOWElement.ts';
import { ZonalClock } from './ZonalClock.ts';

/**
 * A date in the ISO (proleptic Gregorian) calendar, in which the year before 1 is 0. It converts to the other
 * calendars: `PlainDate.of(2024, 2, 29).transform(IndianCalendar)`.
 */
export class PlainDate extends Calendrical<PlainDate> implements Normalizer, GregorianDate {
  static readonly typeName = 'net.ridi4z.PlainDate';
  static readonly MIN_YEAR = GregorianMath.MIN_YEAR;
  static readonly MAX_YEAR = GregorianMath.MAX_YEAR;
  /**
   * Built with the constructor and not with a factory, because the day limits that ofUtcDay checks
   * are themselves derived from MIN and MAX.
   */
  static readonly MIN = new PlainDate(GregorianMath.MIN_YEAR, 1, 1);
  static readonly MAX = new PlainDate(GregorianMath.MAX_YEAR, 12, 31);

  /** The day of the year on which each month ends. */
  static readonly DAY_OF_YEAR_PER_MONTH = Object.freeze([31, 59, 90, 120, 151, 181, 212, 243, 273, 304, 334, 365]);
  /**
   * From February on, each entry is one higher than in the table for common years. Both tables are
   * frozen because ofYearDay and dayOfYear share them with outside callers.
   */
  static readonly DAY_OF_LEAP_YEAR_PER_MONTH = Object.freeze([31, 60, 91, 121, 152, 182, 213, 244, 274, 305, 335, 366]);

  /**
   * Checks nothing, so each caller must pass fields that form a real date within the year range.
   */
  private constructor(
    private readonly year: number,
    private readonly month: number,
    private readonly dayOfMonth: number,
  ) {
    super();
  }

  /**
   * As a getter, this calls plainDateChronology() on access and not while the class is still being
   * initialised. The other element getters do the same.
   */
  static get CALENDAR_DATE(): DateElement {
    return plainDateChronology().CALENDAR_DATE;
  }
  static get COMPONENT(): DateElement {
    return PlainDate.CALENDAR_DATE;
  }
  static get YEAR(): IntegerDateElement {
    return plainDateChronology().YEAR;
  }
  static get YEAR_OF_WEEKDATE(): YOWElement {
    return plainDateChronology().YEAR_OF_WEEKDATE;
  }
  static get QUARTER_OF_YEAR(): EnumElement<Quarter> {
    return plainDateChronology().QUARTER_OF_YEAR;
  }
  static get MONTH_OF_YEAR(): EnumElement<Month> {
    return plainDateChronology().MONTH_OF_YEAR;
  }
  static get MONTH_AS_NUMBER(): IntegerDateElement {
    return plainDateChronology().MONTH_AS_NUMBER;
  }
  static get DAY_OF_MONTH(): IntegerDateElement {
    return plainDateChronology().DAY_OF_MONTH;
  }
  static get DAY_OF_WEEK(): EnumElement<Weekday> {
    return plainDateChronology().DAY_OF_WEEK;
  }
  static get DAY_OF_YEAR(): IntegerDateElement {
    return plainDateChronology().DAY_OF_YEAR;
  }
  static get DAY_OF_QUARTER(): IntegerDateElement {
    return plainDateChronology().DAY_OF_QUARTER;
  }
  static get WEEKDAY_IN_MONTH(): WeekdayInMonthElement {
    return plainDateChronology().WEEKDAY_IN_MONTH;
  }

  static of(year: number, month: number | Month, dayOfMonth: number): PlainDate;
  static of(year: number, dayOfYear: number): PlainDate;
  /** Creates a date from an ISO week date, such as Thursday of week 53 of 2020. */
  static of(yearOfWeekdate: number, weekOfYear: number, dayOfWeek: Weekday): PlainDate;
  /** Creates a date from a count of days since an epoch. */
  static of(amount: number, epoch: EpochDays): PlainDate;
  static of(first: number, second: number | Month | EpochDays, third?: number | Weekday): PlainDate {
    // This test has to come first: an EpochDays is an object too, and the next line would treat it
    // as a Month and read its value.
    if (second instanceof EpochDays) return PlainDate.ofUtcDay(EpochDays.UTC.transform(first, second));
    const month = typeof second === 'number' ? second : second.value;
    // Two plain arguments mean a year and a day of the year, so of(2024, 60) is 29 February 2024.
    // With a Weekday as the third argument, the second one is a week number and not a month.
    if (third === undefined) return PlainDate.ofYearDay(first, month);
    if (typeof third === 'object') return PlainDate.ofWeekdate(first, month, third);
    GregorianMath.checkDate(first, month, third);
    return new PlainDate(first, month, third);
  }

  static from(date: GregorianDate): PlainDate;
  /** Returns the local date of an instant at an offset. A null offset means UTC. */
  static from(ut: UnixTime, offset: Shift | null): PlainDate;
  static from(source: GregorianDate | UnixTime, offset: Shift | null = null): PlainDate {
    // Dates are immutable, so the same instance can be returned. Other Gregorian dates are copied
    // field by field through of, which checks them again.
    if (source instanceof PlainDate) return source;
    if (!isUnixTime(source)) return PlainDate.of(source.getYear(), source.getMonth(), source.getDayOfMonth());
    return PlainDate.of(localTime(source, offset).day, EpochDays.UNIX);
  }

  /** Returns today's date in the system zone. */
  static nowInSystemTime(): PlainDate {
    return ZonalClock.ofSystem().today();
  }

  static isValid(year: number, month: number, dayOfMonth: number): boolean {
    return GregorianMath.isValid(year, month, dayOfMonth);
  }

  /** Adds an amount of a calendar unit. `policy` is one of the `OverflowUnit.POLICY_` constants. */
  static doAdd(unit: CalendarUnit, date: PlainDate, amount: Int64, policy: number): PlainDate {
    // Units without a month part, such as weeks, are a fixed number of days. They can't produce a
    // missing day, so the policy plays no part here.
    if (unit.months === 0) return date.addDays(multiplyLong(amount, unit.days));
    // For 31 January 2024 plus one month, epochMonths is 54 * 12 = 648 and the target is 649,
    // February 2024.
    const months = addLong(date.epochMonths, multiplyLong(amount, unit.months));
    const isLast = date.dayOfMonth === date.lengthOfMonth();
    // Whether the start is the last day of its month must be settled here, because ofEpochMonth
    // gets just the day number. Under this policy 29 February 2024 plus one month is 31 March, but
    // 28 February 2024 gives 28 March.
    const keepsLast = policy === OverflowUnit.POLICY_KEEPING_LAST_DATE && isLast;
    return PlainDate.ofEpochMonth(months, date.dayOfMonth, keepsLast ? OverflowUnit.POLICY_END_OF_MONTH : policy);
  }

  static axis(): TimeAxis<PlainDate>;
  /** Returns the axis adapted to an external date type. */
  static axis<S>(converter: Converter<S, PlainDate>): BridgeChronology<S, PlainDate>;
  static axis<S>(converter?: Converter<S, PlainDate>): TimeAxis<PlainDate> | BridgeChronology<S, PlainDate> {
    const { axis } = plainDateChronology();
    // Without a converter, callers get the chronology's own axis. With one, each call wraps that
    // axis in a new BridgeChronology.
    return converter ? new BridgeChronology(converter, axis) : axis;
  }

  static formatter(pattern: string, patternType: ChronoPattern, locale: string): TemporalFormatter;
  /** This overload always throws, because the library has no patterns for display modes. */
  static formatter(mode: DisplayMode, locale: string): TemporalFormatter;
  static formatter(...by: [string, ChronoPattern, string] | [DisplayMode, string]): TemporalFormatter {
    // The number of arguments tells the overloads apart: three for a pattern, its type and a
    // locale, two for a display mode and a locale.
    if (by.length === 3) return FormatSupport.createFormatter(PlainDate, ...by);
    return FormatSupport.createFormatter(PlainDate, '', by[1]);
  }

  static lookupElement(name: string): ChronoElement<unknown> | null {
    return plainDateChronology().byName.get(name) ?? null;
  }

  private static ofUtcDay(day: number): PlainDate {
    // The condition is written as a negation so that NaN, which fails every comparison, is
    // rejected along with fractions and days beyond MIN or MAX.
    if (!(day >= FIRST_DAY && day <= LAST_DAY && Number.isInteger(day))) {
      throw new IllegalArgumentException(`Year out of range: ${yearIn(dateOfUtcDay(day))}`);
    }
    const date = dateOfUtcDay(day);
    return new PlainDate(yearIn(date), monthIn(date), dayIn(date));
  }

  private static ofYearDay(year: number, dayOfYear: number): PlainDate {
    const ends = isLeapYear(year) ? PlainDate.DAY_OF_LEAP_YEAR_PER_MONTH : PlainDate.DAY_OF_YEAR_PER_MONTH;
    // Finds the first month that ends on or after the day. Day 60 of 2024 stops at the entry 60,
    // index 1, and becomes day 60 - 31 = 29 of February. A day past the end of the year finds
    // nothing and gives -1.
    const month = ends.findIndex((end) => dayOfYear <= end);
    // Zero and negative days would match January in the search, so they need a test of their own.
    if (!(dayOfYear >= 1) || month < 0) throw new IllegalArgumentException(`Day of year out of range: ${dayOfYear}`);
    // January has no entry before it, hence the fallback to 0. The call to of also checks the
    // year.
    return PlainDate.of(year, month + 1, dayOfYear - (ends[month - 1] ?? 0));
  }

  private static ofWeekdate(year: number, week: number, dayOfWeek: Weekday): PlainDate {
    const yearIsValid = Number.isInteger(year) && Math.abs(year) <= PlainDate.MAX_YEAR;
    if (!(week >= 1 && week <= 53)) throw new IllegalArgumentException(`WEEK_OF_YEAR (ISO) out of range: ${week}`);
    if (!yearIsValid) throw new IllegalArgumentException(`YEAR_OF_WEEKDATE (ISO) out of range: ${year}`);
    // This comes after the year check, so weeksIn is called with a valid year. It rejects week 53
    // in years that have 52 weeks.
    if (week > weeksIn(year)) throw new IllegalArgumentException(`WEEK_OF_YEAR (ISO) out of range: ${week}`);
    // Thursday of week 53 of 2020 is 52 * 7 + 3 = 367 days after Monday 30 December 2019, which is
    // 31 December 2020. As this shows, a week-based year can reach into a neighbouring calendar
    // year, so ofUtcDay has to check the result.
    return PlainDate.ofUtcDay(startOfWeekYear(year) + (week - 1) * 7 + dayOfWeek.ordinal);
  }

  /** `months` is the number of months since January 1970. */
  private static ofEpochMonth(months: Int64, dayOfMonth: number, policy: number): PlainDate {
    // Floor division keeps months before 1970 right: -1 gives year 1969 and remainder 11, which is
    // December. Truncating division would give 1970.
    const year = MathUtils.safeCast(floorDiv(months, 12)) + 1970;
    const month = Number(floorMod(months, 12)) + 1;
    const length = lengthOfMonth(year, month);
    if (dayOfMonth <= length) {
      // When the day exists in the target month, END_OF_MONTH is the one policy that still changes
      // it.
      return PlainDate.of(year, month, policy === OverflowUnit.POLICY_END_OF_MONTH ? length : dayOfMonth);
    }
    switch (policy) {
      case OverflowUnit.POLICY_PREVIOUS_VALID_DATE:
      case OverflowUnit.POLICY_END_OF_MONTH:
      case OverflowUnit.POLICY_KEEPING_LAST_DATE:
      case OverflowUnit.POLICY_JODA_METRIC:
        // 31 January 2024 plus one month becomes 29 February. JODA_METRIC belongs here because it
        // differs from clamping in measuring, not in adding.
        return PlainDate.of(year, month, length);
      case OverflowUnit.POLICY_NEXT_VALID_DATE:
        // Day 1 exists in every month, so the recursion ends after one step. 31 January 2024 plus
        // one month becomes 1 March.
        return PlainDate.ofEpochMonth(addLong(months, 1), 1, policy);
      case OverflowUnit.POLICY_CARRY_OVER:
        // The surplus is at most 31 - 28 = 3 days, so this recursion also ends after one step. 31
        // January 2024 plus one month becomes day 31 - 29 = 2 of March.
        return PlainDate.ofEpochMonth(addLong(months, 1), dayOfMonth - length, policy);
      case OverflowUnit.POLICY_UNLESS_INVALID:
        throw new ChronoException(`Day of month out of range: ${formatDate(year, month, dayOfMonth)}`);
      default:
        throw new UnsupportedOperationException(`Overflow policy not implemented: ${policy}`);
    }
  }

  getYear(): number {
    return this.year;
  }

  /** 1 for January. */
  getMonth(): number {
    return this.month;
  }

  getDayOfMonth(): number {
    return this.dayOfMonth;
  }

  get dayOfWeek(): Weekday {
    return weekdayOf(this.daysSinceUTC);
  }

  get dayOfYear(): number {
    const ends = this.isLeapYear ? PlainDate.DAY_OF_LEAP_YEAR_PER_MONTH : PlainDate.DAY_OF_YEAR_PER_MONTH;
    // The entry at month - 2 is the end of the previous month, and January falls back to 0. For 1
    // March 2024 this gives 1 + 60 = 61.
    return this.dayOfMonth + (ends[this.month - 2] ?? 0);
  }

  /** The ISO week number. The first days of January can be in week 52 or 53. */
  get weekOfYear(): number {
    return weekOfYear(this.daysSinceUTC);
  }

  get isLeapYear(): boolean {
    return isLeapYear(this.year);
  }

  at(time: PlainTime): PlainTimestamp {
    return PlainTimestamp.of(this, time);
  }

  atTime(hour: number, minute: number, second?: number): PlainTimestamp {
    return this.at(PlainTime.of(hour, minute, second));
  }

  /**
   * Returns 00:00 on this date or, if the zone skips midnight, the first valid time. A zone needs a transition history.
   */
  atStartOfDay(tzid?: TZID | string): PlainTimestamp {
    const gap = tzid && this.gapAtMidnight(Timezone.of(tzid));
    if (!gap) return this.at(PlainTime.MIN);
    // The offset that applies after the transition turns its instant into the first local time
    // past the gap. If clocks jump from 00:00 to 01:00, the result is 01:00; the earlier offset
    // would give the skipped 00:00.
    const after = { integralAmount: gap.totalOffset, fractionalAmount: 0 };
    return PlainTimestamp.from({ posixTime: gap.posixTime, nanosecond: 0 }, after);
  }

  /** Returns the instant at which this day starts in a zone. Throws if the zone has no transition history. */
  atFirstMoment(tzid: TZID | string): Moment {
    const tz = Timezone.of(tzid);
    const gap = this.gapAtMidnight(tz);
    // In a gap, the day starts at the transition itself. Otherwise midnight exists in the zone, so
    // atStartOfDay can be called without a zone and its result converted.
    return gap ? Moment.of(gap.posixTime, TimeScale.POSIX) : this.atStartOfDay().in(tz);
  }

  lengthOfMonth(): number {
    return lengthOfMonth(this.year, this.month);
  }

  lengthOfYear(): number {
    return this.isLeapYear ? 366 : 365;
  }

  /** Days since 1972-01-01. */
  get daysSinceUTC(): number {
    return utcDayOf(this.year, this.month, this.dayOfMonth);
  }

  withDaysSinceUTC(days: number): PlainDate {
    // The result depends on the argument alone. A count outside the range from MIN to MAX throws
    // an IllegalArgumentException.
    return PlainDate.ofUtcDay(days);
  }

  /** Months since January 1970. */
  get epochMonths(): number {
    // January 1970 is 0 and December 1969 is -1. ofEpochMonth reverses this, so the two must keep
    // the same origin.
    return (this.year - 1970) * 12 + this.month - 1;
  }

  /** Converts a span to years, months and days, counted from this date: 40 days from 1 June are 1 month and 10 days. */
  normalize(timespan: TimeSpan): IsoDuration {
    // The result depends on the start date because months differ in length: 40 days from 1
    // February 2023 are 1 month and 12 days.
    return this.until(this.plus(timespan), IsoDuration.inYearsMonthsDays());
  }

  override getDaysSinceEpochUTC(): number {
    return this.daysSinceUTC;
  }

  override getChronology(): TimeAxis<PlainDate> {
    return PlainDate.axis();
  }

  /** For two ISO dates, returns the difference of the first field that differs, which can be other than -1 or 1. */
  override compareByTime(other: CalendarDate): number {
    if (!(other instanceof PlainDate)) return super.compareByTime(other);
    // A difference of 0 is falsy, so the next field decides. Comparing 2024-02-29 with 2024-03-01
    // gives 0 for the year and then -1 for the month.
    return this.year - other.year || this.month - other.month || this.dayOfMonth - other.dayOfMonth;
  }

  /** Returns a string such as "2024-02-29". Negative years and years above 9999 have a sign: "+10000-01-01". */
  override toString(): string {
    return formatDate(this.year, this.month, this.dayOfMonth);
  }

  /** A fast path that skips the rule lookup, because calendar grids add days all the time. */
  protected override move(amount: Int64, unit: ChronoUnit): PlainDate {
    // An OverflowUnit isn't a CalendarUnit, so it takes the inherited route and keeps its own
    // policy. The fast path below must go on clamping, as the plain units do.
    if (!(unit instanceof CalendarUnit)) return super.move(amount, unit);
    return PlainDate.doAdd(unit, this, amount, OverflowUnit.POLICY_PREVIOUS_VALID_DATE);
  }

  /** Returns the transition whose gap contains 00:00 of this day, or null. */
  private gapAtMidnight({ history }: Timezone): ZonalTransition | null {
    if (!history) {
      const reason = 'Timezone repository does not expose its transition history';
      throw new UnsupportedOperationException(`${reason}: ${Timezone.providerInfo}`);
    }
    // A conflict can also be an overlap, where midnight occurs twice. It does exist then, so the
    // result is null, as it is without a conflict.
    const conflict = history.getConflictTransition(this, PlainTime.MIN);
    return conflict?.isGap ? conflict : null;
  }

  private addDays(days: Int64): PlainDate {
    const day = this.dayOfMonth + Number(days);
    // Days 1 to 28 exist in every month, so the year and month stay as they are and no check is
    // needed. 10 June plus 5 days ends here, while 25 June plus 5 gives 30 and goes through the
    // day count, which also handles changes of month and year.
    if (day >= 1 && day <= 28) return new PlainDate(this.year, this.month, day);
    return PlainDate.ofUtcDay(Number(addLong(this.daysSinceUTC, days)));
  }
}

/**
 * These limits need the finished class, so they stand below it. Until they are set, ofUtcDay can't
 * run, so no static initialiser above may call it.
 */
const FIRST_DAY = PlainDate.MIN.daysSinceUTC;
const LAST_DAY = PlainDate.MAX.daysSinceUTC;

/**
 * Takes plain numbers and not a PlainDate because ofEpochMonth also uses it to report days that
 * don't exist, such as 31 February.
 */
function formatDate(year: number, month: number, dayOfMonth: number): string {
  const sign = year < 0 ? '-' : year > 9999 ? '+' : '';
  // The sign is added after padding to the ten characters of a four-digit year, so it doesn't use
  // up a digit: year -44 starts with "-0044".
  return sign + GregorianMath.toString(Math.abs(year), month, dayOfMonth).padStart(10, '0');
}
