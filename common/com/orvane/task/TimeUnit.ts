import { type Int64, MAX_INT64 } from '#core/Int64.ts';
import { NanoUnit } from '#core/NanoUnit.ts';

/** A unit of time from nanoseconds to days. */
export class TimeUnit extends NanoUnit {
  static readonly typeName = 'com.orvane.task.TimeUnit';
  static readonly C0 = 1;
  static readonly C1 = 1e3;
  static readonly C2 = 1e6;
  static readonly C3 = 1e9;
  static readonly C4 = 60e9;
  static readonly C5 = 3600e9;
  static readonly C6 = 86400e9;
  static readonly MAX = MAX_INT64;

  static readonly NANOSECONDS = new TimeUnit('NANOSECONDS', 0, TimeUnit.C0);
  static readonly MICROSECONDS = new TimeUnit('MICROSECONDS', 1, TimeUnit.C1);
  static readonly MILLISECONDS = new TimeUnit('MILLISECONDS', 2, TimeUnit.C2);
  static readonly SECONDS = new TimeUnit('SECONDS', 3, TimeUnit.C3);
  static readonly MINUTES = new TimeUnit('MINUTES', 4, TimeUnit.C4);
  static readonly HOURS = new TimeUnit('HOURS', 5, TimeUnit.C5);
  static readonly DAYS = new TimeUnit('DAYS', 6, TimeUnit.C6);

  /** Returns the nanoseconds in `d` beyond its `m` whole milliseconds. Always 0 for milliseconds and coarser units. */
  excessNanos(d: Int64, m: Int64): number {
    if (this.nanos >= TimeUnit.C2) return 0;
    return Number(BigInt.asIntN(32, BigInt(d) * BigInt(this.nanos) - BigInt(m) * 1_000_000n));
  }
}
