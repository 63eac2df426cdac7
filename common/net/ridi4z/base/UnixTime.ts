/** An instant, seen without its concrete type. */
export interface UnixTime {
  /** Seconds since 1970-01-01T00:00Z without leap seconds. */
  readonly posixTime: number;
  /** 0 to 999,999,999. */
  readonly nanosecond: number;
  /** The day since 1970-01-01 and its second, for instants so far away that `posixTime` is rounded. */
  readonly epochDay?: number;
  readonly secondOfDay?: number;
}

/** Also true for the prototype of a class of instants. */
export function isUnixTime(value: unknown): value is UnixTime {
  return typeof value === 'object' && value !== null && 'posixTime' in value;
}
