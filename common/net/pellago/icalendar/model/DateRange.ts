import { IllegalArgumentException } from '#core/errors.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import type { ICalDate } from './dateValues.ts';

/** A range that includes both ends. Dates are compared by instant, regardless of their zones. */
export class DateRange {
  static readonly INCLUSIVE_START = 1;
  static readonly INCLUSIVE_END = 2;

  constructor(
    readonly rangeStart: ICalDate,
    readonly rangeEnd: ICalDate,
  ) {
    if (!rangeStart) throw new IllegalArgumentException('Range start is null');
    if (!rangeEnd) throw new IllegalArgumentException('Range end is null');
    if (rangeEnd.before(rangeStart)) throw new IllegalArgumentException('Range start must be before range end');
  }

  /** `inclusiveMask` says which ends are included. */
  includes(date: OVCalendar | null, inclusiveMask = DateRange.INCLUSIVE_START | DateRange.INCLUSIVE_END): boolean {
    if (!date) return false;
    const [start, end] = instantsOf(this);
    const instant = date.getTimeInMillis();
    return (
      (inclusiveMask & DateRange.INCLUSIVE_START ? start <= instant : start < instant) &&
      (inclusiveMask & DateRange.INCLUSIVE_END ? instant <= end : instant < end)
    );
  }

  before(range: DateRange): boolean {
    return this.rangeEnd.before(range.rangeStart);
  }

  after(range: DateRange): boolean {
    return this.rangeStart.after(range.rangeEnd);
  }

  /**
   * Ranges that only touch don't intersect. An empty range intersects a range that starts at it, but not one that ends
   * at it.
   */
  intersects(range: DateRange): boolean {
    const [start, end] = instantsOf(this);
    const [otherStart, otherEnd] = instantsOf(range);
    return (otherStart <= start && start < otherEnd) || (start <= otherStart && otherStart < end);
  }

  adjacent(range: DateRange): boolean {
    const [start, end] = instantsOf(this);
    const [otherStart, otherEnd] = instantsOf(range);
    return start === otherEnd || end === otherStart;
  }

  contains(range: DateRange): boolean {
    return this.includes(range.rangeStart) && this.includes(range.rangeEnd);
  }
}

function instantsOf({ rangeStart, rangeEnd }: DateRange): [number, number] {
  return [rangeStart.getTimeInMillis(), rangeEnd.getTimeInMillis()];
}
