import type { EraYearMonthDaySystem } from '../EraYearMonthDaySystem.ts';
import { yearMonthMembers } from './dateMembers.ts';
import { StdCalendarDate } from './StdCalendarDate.ts';

/** The base class of dates with a numbered year, month and day, in a calendar without variants. */
export abstract class YearMonthDate<T extends YearMonthDate<T>> extends yearMonthMembers(StdCalendarDate)<T> {
  protected constructor(
    readonly year: number,
    readonly monthNumber: number,
    readonly dayOfMonth: number,
  ) {
    super();
  }

  abstract override getCalendarSystem(): EraYearMonthDaySystem<T>;

  get isLeapYear(): boolean {
    return this.lengthOfYear() > 365;
  }

  override getDaysSinceEpochUTC(): number {
    return this.getCalendarSystem().toUtcDays(this.getContext());
  }
}
