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

/** The host's clock, which has milliseconds, as nanoseconds since 1970-01-01. */
const ticks: TickProvider = {
  getPlatform: () => '',
  getNanos: () => multiply(CalendarWrapperUtils.currentTimeMillis(), 1e6),
};

/** The current instant: `SystemClock.currentMoment()`. It stands still while the host has frozen the library's clock. */
export class SystemClock implements TimeSource {
  private static readonly instance = once(() => new SystemClock(null));
  private static readonly monotonic = once(() => new SystemClock(0).recalibrated());

  private constructor(
    /**
     * What a monotonic clock adds to the ticks, in nanoseconds, to have those since 1972-01-01 with leap seconds. The
     * others ask for the host's time each time anew and have null.
     */
    private readonly offset: Int64 | null,
  ) {}

  static get INSTANCE(): SystemClock {
    return SystemClock.instance();
  }

  /** Keeps the count of leap seconds that it began with. */
  static get MONOTONIC(): SystemClock {
    return SystemClock.monotonic();
  }

  static currentMoment(): Moment {
    return SystemClock.INSTANCE.currentTime();
  }

  /** In the host's zone as it was at the start. */
  static inLocalView(): ZonalClock {
    return ZonalClock.ofSystem();
  }

  /** In whatever zone the host is. */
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

  /** Since 1972-01-01, with leap seconds. */
  realTimeInMicros(): Int64 {
    const { elapsedTimeUTC, nanosecond } = this.currentTime();
    return add(multiply(elapsedTimeUTC, 1e6), Math.floor(nanosecond / 1e3));
  }

  /** A clock of the same kind that is set by the host's time again. */
  recalibrated(): SystemClock {
    return this.synchronizedWith(SystemClock.INSTANCE);
  }

  /** A clock of the same kind that is set by another one. Only monotonic ones can be set. */
  synchronizedWith(clock: TimeSource): SystemClock {
    if (this.offset === null) return this;
    const { elapsedTimeUTC, nanosecond } = Moment.from(clock.currentTime());
    const nanos = add(multiply(elapsedTimeUTC, 1e9), nanosecond);
    return new SystemClock(subtract(nanos, ticks.getNanos()));
  }
}
