import type { Int64 } from '#core/Int64.ts';
import type { GregorianDate } from '../base/GregorianDate.ts';

/** A day of UTC that is a second longer than others, or a second shorter. */
export interface LeapSecondEvent {
  /** The day at whose end it happens. */
  getDate(): GregorianDate;
  /** 1 for an inserted second, -1 for one left out. */
  getShift(): number;
}

/** The event with its place on both time lines, in seconds since 1972-01-01T00:00Z. */
export interface ExtendedLSE extends LeapSecondEvent {
  /** The inserted second, counted with all leap seconds up to this one. */
  utc(): Int64;
  /** 23:59:59 of the day, counted without any. */
  raw(): Int64;
}
