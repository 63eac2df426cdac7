import { Enumeration } from '#core/Enumeration.ts';
import { type Int64, MAX_INT64, MIN_INT64, toInt64 } from '#core/Int64.ts';

/** A unit of time from nanoseconds to days. Amounts that grow beyond 64 bits stop at the limit. */
export class TimeUnit extends Enumeration {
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

  private constructor(
    name: string,
    ordinal: number,
    private readonly nanos: number,
  ) {
    super(name, ordinal);
  }

  toNanos = (d: Int64): Int64 => TimeUnit.NANOSECONDS.convert(d, this);
  toMicros = (d: Int64): Int64 => TimeUnit.MICROSECONDS.convert(d, this);
  toMillis = (d: Int64): Int64 => TimeUnit.MILLISECONDS.convert(d, this);
  toSeconds = (d: Int64): Int64 => TimeUnit.SECONDS.convert(d, this);
  toMinutes = (d: Int64): Int64 => TimeUnit.MINUTES.convert(d, this);
  toHours = (d: Int64): Int64 => TimeUnit.HOURS.convert(d, this);
  toDays = (d: Int64): Int64 => TimeUnit.DAYS.convert(d, this);

  /** An amount of another unit in this one, cut toward zero. */
  convert(d: Int64, unit: TimeUnit): Int64 {
    if (unit.nanos <= this.nanos) return toInt64(BigInt(d) / BigInt(this.nanos / unit.nanos));
    const amount = BigInt(d) * BigInt(unit.nanos / this.nanos);
    return toInt64(amount > MAX_INT64 ? MAX_INT64 : amount < MIN_INT64 ? MIN_INT64 : amount);
  }

  /** The nanoseconds of an amount beyond its `m` whole milliseconds; only units finer than those have any. */
  excessNanos(d: Int64, m: Int64): number {
    if (this.nanos >= TimeUnit.C2) return 0;
    return Number(BigInt.asIntN(32, BigInt(d) * BigInt(this.nanos) - BigInt(m) * 1_000_000n));
  }
}
