import type { MutableIterator } from '#core/MutableIterator.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';

/** Iterates over the occurrences of a repeating task or event in chronological order. `remove` is a no-op. */
export interface DateIterator extends MutableIterator<OVCalendar> {
  /** Skips the occurrences before `newStartUtc`. */
  advanceTo(newStartUtc?: OVCalendar | null): void;
}

export interface DateIterable {
  iterator(): DateIterator;
}
