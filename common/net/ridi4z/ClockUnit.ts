import { Enumeration } from '#core/Enumeration.ts';
import { type Int64, truncDiv } from '#core/Int64.ts';
import { addLong, multiplyLong, negateLong } from './base/longs.ts';
import type { TimePoint } from './engine/TimePoint.ts';
import type { TimeSpan } from './engine/TimeSpan.ts';
import type { IsoTimeUnit } from './IsoUnit.ts';

/** The units of a time of day, longest first. The symbols of the last three are their number of decimal places. */
export class ClockUnit extends Enumeration implements IsoTimeUnit {
  static readonly typeName = 'net.ridi4z.ClockUnit';
  static readonly HOURS = new ClockUnit('HOURS', 0, 'H', 3600e9);
  static readonly MINUTES = new ClockUnit('MINUTES', 1, 'M', 60e9);
  static readonly SECONDS = new ClockUnit('SECONDS', 2, 'S', 1e9);
  static readonly MILLIS = new ClockUnit('MILLIS', 3, '3', 1e6);
  static readonly MICROS = new ClockUnit('MICROS', 4, '6', 1e3);
  static readonly NANOS = new ClockUnit('NANOS', 5, '9', 1);

  private constructor(
    name: string,
    ordinal: number,
    private readonly symbol: string,
    /** The length in nanoseconds. */
    readonly nanos: number,
  ) {
    super(name, ordinal);
  }

  getSymbol(): string {
    return this.symbol;
  }

  getLength(): number {
    return this.nanos / 1e9;
  }

  isCalendrical(): boolean {
    return false;
  }

  between<T extends TimePoint<T>>(start: T, end: T): Int64 {
    return start.until(end, this);
  }

  /** Converts an amount from `sourceUnit` to this unit, truncating toward zero. */
  convert(amount: Int64, sourceUnit: ClockUnit): Int64;
  /** Converts a span to this unit. The span must contain only clock units. */
  convert(span: TimeSpan): Int64;
  convert(from: Int64 | TimeSpan, { nanos }: ClockUnit = this): Int64 {
    if (typeof from === 'object') return this.convertSpan(from);
    return nanos < this.nanos ? truncDiv(from, this.nanos / nanos) : multiplyLong(from, nanos / this.nanos);
  }

  private convertSpan(span: TimeSpan): Int64 {
    const items = span.getTotalLength();
    const finest = items.at(-1)?.unit as ClockUnit | undefined;
    if (!finest) return 0;
    const total = items.reduce<Int64>(
      (sum, { amount, unit }) => addLong(sum, finest.convert(amount, unit as ClockUnit)),
      0,
    );
    return this.convert(span.isNegative() ? negateLong(total) : total, finest);
  }
}
