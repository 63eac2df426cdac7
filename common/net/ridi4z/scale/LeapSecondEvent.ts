import type { Int64 } from '#core/Int64.ts';
import type { GregorianDate } from '../base/GregorianDate.ts';

/** A leap second: a UTC day that is one second longer or shorter than usual. */
export interface LeapSecondEvent {
  /** The day at the end of which the leap second occurs. */
  getDate(): GregorianDate;
  /** 1 for an inserted second, -1 for an omitted one. */
  getShift(): number;
}

/** A leap second with its position in seconds since 1972-01-01T00:00Z, counted with and without leap seconds. */
export interface ExtendedLSE extends LeapSecondEvent {
  /** The position of the inserted second, counting all leap seconds up to and including this one. */
  utc(): Int64;
  /** The position of 23:59:59 on that day, not counting leap seconds. */
  raw(): Int64;
}
