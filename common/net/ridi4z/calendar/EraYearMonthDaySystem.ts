import type { CalendarEra } from '../engine/CalendarEra.ts';
import { CalendarSystem } from '../engine/CalendarSystem.ts';

/** The calendar system of dates with an era, a year, a month and a day, all as numbers. */
export abstract class EraYearMonthDaySystem<D> extends CalendarSystem<D> {
  abstract isValid(era: CalendarEra, yearOfEra: number, monthOfYear: number, dayOfMonth: number): boolean;
  /** Refuses a foreign era and what lies outside the calendar's range. */
  abstract getLengthOfMonth(era: CalendarEra, yearOfEra: number, monthOfYear: number): number;
  abstract getLengthOfYear(era: CalendarEra, yearOfEra: number): number;
}
