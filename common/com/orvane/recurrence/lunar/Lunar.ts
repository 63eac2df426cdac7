import { dateOfUtcDay, utcDayOf } from '#chrono/base/utcDays.ts';
import { dayIn, monthIn, yearIn } from '#core/gregorian.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { StringUtils } from '#task/StringUtils.ts';
import { LUNAR_INFO } from './internal/data/lunarYears.ts';
import { TERM_MINUTES, TERM_NAMES } from './internal/data/solarTerms.ts';
import { gregorianFestival, lunarFestival } from './internal/festivals.ts';
import { findMonth, leapMonthOf, monthContaining } from './internal/lunarMonths.ts';
import { dayNumeral, lastDayText, monthDayText, monthNumeral } from './internal/lunarTexts.ts';
import { solarTermOn } from './internal/solarTermDays.ts';

/**
 * The Chinese lunar date of a Gregorian day, with its festivals and texts. A lunar year has the number of the
 * Gregorian year in which it begins.
 *
 * The table covers 1900-01-31 to 2101-01-28. For other days `year`, `month` and `day` are 0, and month and day have
 * empty names. Changing the lunar fields does not move the Gregorian day, which decides solar terms and Gregorian
 * festivals.
 */
export class Lunar {
  static readonly LUNAR_INFO = LUNAR_INFO;
  static readonly SolarTerm = TERM_NAMES;
  static readonly STermInfo = TERM_MINUTES;

  year = 0;
  /** 1 to 12. */
  month = 0;
  day = 0;
  /** Whether the day lies in the leap month that follows the ordinary month of this number. */
  isLeap = false;
  /** Month 1 to 12. */
  private readonly gregorian: readonly [year: number, month: number, day: number];
  private hasFoundFestival = false;

  /** Converts the value's year, month and day fields. Its zone is ignored. */
  constructor(date: OVCalendar);
  /** The month counts from 0, as in `OVCalendar`. */
  constructor(year: number, month: number, day: number);
  constructor(first: OVCalendar | number, month = 0, day = 1) {
    const fields = typeof first === 'number' ? { year: first, month, day } : first;
    // A month or day outside its range carries over, as it does in `OVCalendar`.
    const extraYears = Math.floor(fields.month / 12);
    const utcDay = utcDayOf(fields.year + extraYears, fields.month - 12 * extraYears + 1, fields.day);
    const date = dateOfUtcDay(utcDay);
    this.gregorian = [yearIn(date), monthIn(date), dayIn(date)];
    const lunarMonth = monthContaining(utcDay);
    if (!lunarMonth) return;
    this.year = lunarMonth.year;
    this.month = lunarMonth.number;
    this.day = utcDay - lunarMonth.firstDay + 1;
    this.isLeap = lunarMonth.isLeap;
  }

  /** The leap flag is not part of the text. */
  toyyyyMMdd(): string {
    return `${this.year}${StringUtils.formatTwoDigital(this.month)}${StringUtils.formatTwoDigital(this.day)}`;
  }

  /** The length of the ordinary month `month`, or of the year's leap month (0 when there is none). */
  getMonthDayCount(isLeapMonth: boolean): number {
    return isLeapMonth
      ? (findMonth(this.year, leapMonthOf(this.year) ?? 0, true)?.length ?? 0)
      : (findMonth(this.year, this.month, false)?.length ?? 30);
  }

  forceSetLeap(leap: boolean): void {
    this.isLeap = leap;
  }

  /** The festival on this day, or null. A Gregorian festival takes precedence over a lunar one. */
  get holiday(): string | null {
    return this.noteFestival(gregorianFestival(...this.gregorian)) ?? this.getLunarHoliday();
  }

  /** Whether an earlier call of `holiday`, `getChinaDayString`, `getLunarDay` or `toString` found a festival. */
  isHoliday(): boolean {
    return this.hasFoundFestival;
  }

  /** Returns this date's lunar festival or solar term or, if it has neither, the Chinese name of `day`. */
  getChinaDayString(day: number): string {
    return this.getLunarHoliday() ?? (this.getSolarTerm() || dayNumeral(day));
  }

  getLunarDay(): string {
    return this.getChinaDayString(this.day);
  }

  /** As in "正月" or "闰四月". */
  getLunarMonthText(month: number, isLeap: boolean): string {
    const numeral = monthNumeral(month);
    return numeral && `${isLeap ? '闰' : ''}${numeral}月`;
  }

  get lunarMonth(): string {
    return this.getLunarMonthText(this.month, this.isLeap);
  }

  /** As in "八月十五", without leap mark or festival. */
  toDisplayMonthDay(): string {
    return monthDayText(this.month, this.day);
  }

  /** Like `toDisplayMonthDay`, but day 30 is called the last day of the month. */
  toStringNoYear(): string {
    return this.day === 30 ? lastDayText(this.month) : this.toDisplayMonthDay();
  }

  toString(): string {
    return `${this.year}年${this.lunarMonth}${this.getLunarDay()}`;
  }

  private getLunarHoliday(): string | null {
    const term = this.getSolarTerm();
    const festival = this.isLeap ? null : lunarFestival(this.month, this.day, this.getMonthDayCount(false));
    // 腊八 is the only festival that a solar term overrides, and 清明 the only term that counts as a festival.
    if (festival === '腊八' && term) return this.noteFestival(term);
    return this.noteFestival(festival ?? (term === '清明' ? term : null));
  }

  private getSolarTerm(): string {
    return solarTermOn(...this.gregorian);
  }

  private noteFestival(name: string | null): string | null {
    if (name) this.hasFoundFestival = true;
    return name;
  }
}
