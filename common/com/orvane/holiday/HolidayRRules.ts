/*
 * Builds two lists of festivals, each entry pairing a translation key with an encoded date and a
 * repeat rule. Small helpers derive both from the same month and day, so the two can't drift
 * apart. Where the day moves from year to year, the date is -1 and HolidayRRule searches the rule
 * from today instead.
 */
import { once } from '#core/once.ts';
import { LAST_YEAR } from '#recurrence/lunar/internal/lunarMonths.ts';
import { dayOfTerm } from '#recurrence/lunar/internal/solarTermDays.ts';
import { HolidayRRule } from './HolidayRRule.ts';

const QING_MING_TERM = 6;
const FIRST_QING_MING_YEAR = 2024;

/** The festivals that are offered for countdowns. */
export class HolidayRRules {
  private constructor() {}

  static getTraditionalHolidays(): readonly HolidayRRule[] {
    return traditional();
  }

  static getModernHolidays(): readonly HolidayRRule[] {
    return modern();
  }
}

const traditional = once(() => [
  lunar('countdown_chuxi', 12, 30),
  lunar('countdown_chunjie', 1, 1),
  lunar('countdown_yuanxiao', 1, 15),
  new HolidayRRule('countdown_qingming', -1, `ERULE:NAME=CUSTOM;BYDATE=${qingMingDates()}`),
  lunar('countdown_duanwu', 5, 5),
  lunar('countdown_qixi', 7, 7),
  lunar('countdown_zhongyuan', 7, 15),
  lunar('countdown_zhongqiu', 8, 15),
  lunar('countdown_chongyang', 9, 9),
  lunar('countdown_beixiaonian', 12, 23),
  lunar('countdown_nanxiaonian', 12, 24),
]);

const modern = once(() => [
  fixed('countdown_new_year_day', 1, 1),
  fixed('countdown_valentine_day', 2, 14),
  fixed('countdown_women_day', 3, 8),
  fixed('countdown_april_fool_day', 4, 1),
  fixed('countdown_labor_day', 5, 1),
  onWeekday('countdown_mother_day', 5, '2SU'),
  fixed('countdown_children_day', 6, 1),
  onWeekday('countdown_father_day', 6, '3SU'),
  fixed('countdown_party_founding_day', 7, 1),
  fixed('countdown_army_founding_day', 8, 1),
  fixed('countdown_teachers_day', 9, 10),
  fixed('countdown_national_day', 10, 1),
  fixed('countdown_halloween', 10, 31),
  onWeekday('countdown_thanksgiving', 11, '4TH'),
  fixed('countdown_christmas_eve', 12, 24),
  fixed('countdown_christmas', 12, 25),
]);

/**
 * Month 12 and day 30 give the date 1230 and a rule with BYMONTH=12;BYMONTHDAY=30.
 */
function lunar(key: string, month: number, day: number): HolidayRRule {
  return new HolidayRRule(key, month * 100 + day, `LUNAR:${yearlyIn(month)};BYMONTHDAY=${day}`, true);
}

function fixed(key: string, month: number, day: number): HolidayRRule {
  return new HolidayRRule(key, month * 100 + day, `RRULE:${yearlyIn(month)};BYMONTHDAY=${day}`);
}

/**
 * `byDay` is a position and a weekday: 2SU with month 5 is the second Sunday in May. The -1 makes
 * getDateByYear ignore its year argument.
 */
function onWeekday(key: string, month: number, byDay: string): HolidayRRule {
  return new HolidayRRule(key, -1, `RRULE:${yearlyIn(month)};BYDAY=${byDay}`);
}

function yearlyIn(month: number): string {
  return `FREQ=YEARLY;INTERVAL=1;BYMONTH=${month}`;
}

/** Qingming is a solar term on 4 or 5 April. No rule describes it, so its dates are listed. */
function qingMingDates(): string {
  const dates: string[] = [];
  // Once the date for LAST_YEAR has passed, the rule has no further occurrence and getDateByYear
  // throws.
  for (let year = FIRST_QING_MING_YEAR; year <= LAST_YEAR; year++) {
    // The literal 040 holds the month and the day's leading zero, so 2024 with day 4 gives
    // 20240404. The day must have one digit.
    dates.push(`${year}040${dayOfTerm(year, QING_MING_TERM)}`);
  }
  return dates.join(',');
}
