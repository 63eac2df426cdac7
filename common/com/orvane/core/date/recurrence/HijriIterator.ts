/*
 * Describes one variant of the Islamic calendar to the shared calendar iterator. The constructor
 * turns the variant into a settings object, and the superclass searches for dates with it. A
 * single class can thus serve several rule names that differ just in their variant.
 */
import { HijriCalendar } from '#chrono/calendar/HijriCalendar.ts';
import { SYNODIC_MONTH } from '#recurrence/lunar/internal/lunarMonths.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { BaseCalendarIterator } from './BaseCalendarIterator.ts';
import { dateIn, invalidMonthMessage, monthOf } from './internal/chronoCalendars.ts';
import type { RuleCalendar } from './internal/RuleCalendar.ts';
import type { OrvRRule } from './OrvRRule.ts';

/** Repeats in a variant of the Islamic calendar. */
export class HijriIterator extends BaseCalendarIterator {
  constructor(startDate: OVCalendar, rrule: OrvRRule, hijriVariant: string) {
    super(startDate, rrule, hijriCalendar(hijriVariant));
  }
}

/**
 * Both lookups below must use the same variant, because variants can begin the same month on
 * different days.
 */
function hijriCalendar(variant: string): RuleCalendar {
  return {
    logTag: 'HijriIterator',
    meanMonthLength: SYNODIC_MONTH,
    highestMonthNumber: 12,
    monthContaining: (day) => monthOf(dateIn(HijriCalendar, day, variant)),
    // There are no leap months, so a number gives exactly one month, located by its first day.
    monthsNumbered: (year, number) => [monthOf(HijriCalendar.of(variant, year, number, 1))],
    invalidMonthMessage,
    yearly: { maxPasses: 2, failureMessage: (error) => `getNextHijriDate 发生错误 (${variant}): e:${error}` },
    monthly: {
      beginsIn: 'ruleMonth',
      maxPasses: 240,
      limitMessage: (rule, start) =>
        `getNextHijriDateRepeatMonthly: 达到最大迭代次数 (${variant})，规则 ${rule}，起始于 ${start}`,
      failureMessage: (error) => `getNextHijriDateRepeatMonthly 发生错误 (${variant}): e:${error}`,
    },
  };
}
