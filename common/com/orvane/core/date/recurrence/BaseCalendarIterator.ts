import { dateOfUtcDay, utcDayOf } from '#chrono/base/utcDays.ts';
import { NoSuchElementException } from '#core/errors.ts';
import type { DateIterator } from '#ical/compat/javautil/DateIterator.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { atTimeOf } from './internal/atTimeOf.ts';
import { nextRuleDay } from './internal/nextRuleDay.ts';
import type { RuleCalendar } from './internal/RuleCalendar.ts';
import type { OrvRRule } from './OrvRRule.ts';

const MAX_ADVANCE_STEPS = 3001;

/**
 * Iterates over the dates of a rule in a non-Gregorian calendar. The first is after the start day, so the start itself
 * is never returned. Each has the start's zone, hour and minute. The caller applies COUNT and UNTIL.
 */
export abstract class BaseCalendarIterator implements DateIterator {
  private readonly start: OVCalendar;
  /** The start or the date last returned, in days since 1972-01-01. */
  private lastDay: number;
  private pendingDay: number | null = null;

  protected constructor(
    startDate: OVCalendar,
    private readonly rrule: OrvRRule,
    private readonly calendar: RuleCalendar,
  ) {
    this.start = startDate.copy();
    this.lastDay = utcDayOf(startDate.year, startDate.month + 1, startDate.day);
  }

  hasNext(): boolean {
    return this.requirePending() !== null;
  }

  next(): OVCalendar {
    const day = this.requirePending();
    if (day === null) throw this.exhaustedError();
    this.lastDay = day;
    this.pendingDay = null;
    return this.dateOn(day);
  }

  remove(): void {}

  /** Skips the dates before the target's instant. */
  advanceTo(target?: OVCalendar | null): void {
    if (!target) return;
    const instant = target.getTimeInMillis();
    for (let steps = 0; steps < MAX_ADVANCE_STEPS; steps++) {
      const day = this.requirePending();
      if (day === null || this.dateOn(day).getTimeInMillis() >= instant) return;
      this.next();
    }
  }

  /** The first date of a rule after the day of `start`, or null. It doesn't move the iterator. */
  tryGetNextDueDate(start: OVCalendar, rule: OrvRRule): OVCalendar | null {
    const day = nextRuleDay(this.calendar, rule, utcDayOf(start.year, start.month + 1, start.day), start);
    return day === null ? null : atTimeOf(dateOfUtcDay(day), start);
  }

  /** What `next` throws when there is no further date. */
  protected exhaustedError(): Error {
    return new NoSuchElementException(`在 ${this.calendar.logTag} 中没有更多元素`);
  }

  private requirePending(): number | null {
    return (this.pendingDay ??= nextRuleDay(this.calendar, this.rrule, this.lastDay, this.start));
  }

  private dateOn(day: number): OVCalendar {
    return atTimeOf(dateOfUtcDay(day), this.start);
  }
}
