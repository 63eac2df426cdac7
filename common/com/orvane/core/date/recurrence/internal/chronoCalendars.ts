/** Shared code for the `RuleCalendar` implementations that are based on the date library. */
import type { EastAsianCalendar } from '#chrono/calendar/EastAsianCalendar.ts';
import { EastAsianMonth } from '#chrono/calendar/EastAsianMonth.ts';
import { EastAsianYear } from '#chrono/calendar/EastAsianYear.ts';
import type { CalendarDate } from '#chrono/engine/CalendarDate.ts';
import { EpochDays } from '#chrono/engine/EpochDays.ts';
import type { ValueType } from '#chrono/engine/ValueType.ts';
import { PlainDate } from '#chrono/PlainDate.ts';
import { SYNODIC_MONTH } from '#recurrence/lunar/internal/lunarMonths.ts';
import type { Anchor, CalendarMonth, RuleCalendar, StepRules } from './RuleCalendar.ts';

/**
 * Mean Gregorian month, about 30.44 days. It only helps nextRuleDay aim at the middle of a target
 * month: for interval 1 it adds floor(1.5 × 30.44) = 45 days to the first day, which is well
 * inside the next month, so the mean needn't match the real month lengths exactly.
 */
const SOLAR_MONTH = 365.2425 / 12;

interface DateInMonth extends CalendarDate {
  readonly dayOfMonth: number;
  lengthOfMonth(): number;
}

interface YearMonthDate extends DateInMonth {
  readonly year: number;
  readonly month: { readonly value: number };
}

/** Converts days since 1972-01-01 to a date of the given calendar. Throws outside the calendar's range. */
export function dateIn<D>(type: ValueType<D>, day: number, variant?: string): D {
  return PlainDate.of(day, EpochDays.UTC).transform(type, variant);
}

export function monthOf(date: YearMonthDate): CalendarMonth {
  return monthAround(date, date.year, date.month.value);
}

/**
 * The first day is counted back from the date: if day 100 is the 10th, the month begins on 100 -
 * 10 + 1 = 91. Year and number are passed in because East Asian dates supply them under other
 * properties.
 */
function monthAround(date: DateInMonth, year: number, number: number): CalendarMonth {
  return { year, number, firstDay: date.getDaysSinceEpochUTC() - date.dayOfMonth + 1, length: date.lengthOfMonth() };
}

/**
 * Logged when BYMONTH is outside 1 to 12; nextRuleDay then uses the month of the start day.
 */
export function invalidMonthMessage(month: number): string {
  return `rrule 中的月份无效: ${month}. 使用原始月份。`;
}

function monthlyLimitMessage(name: string): StepRules['limitMessage'] {
  return (rule, start) => `getNext${name}DateRepeatMonthly: 达到最大迭代次数，规则 ${rule}，起始于 ${start}`;
}

/** The Persian or the Indian calendar. The name appears in log lines. */
export function solarCalendar<D extends YearMonthDate>(
  name: string,
  type: ValueType<D> & { of(year: number, month: number, day: number): D },
): RuleCalendar {
  // Yearly rules need two passes, since the rule day in the start's own year may not be after the
  // start day. They set no skipsShortMonth, so day 31 in a 30-day month becomes day 30.
  return {
    logTag: `${name}Iterator`,
    meanMonthLength: SOLAR_MONTH,
    highestMonthNumber: 12,
    // Throws for a day outside the calendar's range; nextRuleDay catches that, logs failureMessage
    // and returns null.
    monthContaining: (day) => monthOf(dateIn<D>(type, day)),
    monthsNumbered: (year, number) => [monthOf(type.of(year, number, 1))],
    invalidMonthMessage,
    yearly: { maxPasses: 2, failureMessage: (error) => `getNext${name}Date 发生错误: e:${error}` },
    monthly: {
      beginsIn: 'ruleMonth',
      maxPasses: 120,
      // Day 31 means the last day. BYMONTHDAY=30 skips the Persian month of 29 days.
      skipsShortMonth: ({ ruleDay, isRuleDayExplicit }) => isRuleDayExplicit && ruleDay !== 31,
      limitMessage: monthlyLimitMessage(name),
      failureMessage: (error) => `getNext${name}DateRepeatMonthly 发生错误: e:${error}`,
    },
  };
}

/** The Korean or the Vietnamese calendar. The name appears in log lines. */
export function eastAsianCalendar<D extends EastAsianCalendar<D>>(
  name: string,
  type: ValueType<D> & { of(year: EastAsianYear, month: EastAsianMonth, day: number): D },
): RuleCalendar {
  // A leap month gets the same number as the ordinary month it follows, so firstDay is what tells
  // the two apart.
  const monthOfDate = (date: D) => monthAround(date, date.relatedGregorianYear, date.month.number);
  // Day 30 means the last day; no month has a later one.
  const skipsShortMonth = ({ ruleDay }: Anchor) => ruleDay > 30;
  const maxYears = 100;
  // A monthly search begins in the month of the start day itself, so BYMONTH doesn't affect which
  // months it tries.
  return {
    logTag: `${name}Iterator`,
    meanMonthLength: SYNODIC_MONTH,
    highestMonthNumber: 12,
    monthContaining: (day) => monthOfDate(dateIn<D>(type, day)),
    monthsNumbered(year, number) {
      const firstOf = (month: EastAsianMonth) => type.of(EastAsianYear.forGregorian(year), month, 1);
      const ordinary = firstOf(EastAsianMonth.valueOf(number));
      // One number can stand for two months, listed in date order because nextRuleDay takes the
      // first day after the start. If leapMonth is 4, number 4 gives month 4 and then its leap
      // month, while number 5 gives one month.
      const firstDays = ordinary.leapMonth === number ? [ordinary, firstOf(ordinary.month.withLeap())] : [ordinary];
      return firstDays.map(monthOfDate);
    },
    invalidMonthMessage: (month) => `无效的月份规则值: ${month}. 使用原始月份.`,
    yearly: {
      maxPasses: maxYears,
      skipsShortMonth,
      limitMessage: (rule) => `年重复：尝试了 ${maxYears} 个周期仍未找到有效日期。规则: ${rule}`,
      failureMessage: (error) => `getNext${name}Date 发生错误: e:${error}`,
    },
    monthly: {
      beginsIn: 'startMonth',
      maxPasses: 240,
      skipsShortMonth,
      limitMessage: monthlyLimitMessage(name),
      failureMessage: () => `getNext${name}DateRepeatMonthly 发生错误`,
    },
  };
}
