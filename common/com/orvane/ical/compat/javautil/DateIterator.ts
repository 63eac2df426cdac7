import type { OVCalendar } from '#task/OVCalendar.ts';

/** The dates of a repeating task or event in their order. */
export interface DateIterator {
  hasNext(): boolean;
  next(): OVCalendar;
  /** Does nothing. */
  remove(): void;
  /** Passes over the dates before `newStartUtc`. */
  advanceTo(newStartUtc?: OVCalendar | null): void;
}

export interface DateIterable {
  iterator(): DateIterator;
}
