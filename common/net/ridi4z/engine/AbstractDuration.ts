import { isEqual } from '#core/comparing.ts';
import type { Int64 } from '#core/Int64.ts';
import { addLong, multiplyLong, negateLong } from '../base/longs.ts';
import type { ChronoUnit } from './ChronoUnit.ts';
import { conversionFactor } from './conversionFactor.ts';
import type { TimeAxis } from './TimeAxis.ts';
import type { TimePoint } from './TimePoint.ts';
import { type Item, TimeSpan } from './TimeSpan.ts';

/** The base class of durations. A subclass supplies the items and the sign, and the rest is derived from them. */
export abstract class AbstractDuration implements TimeSpan {
  abstract getTotalLength(): readonly Item[];
  abstract isNegative(): boolean;

  contains(unit: ChronoUnit): boolean {
    return this.getPartialAmount(unit) > 0;
  }

  getPartialAmount(unit: ChronoUnit): Int64 {
    return this.getTotalLength().find((item) => isEqual(item.unit, unit))?.amount ?? 0;
  }

  isPositive(): boolean {
    return !this.isNegative() && !this.isEmpty();
  }

  isEmpty(): boolean {
    return this.getTotalLength().every(({ amount }) => amount === 0);
  }

  addTo<T extends TimePoint<T>>(timepoint: T): T {
    return this.move(timepoint, !this.isNegative());
  }

  subtractFrom<T extends TimePoint<T>>(timepoint: T): T {
    return this.move(timepoint, this.isNegative());
  }

  /** Returns a string such as "-P3{MONTHS},2{DAYS}". */
  toString(): string {
    if (this.isEmpty()) return 'PT0S';
    const items = this.getTotalLength().map(({ amount, unit }) => `${amount}{${unit}}`);
    return `${this.isNegative() ? '-' : ''}P${items.join(',')}`;
  }

  /**
   * Convertible units are merged and added in one step: a year and a month are added as 13 months, so that the day is
   * not clamped to the end of a short month in between. Longer units are added first and subtracted last.
   */
  private move<T extends TimePoint<T>>(timepoint: T, forward: boolean): T {
    const axis = timepoint.getChronology();
    const items = this.getTotalLength();
    const steps: Item[] = [];
    for (const item of forward ? items : items.toReversed()) {
      const last = steps.at(-1);
      const merged = last && (forward ? mergeItems(axis, last, item) : mergeItems(axis, item, last));
      if (merged) steps[steps.length - 1] = merged;
      else steps.push(item);
    }
    return steps.reduce(
      (moved, { amount, unit }) => moved.plus(forward ? amount : negateLong(amount), unit),
      timepoint,
    );
  }
}

/**
 * Merges two items into one of the shorter unit. Returns null if the units don't convert or the amount is too large.
 */
function mergeItems<T extends TimePoint<T>>(axis: TimeAxis<T>, longer: Item, shorter: Item): Item | null {
  const factor = conversionFactor(axis, longer.unit, shorter.unit);
  if (factor === 0 || longer.amount >= 2 ** 31 - 1) return null;
  return TimeSpan.Item.of(addLong(shorter.amount, multiplyLong(longer.amount, factor)), shorter.unit);
}
