import { IllegalArgumentException, NumberFormatException } from '#core/errors.ts';
import { hashOf } from '#core/hash.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { StringUtils } from '#task/StringUtils.ts';

/** A date without a time or zone. Months are 1-based here, but 0-based in `OVCalendar`. */
export class DateYMD {
  constructor(
    public year: number,
    public month: number,
    public day: number,
  ) {}

  /** Parses the decimal number yyyymmdd. Any day from 1 to 31 is accepted, whatever the month. */
  static parseDateInt(dateInt: number): DateYMD {
    if (!DateYMD.isDateInt(dateInt)) throw new IllegalArgumentException();
    return split(dateInt);
  }

  static isDateInt(dateInt: number): boolean {
    const { month, day } = split(dateInt);
    return month >= 1 && month <= 12 && day >= 1 && day <= 31;
  }

  static covertToDateYMD(date: OVCalendar): DateYMD {
    return new DateYMD(date.year, date.month + 1, date.day);
  }

  toDateString(): string {
    return `${this.year}${StringUtils.formatTwoDigital(this.month)}${StringUtils.formatTwoDigital(this.day)}`;
  }

  toString(): string {
    return this.toDateString();
  }

  toDateInt(): number {
    const text = this.toDateString();
    if (!/^-?\d+$/.test(text)) throw new NumberFormatException(`Not a date: ${text}`);
    return Number(text);
  }

  compareTo(other: DateYMD): number {
    return Math.sign(this.toDateInt() - other.toDateInt());
  }

  equals(other: unknown): boolean {
    return other instanceof DateYMD && other.year === this.year && other.month === this.month && other.day === this.day;
  }

  hashCode(): number {
    return hashOf(this.year, this.month, this.day);
  }
}

function split(dateInt: number): DateYMD {
  const year = Math.trunc(dateInt / 10000);
  const month = Math.trunc((dateInt - year * 10000) / 100);
  return new DateYMD(year, month, dateInt - year * 10000 - month * 100);
}

/** Returns the date `days` days earlier. */
export function minus({ year, month, day }: DateYMD, days: number): DateYMD {
  return DateYMD.covertToDateYMD(CalendarWrapperUtils.getInstance(year, month - 1, day - days));
}

/** Sets the calendar's date in place and keeps its time of day. The calendar defaults to now. */
export function toDate(date: DateYMD, calendar: OVCalendar = CalendarWrapperUtils.now()): OVCalendar {
  calendar.year = date.year;
  calendar.month = date.month - 1;
  calendar.day = date.day;
  return calendar;
}

export function toCalendar(date: DateYMD): OVCalendar;
export function toCalendar(date: DateYMD, calendar: OVCalendar): void;
export function toCalendar(date: DateYMD, calendar?: OVCalendar): OVCalendar | undefined {
  if (!calendar) return toDate(date);
  toDate(date, calendar);
  return undefined;
}

export function covertToDateYMD(date: OVCalendar): DateYMD {
  return DateYMD.covertToDateYMD(date);
}

/** Converts the second argument. The first is ignored. */
export function convertToDateYMD(_receiver: OVCalendar, calendar: OVCalendar): DateYMD {
  return DateYMD.covertToDateYMD(calendar);
}
