/*
 * Gives each unit a fixed length in nanoseconds, from which its length in seconds is derived.
 */
import { NanoUnit } from '#core/NanoUnit.ts';
import type { ChronoUnit } from '../engine/ChronoUnit.ts';

/** The units of `Moment`, shortest first. They ignore leap seconds. */
export class TimeUnit extends NanoUnit implements ChronoUnit {
  static readonly typeName = 'net.ridi4z.custom.TimeUnit';
  static readonly NANOSECONDS = new TimeUnit('NANOSECONDS', 0, 1);
  static readonly MICROSECONDS = new TimeUnit('MICROSECONDS', 1, 1e3);
  static readonly MILLISECONDS = new TimeUnit('MILLISECONDS', 2, 1e6);
  static readonly SECONDS = new TimeUnit('SECONDS', 3, 1e9);
  static readonly MINUTES = new TimeUnit('MINUTES', 4, 60e9);
  static readonly HOURS = new TimeUnit('HOURS', 5, 3600e9);
  /**
   * A day is a fixed 24 * 3600e9 nanoseconds, even where local clocks change.
   */
  static readonly DAYS = new TimeUnit('DAYS', 6, 86400e9);

  /**
   * The result is in seconds and can be fractional: MILLISECONDS gives 1e6 / 1e9 = 0.001, DAYS
   * gives 86400.
   */
  getLength(): number {
    return this.nanos / 1e9;
  }

  isCalendrical(): boolean {
    return this === TimeUnit.DAYS;
  }
}
