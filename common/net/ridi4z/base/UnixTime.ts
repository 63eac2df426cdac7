/** An instant, independent of the class that holds it. */
export interface UnixTime {
  /** Seconds since 1970-01-01T00:00Z without leap seconds. */
  readonly posixTime: number;
  /** 0 to 999,999,999. */
  readonly nanosecond: number;
  /** Optional exact form: days since 1970-01-01 and the second of that day. `posixTime` loses precision beyond 2^53. */
  readonly epochDay?: number;
  readonly secondOfDay?: number;
}

/** Also returns true for the prototype of a class that implements `UnixTime`, which `getVeto` relies on. */
export function isUnixTime(value: unknown): value is UnixTime {
  return typeof value === 'object' && value !== null && 'posixTime' in value;
}
