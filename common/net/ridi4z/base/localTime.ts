import type { UnixTime } from './UnixTime.ts';

/** The part of `ZonalOffset` that is needed to compute a local time. */
export interface Shift {
  /** Whole seconds. */
  readonly integralAmount: number;
  /** The fraction of a second in nanoseconds, with the same sign as the seconds. */
  readonly fractionalAmount: number;
}

interface DayAndTime {
  readonly day: number;
  readonly nanoOfDay: number;
}

/** Returns the local day (counted from 1970-01-01) and time of an instant at an offset. A null offset means UTC. */
export function localTime(ut: UnixTime, offset: Shift | null): DayAndTime {
  const { epochDay = 0, secondOfDay = ut.posixTime } = ut;
  const nanos = ut.nanosecond + (offset?.fractionalAmount ?? 0);
  const { day, nanoOfDay } = splitDay(secondOfDay + (offset?.integralAmount ?? 0), nanos);
  return { day: epochDay + day, nanoOfDay };
}

/** Splits seconds plus nanoseconds into whole days and the remaining time of day. */
export function splitDay(seconds: number, nanos: number): DayAndTime {
  const carry = Math.floor(nanos / 1e9);
  const whole = seconds + carry;
  const day = Math.floor(whole / 86_400);
  return { day, nanoOfDay: (whole - day * 86_400) * 1e9 + nanos - carry * 1e9 };
}

export function isWholeMinutes({ integralAmount, fractionalAmount }: Shift): boolean {
  return integralAmount % 60 === 0 && fractionalAmount === 0;
}
