import { NoSuchElementException, UnsupportedOperationException } from '#core/errors.ts';
import type { DateValue } from '../values/DateValue.ts';
import { DateValueComparison } from './DateValueComparison.ts';
import type { RecurrenceIterator } from './RecurrenceIterator.ts';

/** Iteration ends after this many consecutive excluded dates, because the exclusions may cover every date. */
const MAX_EXCLUDED = 100_000;

/** An iterator with one date of lookahead. */
class Source {
  head: DateValue | null = null;
  /** The sort key of `head`, or Infinity once the iterator is exhausted. */
  key = 0;

  constructor(private readonly dates: RecurrenceIterator) {
    this.shift();
  }

  shift(): void {
    this.head = this.dates.hasNext() ? this.dates.next() : null;
    this.key = this.head ? DateValueComparison.comparable(this.head) : Number.POSITIVE_INFINITY;
  }

  advanceTo(date: DateValue, key: number): this {
    if (this.key < key) {
      this.dates.advanceTo(date);
      this.shift();
    }
    return this;
  }
}

/** Merges the included iterators in order, dropping duplicates and excluded dates. */
export class CompoundIteratorImpl implements RecurrenceIterator {
  private inclusions: readonly Source[];
  private readonly exclusions: readonly Source[];
  private pending: Source | null = null;

  constructor(inclusions: readonly RecurrenceIterator[], exclusions: readonly RecurrenceIterator[]) {
    this.inclusions = inclusions.map((dates) => new Source(dates));
    this.exclusions = exclusions.map((dates) => new Source(dates));
  }

  hasNext(): boolean {
    this.pending ??= this.findPending();
    return this.pending !== null;
  }

  next(): DateValue {
    const source = this.pending ?? this.findPending();
    const date = source?.head;
    if (!source || !date) throw new NoSuchElementException('NoSuchElementException');
    this.consume(source.key);
    return date;
  }

  remove(): never {
    throw new UnsupportedOperationException('UnsupportedOperationException');
  }

  advanceTo(newStartUtc: DateValue): void {
    const key = DateValueComparison.comparable(newStartUtc);
    for (const source of this.inclusions) source.advanceTo(newStartUtc, key);
    this.pending = null;
  }

  /** Returns the source whose head is the next date that isn't excluded, or null at the end. */
  private findPending(): Source | null {
    for (let excluded = 0; excluded <= MAX_EXCLUDED; excluded++) {
      let earliest: Source | undefined;
      for (const source of this.inclusions) if (!earliest || source.key < earliest.key) earliest = source;
      if (!earliest?.head) return null;
      const { head, key } = earliest;
      if (!this.exclusions.some((source) => source.advanceTo(head, key).key === key)) return earliest;
      this.consume(key);
    }
    this.inclusions = [];
    return null;
  }

  /** Advances every included source whose head has this key. */
  private consume(key: number): void {
    this.pending = null;
    for (const source of this.inclusions) if (source.key === key) source.shift();
  }
}
