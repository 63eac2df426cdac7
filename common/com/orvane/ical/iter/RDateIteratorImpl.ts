/*
 * Walks a private copy of the dates with one index, which `next` and `advanceTo` share and only
 * move forward, so a skipped date can't come back.
 */
import { GeneralException, NoSuchElementException, UnsupportedOperationException } from '#core/errors.ts';
import type { DateValue } from '../values/DateValue.ts';
import type { RecurrenceIterator } from './RecurrenceIterator.ts';

/** Iterates over an array of dates, which must be sorted. */
export class RDateIteratorImpl implements RecurrenceIterator {
  private i = 0;
  private readonly datesUtc: readonly DateValue[];

  constructor(datesUtc: readonly DateValue[]) {
    // The first date has no predecessor and is compared with itself. Equal neighbours are
    // accepted, so duplicates are returned as often as they occur.
    const isOutOfOrder = (date: DateValue, i: number) => date.compareTo(datesUtc[i - 1] ?? date) < 0;
    if (datesUtc.some(isOutOfOrder)) throw new GeneralException('assert fail');
    this.datesUtc = [...datesUtc];
  }

  hasNext(): boolean {
    return this.i < this.datesUtc.length;
  }

  next(): DateValue {
    const date = this.datesUtc[this.i];
    if (!date) throw new NoSuchElementException('NoSuchElementException');
    this.i++;
    return date;
  }

  remove(): never {
    throw new UnsupportedOperationException('UnsupportedOperationException');
  }

  advanceTo(newStartUtc: DateValue): void {
    while (this.datesUtc[this.i]?.compareTo(newStartUtc) === -1) this.i++;
  }
}
