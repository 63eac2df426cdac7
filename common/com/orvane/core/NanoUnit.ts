import { Enumeration } from './Enumeration.ts';
import { type Int64, MAX_INT64, MIN_INT64, toInt64, truncDiv } from './Int64.ts';

/**
 * A time unit defined by its length in nanoseconds. Conversions truncate toward zero and clamp to the 64-bit range.
 * @internal
 */
export abstract class NanoUnit extends Enumeration {
  protected constructor(
    name: string,
    ordinal: number,
    protected readonly nanos: number,
  ) {
    super(name, ordinal);
  }

  toNanos = (d: Int64): Int64 => scaled(d, this.nanos, 1);
  toMicros = (d: Int64): Int64 => scaled(d, this.nanos, 1e3);
  toMillis = (d: Int64): Int64 => scaled(d, this.nanos, 1e6);
  toSeconds = (d: Int64): Int64 => scaled(d, this.nanos, 1e9);
  toMinutes = (d: Int64): Int64 => scaled(d, this.nanos, 60e9);
  toHours = (d: Int64): Int64 => scaled(d, this.nanos, 3600e9);
  toDays = (d: Int64): Int64 => scaled(d, this.nanos, 86400e9);

  /** Converts `d` from `unit` to this unit. */
  convert(d: Int64, unit: this): Int64 {
    return scaled(d, unit.nanos, this.nanos);
  }
}

function scaled(amount: Int64, from: number, to: number): Int64 {
  if (from <= to) return truncDiv(amount, to / from);
  const ratio = from / to;
  const product = typeof amount === 'number' ? amount * ratio : Number.NaN;
  if (Number.isSafeInteger(product)) return product + 0; // `+ 0` turns -0 into 0.
  const exact = BigInt(amount) * BigInt(ratio);
  return toInt64(exact > MAX_INT64 ? MAX_INT64 : exact < MIN_INT64 ? MIN_INT64 : exact);
}
