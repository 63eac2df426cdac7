import { NoSuchElementException } from '#core/errors.ts';
import {
  LAST_YEAR,
  type LunarMonth,
  monthContaining,
  monthsOfYear,
  SYNODIC_MONTH,
} from '#recurrence/lunar/internal/lunarMonths.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { BaseCalendarIterator } from './BaseCalendarIterator.ts';
import type { Anchor, RuleCalendar } from './internal/RuleCalendar.ts';
import type { OrvRRule } from './OrvRRule.ts';

/** Repeats in the Chinese lunar calendar of the built-in table, up to the end of the lunar year 2099. */
export class LunarIterator extends BaseCalendarIterator {
  /** With `isLunarLeapMonthRepeat`, a yearly rule is due again in a leap month that follows its month. */
  constructor(startDate: OVCalendar, rrule: OrvRRule, isLunarLeapMonthRepeat = true) {
    super(startDate, rrule, lunarCalendar(isLunarLeapMonthRepeat));
  }

  protected override exhaustedError(): Error {
    return new NoSuchElementException('NoSuchElementException');
  }
}

function lunarCalendar(repeatsInLeapMonth: boolean): RuleCalendar {
  return {
    logTag: 'LunarIterator',
    meanMonthLength: SYNODIC_MONTH,
    highestMonthNumber: 12,
    monthContaining(day) {
      const month = monthContaining(day);
      return month && month.year <= LAST_YEAR ? month : undefined;
    },
    monthsNumbered(year, number, anchor) {
      const includes = (month: LunarMonth) =>
        !month.isLeap || month === anchor.month || (repeatsInLeapMonth && isOnRuleDayBefore(month, anchor));
      return year > LAST_YEAR ? [] : monthsOfYear(year).filter((month) => month.number === number && includes(month));
    },
    yearly: { maxPasses: 2, failureMessage: (error) => `getNextLunarDate : e:${error}` },
    monthly: {
      beginsIn: 'nextMonth',
      maxPasses: 52,
      // BYMONTHDAY=30 means the last day. Without BYMONTHDAY, a series that starts on day 30 skips 29-day months.
      skipsShortMonth: ({ ruleDay, isRuleDayExplicit }) => ruleDay > 30 || !isRuleDayExplicit,
      limitMessage: (rule) => `getNextLunarDateRepeatMonthly fail ${rule}`,
      failureMessage: () => 'getNextLunarDateRepeatMonthly',
    },
  };
}

/** Whether the anchor is the rule's day in the ordinary month that this leap month follows. */
function isOnRuleDayBefore(leapMonth: LunarMonth, { day, month, ruleDay }: Anchor): boolean {
  const dayOfMonth = ruleDay === -1 ? month.length : Math.min(ruleDay, month.length);
  return month.firstDay + month.length === leapMonth.firstDay && day === month.firstDay + dayOfMonth - 1;
}
