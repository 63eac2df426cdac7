import { add, floorDiv, floorMod, type Int64, multiply, subtract } from '#core/Int64.ts';
import { once } from '#core/once.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import type { TimeSource } from './base/TimeSource.ts';
import { Moment } from './Moment.ts';
import type { TickProvider } from './scale/TickProvider.ts';
import { TimeScale } from './scale/TimeScale.ts';
import { Timezone } from './tz/Timezone.ts';
import type { TZID } from './tz/TZID.ts';
import { ZonalClock } from './ZonalClock.ts';

/** The host's clock as nanoseconds since 1970-01-01. Its resolution is one millisecond. */
const ticks: TickProvider = {
  getPlatform: () => '',
  getNanos: () => multiply(CalendarWrapperUtils.currentTimeMillis(), 1e6),
};

/** The system clock: `SystemClock.currentMoment()`. It doesn't advance while the host has frozen the library's time. */
export class SystemClock implements TimeSource {
  private static readonly instance = once(() => new SystemClock(null));
  private static readonly monotonic = once(() => new SystemClock(0).recalibrated());

  private constructor(
    /**
     * For a monotonic clock, the nanoseconds to add to the ticks to get UTC time (since 1972-01-01, with leap seconds).
     * Null for the standard clock, which returns the host's time unchanged.
     */
    private readonly offset: Int64 | null,
  ) {}

  static get INSTANCE(): SystemClock {
    return SystemClock.instance();
  }

  /** A clock that is calibrated once, so that it doesn't jump at later leap seconds. */
  static get MONOTONIC(): SystemClock {
    return SystemClock.monotonic();
  }

  static currentMoment(): Moment {
    return SystemClock.INSTANCE.currentTime();
  }

  /** Returns a clock in the system zone, which is cached on first use. */
  static inLocalView(): ZonalClock {
    return ZonalClock.ofSystem();
  }

  /** Returns a clock that follows the host's current zone. */
  static inPlatformView(): ZonalClock {
    return new ZonalClock(SystemClock.INSTANCE, Timezone.ofPlatform());
  }

  static inZonalView(tzid: TZID | string): ZonalClock {
    return new ZonalClock(SystemClock.INSTANCE, tzid);
  }

  currentTime(): Moment {
    if (this.offset === null) {
      const millis = CalendarWrapperUtils.currentTimeMillis();
      const seconds = Math.floor(millis / 1e3);
      return Moment.of(seconds, (millis - seconds * 1e3) * 1e6, TimeScale.POSIX);
    }
    const nanos = add(ticks.getNanos(), this.offset);
    return Moment.of(floorDiv(nanos, 1e9), Number(floorMod(nanos, 1e9)), TimeScale.UTC);
  }

  currentTimeInMillis(): Int64 {
    const { exactPosixTime, nanosecond } = this.currentTime();
    return add(multiply(exactPosixTime, 1e3), Math.floor(nanosecond / 1e6));
  }

  currentTimeInMicros(): Int64 {
    const { exactPosixTime, nanosecond } = this.currentTime();
    return add(multiply(exactPosixTime, 1e6), Math.floor(nanosecond / 1e3));
  }

  /** Returns the microseconds since 1972-01-01, including leap seconds. */
  realTimeInMicros(): Int64 {
    const { elapsedTimeUTC, nanosecond } = this.currentTime();
    return add(multiply(elapsedTimeUTC, 1e6), Math.floor(nanosecond / 1e3));
  }

  /** Returns a clock of the same kind, synchronized with the host's time again. */
  recalibrated(): SystemClock {
    return this.synchronizedWith(SystemClock.INSTANCE);
  }

  /** Returns a monotonic clock that is synchronized with `clock`. The standard clock returns itself. */
  synchronizedWith(clock: TimeSource): SystemClock {
    if (this.offset === null) return this;
    const { elapsedTimeUTC, nanosecond } = Moment.from(clock.currentTime());
    const nanos = add(multiply(elapsedTimeUTC, 1e9), nanosecond);
    return new SystemClock(subtract(nanos, ticks.getNanos()));
  }
}
