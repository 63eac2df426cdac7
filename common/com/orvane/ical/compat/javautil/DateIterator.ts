import type { MutableIterator } from '#core/MutableIterator.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';

/** The dates of a repeating task or event in their order. Removing one does nothing. */
export interface DateIterator extends MutableIterator<OVCalendar> {
  /** Passes over the dates before `newStartUtc`. */
  advanceTo(newStartUtc?: OVCalendar | null): void;
}

export interface DateIterable {
  iterator(): DateIterator;
}
