/*
 * Holds date and time fields as plain mutable numbers and leaves time zone and week calculations
 * to `CalendarWrapperUtils`. Setting a simple field stores it as given, while `add` and the
 * setters for weekday, week and day of year shift the fields and then call `normalise`, which
 * reads them back from a freshly built calendar. `before`, `after` and `compareTo` compare
 * computed instants, but `equals` and `hashCode` use the raw fields, so two calendars can compare
 * as 0 and still be unequal. A calendar used as a hash key must not be changed meanwhile.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import { lengthOfMonth } from '#core/gregorian.ts';
import { hashOf } from '#core/hash.ts';
import type { Serializer } from '#core/Serializer.ts';
import { CalendarWrapperUtils } from './CalendarWrapperUtils.ts';
import { DateAsStringSerializer } from './DateAsStringSerializer.ts';

/**
 * A mutable local date and time with a time zone ID. Months are 0-based. Fields may be out of range until an operation
 * such as `add` normalizes them. The instant isn't stored: it is computed from the fields on each request.
 */
export class OVCalendar {
  static readonly ERA = 0;
  static readonly YEAR = 1;
  static readonly MONTH = 2;
  static readonly WEEK_OF_YEAR = 3;
  static readonly WEEK_OF_MONTH = 4;
  /**
   * `DATE` and `DAY_OF_MONTH` are the same number, so a case for one also handles the other.
   */
  static readonly DATE = 5;
  static readonly DAY_OF_MONTH = 5;
  static readonly DAY_OF_YEAR = 6;
  static readonly DAY_OF_WEEK = 7;
  static readonly DAY_OF_WEEK_IN_MONTH = 8;
  static readonly AM_PM = 9;
  static readonly HOUR = 10;
  static readonly HOUR_OF_DAY = 11;
  static readonly MINUTE = 12;
  static readonly SECOND = 13;
  static readonly MILLISECOND = 14;
  static readonly ZONE_OFFSET = 15;
  static readonly DST_OFFSET = 16;
  static readonly FIELD_COUNT = 17;

  static readonly SUNDAY = 1;
  static readonly MONDAY = 2;
  static readonly TUESDAY = 3;
  static readonly WEDNESDAY = 4;
  static readonly THURSDAY = 5;
  static readonly FRIDAY = 6;
  static readonly SATURDAY = 7;

  static readonly JANUARY = 0;
  static readonly FEBRUARY = 1;
  static readonly MARCH = 2;
  static readonly APRIL = 3;
  static readonly MAY = 4;
  static readonly JUNE = 5;
  static readonly JULY = 6;
  static readonly AUGUST = 7;
  static readonly SEPTEMBER = 8;
  static readonly OCTOBER = 9;
  static readonly NOVEMBER = 10;
  static readonly DECEMBER = 11;
  static readonly UNDECIMBER = 12;

  static readonly AM = 0;
  static readonly PM = 1;

  static readonly ALL_STYLES = 0;
  static readonly SHORT = 1;
  static readonly LONG = 2;
  static readonly NARROW_FORMAT = 4;
  static readonly SHORT_FORMAT = 1;
  static readonly LONG_FORMAT = 2;
  /**
   * The standalone styles are the format styles with this bit set: 32768 + 2 gives
   * `LONG_STANDALONE`, 32770.
   */
  static readonly STANDALONE_MASK = 32768;
  static readonly SHORT_STANDALONE = 32769;
  static readonly LONG_STANDALONE = 32770;
  static readonly NARROW_STANDALONE = 32772;

  year = 0;
  month = 0;
  day = 0;
  hour = 0;
  minute = 0;
  second = 0;
  milliSecond = 0;
  timeZoneId = '';
  /** 1 = Sunday to 7 = Saturday. Used when setting DAY_OF_WEEK. `copy` doesn't copy it. */
  firstDayOfWeek = 1;

  static serializer(): Serializer<OVCalendar | null> {
    return DateAsStringSerializer;
  }

  constructor();
  /** Creates a calendar from epoch milliseconds. The zone defaults to the user's. */
  constructor(totalTime: number, zoneId?: string);
  constructor(
    year: number,
    month: number,
    day: number,
    hour: number,
    minute: number,
    second: number,
    milliSecond?: number,
    zoneId?: string,
  );
  constructor(
    first?: number,
    second?: number | string,
    day?: number,
    hour = 0,
    minute = 0,
    seconds = 0,
    milliSecond = 0,
    zoneId = '',
  ) {
    if (first === undefined) return;
    // A missing or string second argument marks the epoch form, where `first` is milliseconds. In
    // the field form below, `first` is a year.
    if (typeof second !== 'number' || day === undefined) {
      this.copyFields(
        typeof second === 'string'
          ? CalendarWrapperUtils.getInstanceByTimeAndZone(first, second)
          : CalendarWrapperUtils.getInstance(first),
      );
      return;
    }
    // Stored as given, so 30 February stays in the fields until something normalizes them.
    this.year = first;
    this.month = second;
    this.day = day;
    this.hour = hour;
    this.minute = minute;
    this.second = seconds;
    this.milliSecond = milliSecond;
    this.timeZoneId = zoneId;
  }

  /** The date as the decimal number yyyymmdd. */
  get dateInt(): number {
    return this.year * 10000 + (this.month + 1) * 100 + this.day;
  }

  /**
   * Splits the number by its digits: 20240305 gives year 2024, month 3 - 1 = 2 and day 5. The time
   * of day and zone stay as they were, and the date isn't checked.
   */
  set dateInt(value: number) {
    this.year = Math.trunc(value / 10000);
    this.month = Math.trunc((value % 10000) / 100) - 1;
    this.day = value % 100;
  }

  /** Adds in local time, so adding a day keeps the time of day across a DST change. */
  add(field: number, amount: number): void {
    switch (field) {
      case OVCalendar.YEAR:
        this.year += amount;
        break;
      case OVCalendar.MONTH:
        // The day isn't clamped to the length of the new month: 31 January 2024 plus one month
        // becomes 31 February, which rolls over to 2 March.
        this.month += amount;
        break;
      case OVCalendar.DAY_OF_MONTH:
      case OVCalendar.DAY_OF_YEAR:
      case OVCalendar.DAY_OF_WEEK:
        this.day += amount;
        break;
      case OVCalendar.WEEK_OF_YEAR:
      case OVCalendar.WEEK_OF_MONTH:
        this.day += 7 * amount;
        break;
      case OVCalendar.HOUR_OF_DAY:
        this.hour += amount;
        break;
      case OVCalendar.MINUTE:
        this.minute += amount;
        break;
      case OVCalendar.SECOND:
        this.second += amount;
        break;
      case OVCalendar.MILLISECOND:
        this.milliSecond += amount;
        break;
      default:
        throw new IllegalArgumentException(`add illegal argument:${field}, amount:${amount}`);
    }
    this.normalise();
  }

  get(field: number): number {
    switch (field) {
      case OVCalendar.YEAR:
        return this.year;
      case OVCalendar.MONTH:
        return this.month;
      case OVCalendar.DAY_OF_MONTH:
        return this.day;
      case OVCalendar.HOUR_OF_DAY:
        return this.hour;
      case OVCalendar.MINUTE:
        return this.minute;
      case OVCalendar.SECOND:
        return this.second;
      case OVCalendar.MILLISECOND:
        return this.milliSecond;
      case OVCalendar.DAY_OF_WEEK:
        return CalendarWrapperUtils.getDayOfWeek(this);
      case OVCalendar.WEEK_OF_YEAR:
        return CalendarWrapperUtils.getWeekOfYear(this);
      case OVCalendar.DAY_OF_WEEK_IN_MONTH:
        // Day 15 gives ceil(15 / 7) = 3, the third such weekday in the month. Days from 29 on, and
        // days below 1, give 5.
        return this.day >= 1 && this.day <= 28 ? Math.ceil(this.day / 7) : 5;
      default:
        throw new IllegalArgumentException(`get illegal argument:${field}`);
    }
  }

  set(field: number, value: number): void;
  set(year: number, month: number, day: number, hour?: number, minute?: number, second?: number): void;
  set(first: number, month: number, day?: number, hour = 0, minute = 0, second = 0): void {
    if (day === undefined) {
      this.setField(first, month);
      return;
    }
    // Omitted time parts become 0 instead of keeping their old values. `milliSecond` isn't
    // touched, so `clear` resets it separately.
    this.year = first;
    this.month = month;
    this.day = day;
    this.hour = hour;
    this.minute = minute;
    this.second = second;
  }

  /**
   * Plain fields are stored without normalizing, so a date can be set in several calls. Going from
   * 31 January to 10 February by month and then day would otherwise pass through 31 February and
   * roll into March.
   */
  private setField(field: number, value: number): void {
    switch (field) {
      case OVCalendar.YEAR:
        this.year = value;
        break;
      case OVCalendar.MONTH:
        this.month = value;
        break;
      case OVCalendar.DAY_OF_MONTH:
        this.day = value;
        break;
      case OVCalendar.HOUR_OF_DAY:
        this.hour = value;
        break;
      case OVCalendar.MINUTE:
        this.minute = value;
        break;
      case OVCalendar.SECOND:
        this.second = value;
        break;
      case OVCalendar.MILLISECOND:
        this.milliSecond = value;
        break;
      case OVCalendar.DAY_OF_WEEK: {
        // Counts days from the first day of the week. With a Monday start (2), Wednesday (4) has
        // index 2 and Sunday (1) has index 6, so setting Sunday on a Wednesday moves 4 days
        // forward. With a Sunday start, it moves 3 days back.
        const indexInWeek = (weekday: number) => (weekday - this.firstDayOfWeek + 7) % 7;
        this.day += indexInWeek(value) - indexInWeek(this.get(OVCalendar.DAY_OF_WEEK));
        this.normalise();
        break;
      }
      case OVCalendar.DAY_OF_YEAR:
        // Treats the value as a day of January and lets it roll over: day 60 of 2024 becomes 29
        // February.
        this.month = 0;
        this.day = value;
        this.normalise();
        break;
      case OVCalendar.WEEK_OF_YEAR:
        // Shifts by whole weeks, which keeps the weekday.
        this.day += 7 * (value - this.get(OVCalendar.WEEK_OF_YEAR));
        this.normalise();
        break;
      default:
        throw new IllegalArgumentException(`set illegal argument:${field}`);
    }
  }

  setTimeInMillis(millis: number): void {
    // The new fields are computed in the current zone, so the zone survives the copy.
    this.copy(CalendarWrapperUtils.getInstanceByTimeAndZone(millis, this.getTimeZone()));
  }

  getTimeInMillis(): number {
    return CalendarWrapperUtils.getTimeInMillisOfFields(this);
  }

  /** Sets every date and time field to 0, and keeps the time zone. */
  clear(): void {
    // Day 0 lies before the first of the month, so `normalise` would move a cleared calendar into
    // the month before unless a real day is set first.
    this.set(0, 0, 0);
    this.milliSecond = 0;
  }

  copy(): OVCalendar;
  copy(from: OVCalendar): void;
  copy(from?: OVCalendar): OVCalendar | undefined {
    if (from) {
      this.copyFields(from);
      return undefined;
    }
    // The result is a plain `OVCalendar` even for a subclass instance, and `equals` compares
    // constructors, so the two then differ.
    const copy = new OVCalendar();
    copy.copyFields(this);
    return copy;
  }

  getMaxDayOfMonth(): number {
    return this.month >= 0 && this.month <= 11 ? lengthOfMonth(this.year, this.month + 1) : lengthOfMonth(this.year, 2);
  }

  /** Changes the zone but not the fields, so the calendar may represent a different instant afterward. */
  setTimeZone(zoneId: string): void {
    this.timeZoneId = zoneId;
  }

  getTimeZone(): string {
    return this.timeZoneId;
  }

  toString(): string {
    const { year, month, day, hour, minute, second, milliSecond, timeZoneId } = this;
    // Prints the stored 0-based month, so March appears as 2.
    return `Calendar(${year}-${month}-${day} ${hour}:${minute}:${second}, ${milliSecond}, ${timeZoneId})`;
  }

  /** Compares the class and the fields, so the same instant in two zones is not equal. */
  equals(other: unknown): boolean {
    return (
      this === other ||
      (other instanceof OVCalendar &&
        other.constructor === this.constructor &&
        this.year === other.year &&
        this.month === other.month &&
        this.day === other.day &&
        this.hour === other.hour &&
        this.minute === other.minute &&
        this.second === other.second &&
        this.milliSecond === other.milliSecond &&
        this.timeZoneId === other.timeZoneId)
    );
  }

  hashCode(): number {
    // Must use the same fields as `equals`, so that equal calendars hash alike.
    const { year, month, day, hour, minute, second, milliSecond, timeZoneId } = this;
    return hashOf(year, month, day, hour, minute, second, milliSecond, timeZoneId);
  }

  before(when: OVCalendar | null | undefined): boolean {
    // A missing date gives false, whereas `after` and `compareTo` need a real calendar.
    return !!when && this.getTimeInMillis() < when.getTimeInMillis();
  }

  after(when: OVCalendar): boolean {
    return this.getTimeInMillis() > when.getTimeInMillis();
  }

  compareTo(other: OVCalendar): number {
    return Math.sign(this.getTimeInMillis() - other.getTimeInMillis());
  }

  /** Rolls over out-of-range fields, and moves a time in a DST gap forward. */
  protected normalise(): void {
    const { year, month, day, hour, minute, second, milliSecond, timeZoneId } = this;
    this.copyFields(CalendarWrapperUtils.getInstance(year, month, day, hour, minute, second, milliSecond, timeZoneId));
  }

  private copyFields(from: OVCalendar): void {
    // `firstDayOfWeek` is left out, so normalizing or setting the time doesn't replace this
    // calendar's week start with that of the new one.
    this.year = from.year;
    this.month = from.month;
    this.day = from.day;
    this.hour = from.hour;
    this.minute = from.minute;
    this.second = from.second;
    this.milliSecond = from.milliSecond;
    this.timeZoneId = from.timeZoneId;
  }
}

export function before(value: OVCalendar, other?: OVCalendar | null): boolean {
  return value.before(other);
}
