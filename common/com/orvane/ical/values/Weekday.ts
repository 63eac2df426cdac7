import { Enumeration } from '#core/Enumeration.ts';
import { dayOf, weekdayOf } from '#core/gregorian.ts';
import type { DateValue } from './DateValue.ts';

/** A day of the week, Sunday first. */
export class Weekday extends Enumeration {
  static readonly typeName = 'com.orvane.ical.values.Weekday';
  static readonly SU = new Weekday('SU', 0);
  static readonly MO = new Weekday('MO', 1);
  static readonly TU = new Weekday('TU', 2);
  static readonly WE = new Weekday('WE', 3);
  static readonly TH = new Weekday('TH', 4);
  static readonly FR = new Weekday('FR', 5);
  static readonly SA = new Weekday('SA', 6);
  static readonly VALUES: readonly Weekday[] = [
    Weekday.SU,
    Weekday.MO,
    Weekday.TU,
    Weekday.WE,
    Weekday.TH,
    Weekday.FR,
    Weekday.SA,
  ];

  static override valueOf(name: string): Weekday;
  /** Returns the weekday of a date. */
  static override valueOf(date: DateValue): Weekday;
  /** Returns the weekday with this index (0 = Sunday), or null if it is out of range. */
  static override valueOf(index: number): Weekday | null;
  static override valueOf(value: string | number | DateValue): Weekday | null {
    if (typeof value === 'string') return super.valueOf(value);
    if (typeof value === 'number') return Weekday.VALUES[value] ?? null;
    return Weekday.ofDay(dayOf(value.year(), value.month(), value.day()));
  }

  static firstDayOfWeekInMonth(year: number, month: number): Weekday {
    return Weekday.ofDay(dayOf(year, month, 1));
  }

  /** Returns the weekday of an epoch day (days since 1970-01-01). */
  static ofDay(day: number): Weekday {
    return Weekday.VALUES[weekdayOf(day)] as Weekday;
  }

  /** 0 = Sunday to 6 = Saturday. */
  get jsDayNum(): number {
    return this.ordinal;
  }

  /** 1 = Sunday to 7 = Saturday, as in `OVCalendar`. */
  get javaDayNum(): number {
    return this.ordinal + 1;
  }

  successor(): Weekday {
    return Weekday.VALUES[(this.ordinal + 1) % 7] as Weekday;
  }

  predecessor(): Weekday {
    return Weekday.VALUES[(this.ordinal + 6) % 7] as Weekday;
  }
}
