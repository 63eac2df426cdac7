import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { StringUtils } from '#task/StringUtils.ts';
import { DateValueComparison } from '../iter/DateValueComparison.ts';

/** A calendar date. Months are 1-based here, but 0-based in `OVCalendar`. */
export interface DateValue {
  year(): number;
  month(): number;
  day(): number;
  toDate(): OVCalendar;
  /** Orders by date, then time. A date without a time sorts before every date-time on that day and equals none. */
  compareTo(other: DateValue): number;
  equals(other: unknown): boolean;
  hashCode(): number;
}

export interface TimeValue {
  hour(): number;
  minute(): number;
  second(): number;
}

export interface DateTimeValue extends TimeValue, DateValue {}

export function hasTime(value: DateValue): value is DateTimeValue {
  return 'hour' in value;
}

export class DateValueImpl implements DateValue {
  constructor(
    private readonly y: number,
    private readonly m: number,
    private readonly d: number,
  ) {}

  year(): number {
    return this.y;
  }

  month(): number {
    return this.m;
  }

  day(): number {
    return this.d;
  }

  /** Returns midnight of this date in the user's time zone. */
  toDate(): OVCalendar {
    return CalendarWrapperUtils.getInstance(this.y, this.m - 1, this.d);
  }

  toString(): string {
    return `${this.y}${StringUtils.formatTwoDigital(this.m)}${StringUtils.formatTwoDigital(this.d)}`;
  }

  compareTo(other: DateValue): number {
    return Math.sign(DateValueComparison.comparable(this) - DateValueComparison.comparable(other));
  }

  equals(other: unknown): boolean {
    return other instanceof DateValueImpl && this.compareTo(other) === 0;
  }

  hashCode(): number {
    return (this.y * 512 + this.m * 32 + this.d) | 0;
  }
}

export class DateTimeValueImpl extends DateValueImpl implements DateTimeValue {
  constructor(
    year: number,
    month: number,
    day: number,
    private readonly h: number,
    private readonly min: number,
    private readonly s: number,
  ) {
    super(year, month, day);
  }

  hour(): number {
    return this.h;
  }

  minute(): number {
    return this.min;
  }

  second(): number {
    return this.s;
  }

  /** Interprets the fields as UTC. */
  override toDate(): OVCalendar {
    return new OVCalendar(this.year(), this.month() - 1, this.day(), this.h, this.min, this.s, 0, 'UTC');
  }

  override toString(): string {
    const time = [this.h, this.min, this.s].map(StringUtils.formatTwoDigital).join('');
    return `${super.toString()}T${time}`;
  }

  override hashCode(): number {
    return super.hashCode() ^ (this.h * 4096 + this.min * 64 + this.s);
  }
}

export class TimeValueImpl implements TimeValue {
  constructor(
    private readonly h: number,
    private readonly min: number,
    private readonly s: number,
  ) {}

  hour(): number {
    return this.h;
  }

  minute(): number {
    return this.min;
  }

  second(): number {
    return this.s;
  }
}

/** Returns the calendar's time of day, or the user's current local time if no calendar is passed. */
export function toTimeValue(calendar?: OVCalendar | null): TimeValue {
  const { hour, minute, second } = calendar ?? CalendarWrapperUtils.now();
  return new TimeValueImpl(hour, minute, second);
}
