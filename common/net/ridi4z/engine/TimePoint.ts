import { ArithmeticException, IllegalArgumentException } from '#core/errors.ts';
import type { Int64 } from '#core/Int64.ts';
import { negateLong } from '../base/longs.ts';
import { ChronoEntity } from './ChronoEntity.ts';
import type { ChronoUnit } from './ChronoUnit.ts';
import type { TimeAxis } from './TimeAxis.ts';
import type { TimeMetric } from './TimeMetric.ts';
import type { TimeSpan } from './TimeSpan.ts';

/** A value on a time axis: moved by amounts of units or by spans, and measured against other values. */
export abstract class TimePoint<T extends TimePoint<T>> extends ChronoEntity<T> {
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
    return withinAxis(() => {
      if (typeof by === 'object') return by.addTo(context);
      return by === 0
        ? context
        : this.getChronology()
            .getRule(unit as ChronoUnit)
            .addTo(context, by);
    });
  }

  minus(timeSpan: TimeSpan): T;
  minus(amount: Int64, unit: ChronoUnit): T;
  minus(by: TimeSpan | Int64, unit?: ChronoUnit): T {
    if (typeof by === 'object') return withinAxis(() => by.subtractFrom(this.getContext()));
    return this.plus(negateLong(by), unit as ChronoUnit);
  }

  /** Whole units from here to the end, negative when the end is earlier. */
  until(end: T, unit: ChronoUnit): Int64;
  until<S extends TimeSpan>(end: T, metric: TimeMetric<S>): S;
  until(end: T, by: ChronoUnit | TimeMetric<TimeSpan>): Int64 | TimeSpan {
    const context = this.getContext();
    return 'getLength' in by ? this.getChronology().getRule(by).between(context, end) : by.between(context, end);
  }
}

/** What leaves the axis is refused as an argument further down; here it is the result that is wrong. */
function withinAxis<T>(move: () => T): T {
  try {
    return move();
  } catch (failure) {
    if (!(failure instanceof IllegalArgumentException)) throw failure;
    throw new ArithmeticException('Result beyond boundaries of time axis.');
  }
}
