import { IllegalArgumentException } from '#core/errors.ts';
import { hashOf } from '#core/hash.ts';
import { CustomArrayList } from '#task/CustomArrayList.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { CompatibilityHints } from '../util/CompatibilityHints.ts';
import { Numbers } from '../util/Numbers.ts';

const DAYS = ['SU', 'MO', 'TU', 'WE', 'TH', 'FR', 'SA'];

/**
 * A BYDAY entry: every such weekday or, with an offset, the nth one. A negative offset counts from the end, as in -1FR.
 */
export class WeekDay {
  static readonly SU = Object.freeze(new WeekDay('SU'));
  static readonly MO = Object.freeze(new WeekDay('MO'));
  static readonly TU = Object.freeze(new WeekDay('TU'));
  static readonly WE = Object.freeze(new WeekDay('WE'));
  static readonly TH = Object.freeze(new WeekDay('TH'));
  static readonly FR = Object.freeze(new WeekDay('FR'));
  static readonly SA = Object.freeze(new WeekDay('SA'));

  readonly day: string;
  readonly offset: number;

  constructor(value: string);
  constructor(weekDay: WeekDay, offset: number);
  constructor(value: string | WeekDay, offset = 0) {
    if (value instanceof WeekDay) {
      this.day = value.day;
      this.offset = offset;
      return;
    }
    this.offset = value.length > 2 ? Numbers.parseInt(value.slice(0, -2)) : 0;
    this.day = value.slice(-2);
    if (!DAYS.includes(this.day)) throw new IllegalArgumentException(`Invalid day: ${this.day}`);
  }

  /** 1 = Sunday to 7 = Saturday. */
  static getDay(calendarDay: number): WeekDay | null {
    const { SU, MO, TU, WE, TH, FR, SA } = WeekDay;
    return [SU, MO, TU, WE, TH, FR, SA][calendarDay - 1] ?? null;
  }

  static getCalendarDay(weekDay: WeekDay): number {
    return DAYS.indexOf(weekDay.day) + 1 || -1;
  }

  static getWeekDay(date: OVCalendar | null): WeekDay {
    return WeekDay.getDay(date ? date.get(OVCalendar.DAY_OF_WEEK) : OVCalendar.MONDAY) as WeekDay;
  }

  /** The date's weekday with its ordinal in the month: 3FR for the third Friday. */
  static getMonthlyOffset(date: OVCalendar): WeekDay {
    return new WeekDay(WeekDay.getWeekDay(date), date.get(OVCalendar.DAY_OF_WEEK_IN_MONTH));
  }

  /** Like `getMonthlyOffset`, counted from the end of the month: -1FR for the last Friday. */
  static getNegativeMonthlyOffset(date: OVCalendar): WeekDay {
    const weeksAfter = Math.floor((date.getMaxDayOfMonth() - date.day) / 7);
    return new WeekDay(WeekDay.getWeekDay(date), -1 - weeksAfter);
  }

  toString(): string {
    return `${this.offset || ''}${this.day}`;
  }

  equals(other: unknown): boolean {
    return other instanceof WeekDay && other.day === this.day && other.offset === this.offset;
  }

  hashCode(): number {
    return hashOf(this.day, this.offset);
  }
}

/** A BYDAY list such as MO,-1FR. Spaces in it are ignored under `KEY_OUTLOOK_COMPATIBILITY`. */
export class WeekDayList extends CustomArrayList<WeekDay> {
  constructor(value: string | number | null = null) {
    super();
    if (typeof value !== 'string') return;
    const ignoresSpaces = CompatibilityHints.isHintEnabled(CompatibilityHints.KEY_OUTLOOK_COMPATIBILITY);
    for (const word of value.split(',')) {
      if (word !== '') this.add(new WeekDay(ignoresSpaces ? word.replaceAll(' ', '') : word));
    }
  }

  override add(weekDay: WeekDay): boolean {
    if (!(weekDay instanceof WeekDay)) throw new IllegalArgumentException('Argument not a WeekDay');
    return super.add(weekDay);
  }

  override toString(): string {
    return this.toArrayList().join(',');
  }
}
