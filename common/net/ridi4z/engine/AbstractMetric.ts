import { isEqual } from '#core/comparing.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { type Int64, multiply, subtract, truncDiv } from '#core/Int64.ts';
import type { ChronoUnit } from './ChronoUnit.ts';
import { conversionFactor } from './conversionFactor.ts';
import type { TimeAxis } from './TimeAxis.ts';
import type { TimeMetric } from './TimeMetric.ts';
import type { TimePoint } from './TimePoint.ts';
import { type Item, TimeSpan } from './TimeSpan.ts';

/**
 * Measures in several units: whole years first, then whole months of what is left, and so on. Added to the earlier
 * point, the span leads to the later one, as far as the shortest unit reaches.
 */
export abstract class AbstractMetric<S extends TimeSpan> implements TimeMetric<S> {
  /** Longest first. */
  private readonly units: readonly ChronoUnit[];

  constructor(...units: readonly ChronoUnit[]) {
    if (units.length === 0) throw new IllegalArgumentException('Missing units.');
    const duplicate = units.find((unit, i) => units.slice(0, i).some((other) => isEqual(other, unit)));
    if (duplicate) throw new IllegalArgumentException(`Duplicate unit: ${duplicate}`);
    this.units = units.toSorted((first, second) => this.compare(first, second));
  }

  /** The longer unit first. */
  compare(first: ChronoUnit, second: ChronoUnit): number {
    return second.getLength() - first.getLength();
  }

  between<T extends TimePoint<T>>(start: T, end: T): S {
    const isNegative = start.compareTo(end) > 0;
    return this.createTimeSpan(isNegative ? this.measure(end, start) : this.measure(start, end), isNegative);
  }

  protected abstract createTimeSpan(items: readonly Item[], negative: boolean): S;

  /** Units that convert into each other are counted in the shortest of them, as spans move by them together too. */
  private measure<T extends TimePoint<T>>(start: T, end: T): Item[] {
    const items: Item[] = [];
    const axis = start.getChronology();
    let from = start;
    for (const group of this.groups(axis)) {
      const shortest = group.at(-1) as ChronoUnit;
      let rest: Int64 = from.until(end, shortest);
      from = from.plus(rest, shortest);
      for (const unit of group) {
        const factor = Math.round(axis.getLength(unit) / axis.getLength(shortest));
        const amount = truncDiv(rest, factor);
        rest = subtract(rest, multiply(amount, factor));
        if (amount > 0) items.push(TimeSpan.Item.of(amount, unit));
      }
    }
    return items;
  }

  private groups<T extends TimePoint<T>>(axis: TimeAxis<T>): readonly ChronoUnit[][] {
    const groups: ChronoUnit[][] = [];
    for (const unit of this.units) {
      const longest = groups.at(-1)?.[0];
      if (longest && conversionFactor(axis, longest, unit) > 0) groups.at(-1)?.push(unit);
      else groups.push([unit]);
    }
    return groups;
  }
}
