import { IllegalArgumentException } from '#core/errors.ts';
import { isWithin } from '../base/longs.ts';
import type { CalendarEra } from '../engine/CalendarEra.ts';
import { CalendarSystem } from '../engine/CalendarSystem.ts';

/** The base class of calendar systems with an era and a numbered year, month and day. It validates era and ranges. */
export abstract class EraYearMonthDaySystem<D> extends CalendarSystem<D> {
  constructor(
    readonly era: CalendarEra,
    readonly minYear: number,
    readonly maxYear: number,
  ) {
    super();
  }

  /** Creates a date with the calendar's own factory method. */
  abstract create(year: number, month: number, day: number): D;
  /** Only called for a month within the range. */
  protected abstract daysInMonth(year: number, month: number): number;
  /** Only called for a year within the range. */
  protected abstract daysInYear(year: number): number;

  override getEras(): readonly CalendarEra[] {
    return [this.era];
  }

  isValid(era: CalendarEra, yearOfEra: number, monthOfYear: number, dayOfMonth: number): boolean {
    return (
      era === this.era &&
      this.isMonthInRange(yearOfEra, monthOfYear) &&
      isWithin(dayOfMonth, 1, this.daysInMonth(yearOfEra, monthOfYear))
    );
  }

  getLengthOfMonth(era: CalendarEra, yearOfEra: number, monthOfYear: number): number {
    if (era !== this.era) throw new IllegalArgumentException(this.wrongEraMessage(era));
    if (this.isMonthInRange(yearOfEra, monthOfYear)) return this.daysInMonth(yearOfEra, monthOfYear);
    throw new IllegalArgumentException(this.monthRangeMessage(yearOfEra, monthOfYear));
  }

  getLengthOfYear(era: CalendarEra, yearOfEra: number): number {
    if (era !== this.era) throw new IllegalArgumentException(this.wrongEraMessage(era));
    if (this.isYearInRange(yearOfEra)) return this.daysInYear(yearOfEra);
    throw new IllegalArgumentException(this.yearRangeMessage(yearOfEra));
  }

  /** Only called for a year within the range and a positive integer month. */
  protected hasMonth(_year: number, month: number): boolean {
    return month <= 12;
  }

  protected wrongEraMessage(era: CalendarEra): string {
    return `Invalid era: ${era}`;
  }

  protected monthRangeMessage(year: number, month: number): string {
    return `Out of bounds: year=${year}, month=${month}`;
  }

  protected yearRangeMessage(year: number): string {
    return `Out of bounds: year=${year}`;
  }

  private isYearInRange(year: number): boolean {
    return isWithin(year, this.minYear, this.maxYear);
  }

  private isMonthInRange(year: number, month: number): boolean {
    return this.isYearInRange(year) && Number.isInteger(month) && month >= 1 && this.hasMonth(year, month);
  }
}
