import type { CalendarDate } from '#chrono/engine/CalendarDate.ts';
import type { CalendarSystem } from '#chrono/engine/CalendarSystem.ts';
import type { CalendarMonth, RuleCalendar } from './RuleCalendar.ts';

/** Descriptions that several calendars of the date library share. */

const SOLAR_MONTH = 365.2425 / 12;

interface YearMonthDate extends CalendarDate {
  readonly year: number;
  readonly month: { readonly value: number };
  readonly dayOfMonth: number;
  lengthOfMonth(): number;
}

export function monthOf(date: YearMonthDate): CalendarMonth {
  const firstDay = date.getDaysSinceEpochUTC() - date.dayOfMonth + 1;
  return { year: date.year, number: date.month.value, firstDay, length: date.lengthOfMonth() };
}

interface SolarCalendarType {
  of(year: number, month: number, day: number): YearMonthDate;
  axis(): { getCalendarSystem(): CalendarSystem<YearMonthDate> };
}

/** The Persian or the Indian calendar. The name appears in log lines. */
export function solarCalendar(name: string, type: SolarCalendarType): RuleCalendar {
  return {
    logTag: `${name}Iterator`,
    meanMonthLength: SOLAR_MONTH,
    highestMonthNumber: 12,
    monthContaining: (day) => monthOf(type.axis().getCalendarSystem().toDate(day)),
    monthsNumbered: (year, number) => [monthOf(type.of(year, number, 1))],
    invalidMonthMessage,
    yearly: { maxPasses: 2, failureMessage: (error) => `getNext${name}Date 发生错误: e:${error}` },
    monthly: {
      beginsIn: 'ruleMonth',
      maxPasses: 120,
      // Day 31 means the last day. BYMONTHDAY=30 skips the Persian month of 29 days.
      skipsShortMonth: ({ ruleDay, isRuleDayExplicit }) => isRuleDayExplicit && ruleDay !== 31,
      limitMessage: (rule, start) => `getNext${name}DateRepeatMonthly: 达到最大迭代次数，规则 ${rule}，起始于 ${start}`,
      failureMessage: (error) => `getNext${name}DateRepeatMonthly 发生错误: e:${error}`,
    },
  };
}

export function invalidMonthMessage(month: number): string {
  return `rrule 中的月份无效: ${month}. 使用原始月份。`;
}
