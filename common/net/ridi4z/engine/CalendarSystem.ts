import type { CalendarEra } from './CalendarEra.ts';

/**
 * Converts between the dates of one calendar and the day number that all calendars share: the days since 1972-01-01.
 * A subclass gives the two directions; it may use no elements, since time axes ask it while they are being built.
 */
export abstract class CalendarSystem<D> {
  /** Refuses a day out of range with an `IllegalArgumentException`. */
  abstract toDate(utcDays: number): D;
  abstract toUtcDays(date: D): number;
  abstract getMinimumSinceUTC(): number;
  abstract getMaximumSinceUTC(): number;

  getEras(): readonly CalendarEra[] {
    return [];
  }

  /** Either direction, as the argument tells. */
  transform(utcDays: number): D;
  transform(date: D): number;
  transform(from: number | D): D | number {
    return typeof from === 'number' ? this.toDate(from) : this.toUtcDays(from);
  }
}
