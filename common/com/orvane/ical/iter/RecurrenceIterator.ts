import type { DateValue } from '../values/DateValue.ts';

/** The dates of a rule or of a whole set of them in their order, in UTC. */
export interface RecurrenceIterator {
  hasNext(): boolean;
  next(): DateValue;
  /** Not supported. */
  remove(): void;
  /** Passes over the dates before `newStartUtc`; never goes back. */
  advanceTo(newStartUtc: DateValue): void;
}

export interface RecurrenceIterable {
  iterator(): RecurrenceIterator;
}
