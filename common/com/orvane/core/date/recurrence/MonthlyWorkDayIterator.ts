import { dateOf, dayOf, monthIn, yearIn } from '#core/gregorian.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { atTimeOf } from './internal/atTimeOf.ts';
import { LookaheadIterator } from './internal/LookaheadIterator.ts';

/** The maximum number of days tested per date, in case the predicate never returns true. */
const MAX_PASSES = 100;
/** A rule with a longer interval, in months, has no dates. */
const MAX_INTERVAL = 12_000;

/**
 * Yields the first or last working day of the start's month, unless it is before the start's day, and then that of
 * every `interval`-th month. Each date has the start's hour, minute and zone.
 */
export class MonthlyWorkDayIterator extends LookaheadIterator {
  static readonly FIRST_DAY = 0;
  static readonly LAST_DAY = 1;

  private readonly start: OVCalendar;
  /** The search begins in the month of this day: the start, then the last date found. Days count from 1970-01-01. */
  private currentDay: number;
  private earliestDay: number;

  constructor(
    startDate: OVCalendar,
    private readonly interval: number,
    private readonly from: number,
    private readonly isOfficialWorkDay: (day: OVCalendar) => boolean,
  ) {
    super();
    this.start = startDate.copy();
    this.currentDay = this.earliestDay = dayOf(startDate.year, startDate.month + 1, startDate.day);
  }

  protected findNext(): OVCalendar | null {
    const isLast = this.from === MonthlyWorkDayIterator.LAST_DAY;
    if ((!isLast && this.from !== MonthlyWorkDayIterator.FIRST_DAY) || this.interval > MAX_INTERVAL) return null;
    const edgeOfMonth = (day: number, monthsLater: number) =>
      isLast ? firstOfMonth(day, monthsLater + 1) - 1 : firstOfMonth(day, monthsLater);

    let day = edgeOfMonth(this.currentDay, 0);
    for (let pass = 0; pass < MAX_PASSES; pass++) {
      if (!this.isOfficialWorkDay(this.atStartTime(day))) {
        day += isLast ? -1 : 1;
      } else if (day < this.earliestDay) {
        day = edgeOfMonth(day, Math.max(this.interval, 1));
      } else {
        this.currentDay = day;
        this.earliestDay = day + 1;
        return this.atStartTime(day);
      }
    }
    return null;
  }

  private atStartTime(day: number): OVCalendar {
    return atTimeOf(dateOf(day), this.start);
  }
}

function firstOfMonth(day: number, monthsLater: number): number {
  const date = dateOf(day);
  const month = monthIn(date) - 1 + monthsLater;
  return dayOf(yearIn(date) + Math.floor(month / 12), (month % 12) + 1, 1);
}
