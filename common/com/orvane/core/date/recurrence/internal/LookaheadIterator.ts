import { NoSuchElementException } from '#core/errors.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';

/** An iterator that computes its next date lazily and caches it until `next` returns it. */
export abstract class LookaheadIterator {
  protected constructor(private pending: OVCalendar | null = null) {}

  /** Computes the date after the last one computed; null if there is none. */
  protected abstract findNext(): OVCalendar | null;

  hasNext(): boolean {
    this.pending ??= this.findNext();
    return this.pending !== null;
  }

  next(): OVCalendar {
    const date = this.pending ?? this.findNext();
    if (!date) throw new NoSuchElementException('NoSuchElementException');
    this.pending = null;
    return date;
  }
}
