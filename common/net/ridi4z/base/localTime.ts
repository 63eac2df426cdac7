import type { UnixTime } from './UnixTime.ts';

/** What local times need to know of an offset from UTC. */
export interface Shift {
  /** Whole seconds. */
  readonly integralAmount: number;
  /** Nanoseconds beyond them, of the same sign. */
  readonly fractionalAmount: number;
}

interface DayAndTime {
  readonly day: number;
  readonly nanoOfDay: number;
}

/** What clocks at an offset show at an instant: days count from 1970-01-01. No offset means UTC. */
export function localTime(ut: UnixTime, offset: Shift | null): DayAndTime {
  const { epochDay = 0, secondOfDay = ut.posixTime } = ut;
  const nanos = ut.nanosecond + (offset?.fractionalAmount ?? 0);
  const { day, nanoOfDay } = splitDay(secondOfDay + (offset?.integralAmount ?? 0), nanos);
  return { day: epochDay + day, nanoOfDay };
}

/** The whole days in so many seconds and nanoseconds, and the time of day that is left. */
export function splitDay(seconds: number, nanos: number): DayAndTime {
  const carry = Math.floor(nanos / 1e9);
  const whole = seconds + carry;
  const day = Math.floor(whole / 86_400);
  return { day, nanoOfDay: (whole - day * 86_400) * 1e9 + nanos - carry * 1e9 };
}

export function isWholeMinutes({ integralAmount, fractionalAmount }: Shift): boolean {
  return integralAmount % 60 === 0 && fractionalAmount === 0;
}
