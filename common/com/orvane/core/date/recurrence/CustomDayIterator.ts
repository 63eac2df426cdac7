import { isDate } from '#core/gregorian.ts';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { OVCalendar } from '#task/OVCalendar.ts';
import { LookaheadIterator } from './internal/LookaheadIterator.ts';
import type { OrvRRule } from './OrvRRule.ts';

/** Yields the start, then each later date of a custom-date rule once, in GMT at the start's time of day. */
export class CustomDayIterator extends LookaheadIterator {
  /** Descending, so that the next date is the last element. */
  private readonly remaining: OVCalendar[] = [];

  constructor(startDate: OVCalendar, rrule: OrvRRule) {
    super(startDate);
    const { hour, minute, second } = startDate;
    const gmt = CalendarWrapperUtils.getGMTTimeZoneId();
    let previous = startDate;
    for (const listed of rrule.getCustomDateSorted()) {
      const date = new OVCalendar(listed.year(), listed.month() - 1, listed.day(), hour, minute, second, 0, gmt);
      if (!isDate(date.year, date.month + 1, date.day) || date.dateInt <= previous.dateInt) continue;
      this.remaining.push(date);
      previous = date;
    }
    this.remaining.reverse();
  }

  protected findNext(): OVCalendar | null {
    return this.remaining.pop() ?? null;
  }
}
