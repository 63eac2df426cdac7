import type { CalendarDays } from '../engine/CalendarDays.ts';
import type { CalendarEra } from '../engine/CalendarEra.ts';
import { Calendrical } from '../engine/Calendrical.ts';
import { GeneralTimestamp } from '../GeneralTimestamp.ts';
import { weekdayOf } from '../internal/date/weekRules.ts';
import { PlainTime } from '../PlainTime.ts';
import type { Weekday } from '../Weekday.ts';
import type { EraYearMonthDaySystem } from './EraYearMonthDaySystem.ts';

/** A date that is a year, a month and a day, as the shared rules of such calendars see it. */
export interface YearMonthDay<T> {
  readonly year: number;
  readonly month: { readonly value: number };
  readonly dayOfMonth: number;
  readonly dayOfYear: number;
  lengthOfMonth(): number;
  lengthOfYear(): number;
  /** The same day of another month, or the last day of that month when it is shorter. */
  inMonth(year: number, month: number): T;
  plus(days: CalendarDays): T;
}

/** The base of such dates in a calendar without variants. */
export abstract class YearMonthDate<T extends YearMonthDate<T>> extends Calendrical<T> implements YearMonthDay<T> {
  abstract readonly era: CalendarEra;
  abstract readonly month: { readonly value: number };

  protected constructor(
    readonly year: number,
    readonly dayOfMonth: number,
  ) {
    super();
  }

  protected abstract readonly system: EraYearMonthDaySystem<T>;
  /** A date of this calendar; one that doesn't exist is refused. */
  protected abstract create(year: number, month: number, day: number): T;

  get dayOfWeek(): Weekday {
    return weekdayOf(this.getDaysSinceEpochUTC());
  }

  get dayOfYear(): number {
    return this.getDaysSinceEpochUTC() - this.create(this.year, 1, 1).getDaysSinceEpochUTC() + 1;
  }

  get isLeapYear(): boolean {
    return this.lengthOfYear() > 365;
  }

  lengthOfMonth(): number {
    return this.system.getLengthOfMonth(this.era, this.year, this.month.value);
  }

  lengthOfYear(): number {
    return this.system.getLengthOfYear(this.era, this.year);
  }

  at(time: PlainTime): GeneralTimestamp<T> {
    return GeneralTimestamp.of(this.getContext(), time);
  }

  atTime(hour: number, minute: number): GeneralTimestamp<T> {
    return this.at(PlainTime.of(hour, minute));
  }

  inMonth(year: number, month: number): T {
    const length = this.system.getLengthOfMonth(this.era, year, month);
    return this.create(year, month, Math.min(this.dayOfMonth, length));
  }

  override getDaysSinceEpochUTC(): number {
    return this.system.toUtcDays(this.getContext());
  }

  /** "1944-07-04" */
  protected fieldsText(): string {
    const [month, day] = [this.month.value, this.dayOfMonth].map((field) => String(field).padStart(2, '0'));
    return `${String(this.year).padStart(4, '0')}-${month}-${day}`;
  }

  override hashCode(): number {
    return (17 * this.dayOfMonth + 31 * this.month.value + 37 * this.year) | 0;
  }
}
