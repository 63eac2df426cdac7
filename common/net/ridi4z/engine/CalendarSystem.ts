import type { CalendarEra } from './CalendarEra.ts';

/**
 * Converts between the dates of one calendar and the day number that all calendars share: days since 1972-01-01.
 * Subclasses must not use elements, because they are called while the time axis is still being built.
 */
export abstract class CalendarSystem<D> {
  /** Throws an `IllegalArgumentException` if the day is out of range. */
  abstract toDate(utcDays: number): D;
  abstract toUtcDays(date: D): number;
  abstract getMinimumSinceUTC(): number;
  abstract getMaximumSinceUTC(): number;

  getEras(): readonly CalendarEra[] {
    return [];
  }

  /** Calls `toDate` for a number and `toUtcDays` for a date. */
  transform(utcDays: number): D;
  transform(date: D): number;
  transform(from: number | D): D | number {
    return typeof from === 'number' ? this.toDate(from) : this.toUtcDays(from);
  }
}
