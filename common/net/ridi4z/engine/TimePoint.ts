import { ArithmeticException, IllegalArgumentException } from '#core/errors.ts';
import type { Int64 } from '#core/Int64.ts';
import { required } from '#core/required.ts';
import { negateLong, wholeNumber } from '../base/longs.ts';
import { ChronoEntity } from './ChronoEntity.ts';
import type { ChronoUnit } from './ChronoUnit.ts';
import type { Temporal } from './Temporal.ts';
import type { TimeAxis } from './TimeAxis.ts';
import type { TimeMetric } from './TimeMetric.ts';
import type { TimeSpan } from './TimeSpan.ts';

/** The base class of values on a time axis. It adds and subtracts units and time spans, and measures distances. */
export abstract class TimePoint<T extends TimePoint<T>> extends ChronoEntity<T> implements Temporal<T> {
  abstract override getChronology(): TimeAxis<T>;
  abstract compareTo(other: T): number;

  static min<T extends TimePoint<T>>(first: T, second: T): T {
    return first.compareTo(second) > 0 ? second : first;
  }

  static max<T extends TimePoint<T>>(first: T, second: T): T {
    return first.compareTo(second) > 0 ? first : second;
  }

  plus(timeSpan: TimeSpan): T;
  plus(amount: Int64, unit: ChronoUnit): T;
  plus(by: TimeSpan | Int64, unit?: ChronoUnit): T {
    const context = this.getContext();
    const amount = typeof by === 'object' ? by : wholeNumber(by);
    try {
      if (typeof amount === 'object') return amount.addTo(context);
      const checkedUnit = required(unit, 'Missing unit.');
      return amount === 0 ? context : this.move(amount, checkedUnit);
    } catch (error) {
      throw toRangeError(error);
    }
  }

  minus(timeSpan: TimeSpan): T;
  minus(amount: Int64, unit: ChronoUnit): T;
  minus(by: TimeSpan | Int64, unit?: ChronoUnit): T {
    if (typeof by !== 'object') return this.plus(negateLong(by), unit as ChronoUnit);
    try {
      return by.subtractFrom(this.getContext());
    } catch (error) {
      throw toRangeError(error);
    }
  }

  /** Returns the number of whole units from this value to `end`, negative if `end` is earlier. */
  until(end: T, unit: ChronoUnit): Int64;
  until<S extends TimeSpan>(end: T, metric: TimeMetric<S>): S;
  until(end: T, by: ChronoUnit | TimeMetric<TimeSpan>): Int64 | TimeSpan {
    const context = this.getContext();
    return 'getLength' in by ? this.getChronology().getRule(by).between(context, end) : by.between(context, end);
  }

  isAfter(other: T): boolean {
    return this.compareTo(other) > 0;
  }

  isBefore(other: T): boolean {
    return this.compareTo(other) < 0;
  }

  isSimultaneous(other: T): boolean {
    return this.compareTo(other) === 0;
  }

  /** Implements `plus` for a non-zero amount. Override it to add a fast path. */
  protected move(amount: Int64, unit: ChronoUnit): T {
    return this.getChronology().getRule(unit).addTo(this.getContext(), amount);
  }
}

/**
 * Rules report an out-of-range result as an `IllegalArgumentException`. Callers get an `ArithmeticException` instead.
 */
function toRangeError(error: unknown): unknown {
  if (!(error instanceof IllegalArgumentException)) return error;
  return new ArithmeticException('Result beyond boundaries of time axis.');
}
