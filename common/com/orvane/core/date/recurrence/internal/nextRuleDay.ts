import { IllegalArgumentException } from '#core/errors.ts';
import { Frequency } from '#ical/values/Frequency.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { Log } from '#task/util/Log.ts';
import type { OrvRRule } from '../OrvRRule.ts';
import type { Anchor, CalendarMonth, RuleCalendar, StepRules } from './RuleCalendar.ts';

const MAX_MONTH_INTERVAL = 12_000;
const MAX_YEAR_INTERVAL = 1000;

/**
 * The rule's first day after `startDay`, or null when there is none; days count from 1972-01-01. Errors are logged, not
 * thrown. Every frequency other than MONTHLY is treated as YEARLY. `seriesStart` only appears in log messages.
 *
 * A missing BYMONTH or BYMONTHDAY defaults to the month or day of `startDay`, not of `seriesStart`. Listing the dates
 * therefore gives the same result as completing the task once per date.
 */
export function nextRuleDay(
  calendar: RuleCalendar,
  rule: OrvRRule,
  startDay: number,
  seriesStart: OVCalendar,
): number | null {
  const isMonthly = rule.freq === Frequency.MONTHLY;
  const interval = Math.max(rule.interval, 1);
  if (interval > (isMonthly ? MAX_MONTH_INTERVAL : MAX_YEAR_INTERVAL)) return null;
  const step = isMonthly ? calendar.monthly : calendar.yearly;
  try {
    const anchor = anchorOn(startDay, calendar, rule);
    if (!anchor) return null;
    let monthsTried = 0;
    for (const month of (isMonthly ? monthlyCandidates : yearlyCandidates)(calendar, anchor, interval)) {
      const day = ruleDayIn(month, anchor, step);
      if (day !== null && day > startDay) return day;
      monthsTried++;
    }
    // If fewer months were tried, the calendar's range has ended, which is not an error.
    if (monthsTried >= step.maxPasses && step.limitMessage)
      Log.e(calendar.logTag, step.limitMessage(rule, String(seriesStart)));
  } catch (error) {
    Log.e(calendar.logTag, step.failureMessage(error), error);
  }
  return null;
}

function anchorOn(day: number, calendar: RuleCalendar, rule: OrvRRule): Anchor | null {
  const month = calendar.monthContaining(day);
  if (!month) return null;
  const byMonthDay = onlyValue(rule.byMonthDay);
  const ruleDay = byMonthDay ?? day - month.firstDay + 1;
  if (ruleDay < 1 && ruleDay !== -1) throw new IllegalArgumentException(`Invalid day of month: ${ruleDay}`);
  const ruleMonth = validByMonth(calendar, rule) ?? month.number;
  return { day, month, ruleMonth, ruleDay, isRuleDayExplicit: byMonthDay !== undefined };
}

function validByMonth(calendar: RuleCalendar, rule: OrvRRule): number | undefined {
  const month = onlyValue(rule.byMonth);
  if (month === undefined || calendar.readsByMonth?.(rule) === false) return undefined;
  if (month >= 1 && month <= calendar.highestMonthNumber) return month;
  if (calendar.invalidMonthMessage) Log.w(calendar.logTag, calendar.invalidMonthMessage(month));
  return undefined;
}

/** Non-Gregorian rules ignore a BYMONTH or BYMONTHDAY that has several values. */
function onlyValue(values: readonly number[]): number | undefined {
  return values.length === 1 ? values[0] : undefined;
}

function ruleDayIn({ firstDay, length }: CalendarMonth, anchor: Anchor, step: StepRules): number | null {
  const { ruleDay } = anchor;
  if (ruleDay > length && step.skipsShortMonth?.(anchor)) return null;
  return firstDay - 1 + (ruleDay === -1 ? length : Math.min(ruleDay, length));
}

function* yearlyCandidates(calendar: RuleCalendar, anchor: Anchor, interval: number): Generator<CalendarMonth> {
  for (let pass = 0; pass < calendar.yearly.maxPasses; pass++) {
    yield* calendar.monthsNumbered(anchor.month.year + pass * interval, anchor.ruleMonth, anchor);
  }
}

function* monthlyCandidates(calendar: RuleCalendar, anchor: Anchor, interval: number): Generator<CalendarMonth> {
  // Looking up the estimated middle of the target month finds it in one step, for any interval and leap months.
  const advance = ({ firstDay }: CalendarMonth) =>
    calendar.monthContaining(firstDay + Math.floor((interval + 0.5) * calendar.meanMonthLength));
  const { beginsIn, maxPasses } = calendar.monthly;
  let month: CalendarMonth | undefined = anchor.month;
  if (beginsIn === 'nextMonth') month = advance(month);
  else if (beginsIn === 'ruleMonth') [month] = calendar.monthsNumbered(month.year, anchor.ruleMonth, anchor);
  for (let pass = 1; month; pass++) {
    yield month;
    month = pass < maxPasses ? advance(month) : undefined;
  }
}
