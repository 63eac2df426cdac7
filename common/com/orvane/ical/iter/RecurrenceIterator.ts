import type { MutableIterator } from '#core/MutableIterator.ts';
import type { DateValue } from '../values/DateValue.ts';

/** The dates of a rule or of a whole set of them in their order, in UTC. None can be removed. */
export interface RecurrenceIterator extends MutableIterator<DateValue> {
  /** Passes over the dates before `newStartUtc`; never goes back. */
  advanceTo(newStartUtc: DateValue): void;
}

export interface RecurrenceIterable {
  iterator(): RecurrenceIterator;
}
