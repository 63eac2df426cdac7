import { CustomDayIterator } from '#core/date/recurrence/CustomDayIterator.ts';
import { createCalendarIterator } from '#core/date/recurrence/createCalendarIterator.ts';
import { ForgettingCurveIterator } from '#core/date/recurrence/ForgettingCurveIterator.ts';
import { MonthlyWorkDayIterator } from '#core/date/recurrence/MonthlyWorkDayIterator.ts';
import type { OrvRRule } from '#core/date/recurrence/OrvRRule.ts';
import { DateIteratorFactory } from '#ical/compat/javautil/DateIteratorFactory.ts';
import { Frequency } from '#ical/values/Frequency.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { isRRuleWeekOnDay } from './ruleKinds.ts';

/** The dates of a rule before limits and skips are applied. All are local times stored as GMT (see `wallClock.ts`). */
export interface Series {
  readonly start: OVCalendar;
  readonly dates: { hasNext(): boolean; next(): OVCalendar };
  /** Skips earlier dates. Undefined for the kinds of rule that always run from their start, never from today. */
  readonly advanceTo?: (wallClock: OVCalendar) => void;
  /** Dates with a higher day of the month must be dropped: the month-end fallback adds them in long months too. */
  readonly maxDayOfMonth?: number;
}

interface SeriesOptions {
  isWorkDay(wallClock: OVCalendar): boolean;
  isLunarLeapMonthRepeat: boolean;
}

/** Picks the iterator for the kind of rule. May mutate the rule. */
export function createSeries(rule: OrvRRule, start: OVCalendar, options: SeriesOptions): Series {
  if (rule.isForgettingCurveRepeat) return { start, dates: new ForgettingCurveIterator(start, rule) };
  if (rule.isCustomRepeat) return { start, dates: new CustomDayIterator(start, rule) };
  const dates = createCalendarIterator(start, rule, options.isLunarLeapMonthRepeat);
  if (dates) return { start, dates, advanceTo: (wallClock) => dates.advanceTo(wallClock) };
  if (rule.isMonthFirstWorkDayRepeat || rule.isMonthLastWorkDayRepeat) return workDaySeries(rule, start, options);
  return gregorianSeries(rule, start);
}

function workDaySeries(rule: OrvRRule, exactStart: OVCalendar, { isWorkDay }: SeriesOptions): Series {
  // The iterator sets seconds to 0. Do the same here, or an occurrence on the start day would be before the start.
  const start = exactStart.copy();
  start.second = 0;
  const from = rule.isMonthFirstWorkDayRepeat ? MonthlyWorkDayIterator.FIRST_DAY : MonthlyWorkDayIterator.LAST_DAY;
  return { start, dates: new MonthlyWorkDayIterator(start, rule.interval, from, isWorkDay) };
}

function gregorianSeries(rule: OrvRRule, start: OVCalendar): Series {
  const maxDayOfMonth = addMonthEndFallback(rule, start);
  // The engine knows neither the task's zone nor skipped dates, so it can't apply UNTIL or COUNT.
  rule.until = null;
  rule.count = 0;
  const dates = DateIteratorFactory.createDateIterable(rule.rfcRule, start, start.timeZoneId, true).iterator();
  return { start, dates, advanceTo: (wallClock) => dates.advanceTo(wallClock), maxDayOfMonth };
}

/**
 * RFC 2445 skips a month that lacks the rule's day, but a task should be due on that month's last day. Adds -1 (the
 * last day) to BYMONTHDAY where needed, and returns the value for `Series.maxDayOfMonth`.
 */
function addMonthEndFallback(rule: OrvRRule, start: OVCalendar): number {
  if (rule.freq === Frequency.MONTHLY && !isRRuleWeekOnDay(rule)) {
    if (rule.byMonthDay.length === 0) rule.byMonthDay = [start.day];
    const days = rule.byMonthDay;
    const latest = days.reduce((a, b) => Math.max(a, b));
    // An added day would shift the positions that BYSETPOS picks.
    if (latest >= 29 && days.every((day) => day > 0) && rule.rfcRule.getBySetPos().length === 0) {
      rule.byMonthDay = [...days, -1];
      return latest;
    }
  } else if (rule.freq === Frequency.YEARLY) {
    const isOnLeapDay = rule.byMonth.length === 1 && rule.byMonth[0] === 2 && rule.byMonthDay.includes(29);
    if (isOnLeapDay) rule.byMonthDay = [...rule.byMonthDay, -1];
  }
  return 31;
}
