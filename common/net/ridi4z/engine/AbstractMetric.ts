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
 * Measures a span in several units: whole years first, then whole months of the remainder, and so on. Adding the result
 * to the earlier point gives the later one, to the precision of the shortest unit.
 */
export abstract class AbstractMetric<S extends TimeSpan> implements TimeMetric<S> {
  /** Sorted from the longest unit to the shortest. */
  private readonly units: readonly ChronoUnit[];

  constructor(...units: readonly ChronoUnit[]) {
    if (units.length === 0) throw new IllegalArgumentException('Missing units.');
    const duplicate = units.find((unit, i) => units.slice(0, i).some((other) => isEqual(other, unit)));
    if (duplicate) throw new IllegalArgumentException(`Duplicate unit: ${duplicate}`);
    this.units = units.toSorted((first, second) => this.compare(first, second));
  }

  /** Sorts longer units first. */
  compare(first: ChronoUnit, second: ChronoUnit): number {
    return second.getLength() - first.getLength();
  }

  between<T extends TimePoint<T>>(start: T, end: T): S {
    const isNegative = start.compareTo(end) > 0;
    return this.createTimeSpan(isNegative ? this.measure(end, start) : this.measure(start, end), isNegative);
  }

  protected abstract createTimeSpan(items: readonly Item[], negative: boolean): S;

  /** Convertible units are measured together in the shortest of them, to match how `AbstractDuration` adds them. */
  private measure<T extends TimePoint<T>>(start: T, end: T): Item[] {
    const items: Item[] = [];
    const axis = start.getChronology();
    let from = start;
    for (const group of this.groups(axis)) {
      const shortest = group.at(-1) as ChronoUnit;
      let remainder: Int64 = from.until(end, shortest);
      from = from.plus(remainder, shortest);
      for (const unit of group) {
        const factor = Math.round(axis.getLength(unit) / axis.getLength(shortest));
        const amount = truncDiv(remainder, factor);
        remainder = subtract(remainder, multiply(amount, factor));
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
