import { isDate } from '#core/gregorian.ts';
import { hashOf } from '#core/hash.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { ParserException } from '../data/ParserException.ts';
import { CompatibilityHints } from '../util/CompatibilityHints.ts';
import { DateFormat } from '../util/DateFormat.ts';
import { Dates } from '../util/Dates.ts';
import { TimeZones } from '../util/TimeZones.ts';
import { ICalTimeZone } from './ICalTimeZone.ts';

/** A date value with a precision of seconds or days. It is printed with the pattern and zone of its `format`. */
export class Iso8601 extends OVCalendar {
  readonly format: DateFormat;
  private readonly precision: number;

  /** With a null instant all fields are 0, and the subclass sets them. */
  constructor(instant: number | OVCalendar | null, pattern: string, precision: number, zone: ICalTimeZone | null);
  /** The current time. */
  constructor(pattern: string, precision: number, zone: ICalTimeZone | null);
  constructor(
    ...args: [number | OVCalendar | null, string, number, ICalTimeZone | null] | [string, number, ICalTimeZone | null]
  ) {
    super();
    const [instant, pattern, precision, zone] = args.length === 3 ? [Dates.currentTimeRounded, ...args] : args;
    this.format = new DateFormat(pattern, zone);
    this.precision = precision;
    this.timeZoneId = zone ? zone.getLocalId() : CalendarWrapperUtils.getCurrentTimeZoneID();
    if (instant !== null) this.setTimeInMillis(typeof instant === 'number' ? instant : instant.getTimeInMillis());
  }

  override setTimeInMillis(millis: number): void {
    super.setTimeInMillis(Dates.round(millis, this.precision, this.format.timeZone));
  }

  override toString(): string {
    return this.formatWith(this.format.pattern);
  }

  protected formatWith(pattern: string): string {
    const zone = this.format.timeZone?.getLocalId() ?? this.timeZoneId;
    return CalendarWrapperUtils.formatDateByTimeZone(pattern, this.getTimeInMillis(), zone);
  }

  protected parseWith(pattern: string, text: string): void {
    const date = new DateFormat(pattern, this.format.timeZone).parse(text);
    if (!date) throw unreadable(pattern, text);
    this.setTimeInMillis(date.getTimeInMillis());
  }

  /** Parses yyyyMMdd or yyyyMMddTHHmmss by hand, because this is the hot path of a feed import. False if invalid. */
  protected readFields(text: string): boolean {
    if (text.length !== 8 && (text.length !== 15 || text[8] !== 'T')) return false;
    const hasTime = text.length === 15;
    const [year, month, day] = [digits(text, 0, 4), digits(text, 4, 6), digits(text, 6, 8)];
    const hour = hasTime ? digits(text, 9, 11) : 0;
    const minute = hasTime ? digits(text, 11, 13) : 0;
    const second = hasTime ? digits(text, 13, 15) : 0;
    const isValid = year >= 0 && isDate(year, month, day) && hour < 24 && minute < 60 && second <= 60;
    // A leap second counts as the second before it.
    if (isValid) this.set(year, month - 1, day, hour, minute, Math.min(second, 59));
    return isValid;
  }
}

/** Returns NaN if a character isn't a digit. */
function digits(text: string, from: number, to: number): number {
  let value = 0;
  for (let at = from; at < to; at++) {
    const digit = text.charCodeAt(at) - 48;
    value = digit >= 0 && digit <= 9 ? value * 10 + digit : Number.NaN;
  }
  return value;
}

function unreadable(pattern: string, text: string): ParserException {
  return new ParserException(`pattern:${pattern} value:${text}`, 0);
}

/** A DATE value. Its instant is midnight UTC, whatever the user's zone. */
export class ICalDate extends Iso8601 {
  static readonly DEFAULT_PATTERN: string = 'yyyyMMdd';
  static readonly VCARD_PATTERN: string = "yyyy'-'MM'-'dd";

  constructor(instant?: number | OVCalendar);
  constructor(precision: number, zone: ICalTimeZone | null);
  constructor(instant: number | OVCalendar | null, precision: number, zone: ICalTimeZone | null);
  /** Null means today. Throws if the string isn't a valid date. */
  constructor(value: string | null, pattern?: string);
  constructor(
    first?: number | OVCalendar | string | null,
    second?: number | ICalTimeZone | string | null,
    third: ICalTimeZone | null = null,
  ) {
    if (typeof second === 'number') {
      super(first as number | OVCalendar | null, ICalDate.DEFAULT_PATTERN, second, third);
    } else if (typeof first === 'number' && second !== undefined) {
      super(ICalDate.DEFAULT_PATTERN, first, second as ICalTimeZone | null);
    } else {
      const instant = typeof first === 'string' ? null : (first ?? Dates.currentTimeRounded);
      super(instant, ICalDate.DEFAULT_PATTERN, Dates.PRECISION_DAY, TimeZones.dateTimeZone);
      if (typeof first === 'string' && typeof second === 'string') this.parseWith(second, first);
      else if (typeof first === 'string') this.readDay(first);
    }
  }

  /** Some programs append a time, usually midnight, to a DATE value. It is ignored. */
  private readDay(text: string): void {
    if (/^\d{8}(?:T\d{6}Z?)?$/.test(text) && this.readFields(text.slice(0, 8))) return;
    const hasDashes = CompatibilityHints.isHintEnabled(CompatibilityHints.KEY_VCARD_COMPATIBILITY);
    this.parseWith(hasDashes ? ICalDate.VCARD_PATTERN : ICalDate.DEFAULT_PATTERN, text);
  }
}

const WITH_DASHES = /^(\d{4})-(\d\d)-(\d\d)T(\d\d):(\d\d):(\d\d)(Z?)$/;

/**
 * A DATE-TIME value in UTC, in a named zone or, with neither (floating), in the user's zone. Setting `isUtc` or
 * `timeZone` keeps the instant and changes the fields.
 */
export class DateTime extends ICalDate {
  static override readonly DEFAULT_PATTERN = "yyyyMMdd'T'HHmmss";
  static readonly UTC_PATTERN = "yyyyMMdd'T'HHmmss'Z'";
  static override readonly VCARD_PATTERN = "yyyy'-'MM'-'dd'T'HH':'mm':'ss'Z'";
  static readonly RELAXED_PATTERN = 'yyyyMMdd';

  private utc = false;
  private zone: ICalTimeZone | null = null;

  /**
   * Defaults to now. The value is in the user's zone, unless it is copied from a `DateTime`; `true` means now in UTC.
   */
  constructor(from?: number | boolean | OVCalendar);
  /** A time without a Z is in the given zone, or else the user's. Throws if the string is invalid. */
  constructor(value: string, zone?: ICalTimeZone | null);
  constructor(value: string, pattern: string, zone: ICalTimeZone | boolean | null);
  constructor(
    from: number | boolean | OVCalendar | string = Dates.currentTimeRounded,
    second: ICalTimeZone | string | null = null,
    third: ICalTimeZone | boolean | null = null,
  ) {
    const inUtc = from === true || third === true;
    const given = from instanceof DateTime ? from.format.timeZone : inUtc ? TimeZones.utcTimeZone : third || second;
    const zone = given instanceof ICalTimeZone ? given : ICalTimeZone.getDefault();
    const instant = typeof from === 'boolean' ? Dates.currentTimeRounded : typeof from === 'string' ? null : from;
    super(instant, Dates.PRECISION_SECOND, zone);
    if (typeof from === 'string' && typeof second !== 'string') {
      this.read(from, second);
    } else if (from instanceof DateTime) {
      this.utc = from.utc;
      this.zone = from.zone;
    } else {
      this.utc = typeof third === 'boolean' ? third : TimeZones.isUtc(zone);
      if (typeof from === 'string') this.parseWith(second as string, from);
      if (typeof from === 'boolean') this.isUtc = from;
    }
  }

  get isUtc(): boolean {
    return this.utc;
  }

  set isUtc(utc: boolean) {
    this.utc = utc;
    this.zone = null;
    this.convertTo(utc ? TimeZones.utcTimeZone : ICalTimeZone.getDefault());
  }

  /** Null for a UTC or floating value. */
  get timeZone(): ICalTimeZone | null {
    return this.zone;
  }

  set timeZone(zone: ICalTimeZone | null) {
    this.utc = false;
    this.zone = zone;
    this.convertTo(zone ?? ICalTimeZone.getDefault());
  }

  override toString(): string {
    return this.formatWith(this.utc ? DateTime.UTC_PATTERN : DateTime.DEFAULT_PATTERN);
  }

  override equals(other: unknown): boolean {
    return super.equals(other) && this.utc === (other as DateTime).utc;
  }

  override hashCode(): number {
    return hashOf(super.hashCode(), this.utc ? 1 : 0);
  }

  private read(text: string, zone: ICalTimeZone | null): void {
    const hasDashes = text.includes('-');
    const compact = hasDashes ? text.replace(WITH_DASHES, '$1$2$3T$4$5$6$7') : text;
    const isUtc = compact.length === 16 && compact.endsWith('Z');
    if (!this.readFields(isUtc ? compact.slice(0, -1) : compact)) {
      const { VCARD_PATTERN, UTC_PATTERN, DEFAULT_PATTERN, RELAXED_PATTERN } = DateTime;
      const pattern = text.endsWith('Z') ? UTC_PATTERN : text.includes('T') ? DEFAULT_PATTERN : RELAXED_PATTERN;
      throw unreadable(hasDashes ? VCARD_PATTERN : pattern, text);
    }
    if (isUtc) {
      this.utc = true;
      this.format.timeZone = TimeZones.utcTimeZone;
      this.timeZoneId = TimeZones.utcTimeZone.getLocalId();
    } else {
      this.zone = zone;
      this.normalise(); // the time may fall into a daylight saving gap
    }
  }

  private convertTo(zone: ICalTimeZone): void {
    const instant = this.getTimeInMillis();
    this.format.timeZone = zone;
    this.timeZoneId = zone.getLocalId();
    this.setTimeInMillis(instant);
  }
}

/** A TIME value. */
export class Time extends Iso8601 {
  static readonly DEFAULT_PATTERN = 'HHmmss';
  static readonly UTC_PATTERN = "HHmmss'Z'";
  isUtc: boolean;

  constructor(zone: ICalTimeZone, isUtc?: boolean);
  constructor(from: number | OVCalendar | string, zone: ICalTimeZone, isUtc?: boolean);
  constructor(...args: [ICalTimeZone, boolean?] | [number | OVCalendar | string, ICalTimeZone, boolean?]) {
    const [from, zone, isUtc = TimeZones.isUtc(zone)] =
      args[0] instanceof ICalTimeZone
        ? [Dates.currentTimeRounded, ...(args as [ICalTimeZone, boolean?])]
        : (args as [number | OVCalendar | string, ICalTimeZone, boolean?]);
    const pattern = isUtc ? Time.UTC_PATTERN : Time.DEFAULT_PATTERN;
    super(typeof from === 'string' ? null : from, pattern, Dates.PRECISION_SECOND, zone);
    this.isUtc = isUtc;
    if (typeof from === 'string') this.parseWith(from.endsWith('Z') ? Time.UTC_PATTERN : Time.DEFAULT_PATTERN, from);
  }
}
