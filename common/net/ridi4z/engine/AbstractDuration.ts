import { isEqual } from '#core/comparing.ts';
import type { Int64 } from '#core/Int64.ts';
import { addLong, multiplyLong, negateLong } from '../base/longs.ts';
import type { ChronoUnit } from './ChronoUnit.ts';
import { conversionFactor } from './conversionFactor.ts';
import type { TimeAxis } from './TimeAxis.ts';
import type { TimePoint } from './TimePoint.ts';
import { type Item, TimeSpan } from './TimeSpan.ts';

/** A time span that knows its items and its sign, and all else by them. */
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

  /** "-P3{MONTHS},2{DAYS}" */
  toString(): string {
    if (this.isEmpty()) return 'PT0S';
    const items = this.getTotalLength().map(({ amount, unit }) => `${amount}{${unit}}`);
    return `${this.isNegative() ? '-' : ''}P${items.join(',')}`;
  }

  /**
   * Units that convert into each other move the point together: a year and a month are 13 months, so that no day is
   * lost at the end of a short month in between. Long units go first, and last on the way back.
   */
  private move<T extends TimePoint<T>>(timepoint: T, forward: boolean): T {
    const axis = timepoint.getChronology();
    const items = this.getTotalLength();
    const steps: Item[] = [];
    for (const item of forward ? items : items.toReversed()) {
      const last = steps.at(-1);
      const joined = last && (forward ? join(axis, last, item) : join(axis, item, last));
      if (joined) steps[steps.length - 1] = joined;
      else steps.push(item);
    }
    return steps.reduce(
      (moved, { amount, unit }) => moved.plus(forward ? amount : negateLong(amount), unit),
      timepoint,
    );
  }
}

/** Both in the unit of the shorter one, or null where that can't be. */
function join<T extends TimePoint<T>>(axis: TimeAxis<T>, longer: Item, shorter: Item): Item | null {
  const factor = conversionFactor(axis, longer.unit, shorter.unit);
  if (factor === 0 || longer.amount >= 2 ** 31 - 1) return null;
  return TimeSpan.Item.of(addLong(shorter.amount, multiplyLong(longer.amount, factor)), shorter.unit);
}
