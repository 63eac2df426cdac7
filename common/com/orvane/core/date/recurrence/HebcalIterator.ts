/*
 * Describes the Hebrew calendar to the shared calendar iterator through a settings object, which
 * the constructor builds and hands to the superclass. Day numbers go in through `monthContaining`
 * and year and month numbers through `monthsNumbered`, and both give back months in the shared
 * form. Beyond these settings, the subclass supplies just the error for an exhausted series.
 */
import { HebrewCalendar } from '#chrono/calendar/HebrewCalendar.ts';
import { HebrewMonth } from '#chrono/calendar/HebrewMonth.ts';
import { NullPointerException } from '#core/errors.ts';
import { Frequency } from '#ical/values/Frequency.ts';
import { SYNODIC_MONTH } from '#recurrence/lunar/internal/lunarMonths.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { BaseCalendarIterator } from './BaseCalendarIterator.ts';
import { dateIn, monthOf } from './internal/chronoCalendars.ts';
import type { RuleCalendar } from './internal/RuleCalendar.ts';
import type { OrvRRule } from './OrvRRule.ts';

/**
 * Repeats in the Hebrew calendar. BYMONTH counts from Tishri and always reserves 6 and 7 for Adar I and Adar II. In a
 * leap year, a yearly rule on either Adar is due in both.
 */
export class HebcalIterator extends BaseCalendarIterator {
  constructor(startDate: OVCalendar, rrule: OrvRRule) {
    super(startDate, rrule, hebrewCalendar());
  }

  protected override exhaustedError(): Error {
    return new NullPointerException();
  }
}

function hebrewCalendar(): RuleCalendar {
  // Used for both the monthly pass limit and its log message, so that the two agree.
  const maxMonths = 240;
  return {
    logTag: 'HebcalIterator',
    meanMonthLength: SYNODIC_MONTH,
    highestMonthNumber: 13,
    monthContaining: (day) => monthOf(dateIn(HebrewCalendar, day)),
    monthsNumbered: (year, number) =>
      getTargetMonthsForAdar(HebrewMonth.valueOf(number), year).map((month) =>
        monthOf(HebrewCalendar.of(year, month, 1)),
      ),
    // BYMONTH in a monthly rule is ignored.
    readsByMonth: (rule) => rule.freq === Frequency.YEARLY,
    invalidMonthMessage: (month) => `无效的BYMONTH值: ${month}. 使用初始月份序数.`,
    yearly: { maxPasses: 2, failureMessage: (error) => `getNextHebrewDate 发生错误: e:${error}` },
    monthly: {
      beginsIn: 'startMonth',
      maxPasses: maxMonths,
      limitMessage: (rule, start) => `月重复：达到最大迭代次数 (${maxMonths})，规则 ${rule}，起始于 ${start}`,
      failureMessage: () => 'getNextHebrewDateRepeatMonthly 发生错误',
    },
  };
}

/**
 * A common year has no Adar I, so a rule on it moves to Adar II there. BYMONTH=6 gives Adar II
 * alone in a common year, and Adar I, then Adar II, in a leap year.
 */
function getTargetMonthsForAdar(month: HebrewMonth, year: number): HebrewMonth[] {
  const { ADAR_I, ADAR_II } = HebrewMonth;
  if (month !== ADAR_I && month !== ADAR_II) return [month];
  return HebrewCalendar.isLeapYear(year) ? [ADAR_I, ADAR_II] : [ADAR_II];
}
