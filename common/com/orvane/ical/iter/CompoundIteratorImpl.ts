import { NoSuchElementException, UnsupportedOperationException } from '#core/errors.ts';
import type { DateValue } from '../values/DateValue.ts';
import { DateValueComparison } from './DateValueComparison.ts';
import type { RecurrenceIterator } from './RecurrenceIterator.ts';

/** So many excluded dates in a row, and the set counts as ended: its exclusions may well remove everything. */
const MAX_EXCLUDED = 100_000;

/** One source and the date it stands at. */
class Source {
  head: DateValue | null = null;
  /** Beyond every date once the source has ended. */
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

/** Merges the included dates, each once, and leaves out the excluded ones. */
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
    this.leave(source.key);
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

  /** The source of the next date that isn't excluded. */
  private findPending(): Source | null {
    for (let excluded = 0; excluded <= MAX_EXCLUDED; excluded++) {
      let first: Source | undefined;
      for (const source of this.inclusions) if (!first || source.key < first.key) first = source;
      if (!first?.head) return null;
      const { head, key } = first;
      if (!this.exclusions.some((source) => source.advanceTo(head, key).key === key)) return first;
      this.leave(key);
    }
    this.inclusions = [];
    return null;
  }

  /** Moves on every source that stands at this date. */
  private leave(key: number): void {
    this.pending = null;
    for (const source of this.inclusions) if (source.key === key) source.shift();
  }
}
