import type { MutableIterator } from '#core/MutableIterator.ts';
import type { DateValue } from '../values/DateValue.ts';

/** Iterates in order over the occurrences of a rule or recurrence set, in UTC. `remove` is not supported. */
export interface RecurrenceIterator extends MutableIterator<DateValue> {
  /** Skips the occurrences before `newStartUtc`. Never moves backward. */
  advanceTo(newStartUtc: DateValue): void;
}

export interface RecurrenceIterable {
  iterator(): RecurrenceIterator;
}
