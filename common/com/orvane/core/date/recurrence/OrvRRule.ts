import { GeneralException } from '#core/errors.ts';
import { type DateValue, DateValueImpl } from '#ical/values/DateValue.ts';
import type { Frequency } from '#ical/values/Frequency.ts';
import { RRule } from '#ical/values/RRule.ts';
import type { Weekday } from '#ical/values/Weekday.ts';
import type { WeekdayNum } from '#ical/values/WeekdayNum.ts';
import {
  getIntFromRRule,
  getRepeatUntil,
  getStringFromRRule,
  removeKeyValueFromRRule,
} from '#recurrence/internal/ruleKeys.ts';
import { isRRuleWeekOnDay } from '#recurrence/internal/ruleKinds.ts';
import { createMonthWeekdayNum } from '#recurrence/internal/weekdays.ts';
import type { OVCalendar } from '#task/OVCalendar.ts';
import { StringUtils } from '#task/StringUtils.ts';
import { Utils } from '#task/Utils.ts';
import { Log } from '#task/util/Log.ts';
import { monthAndDayIn } from './internal/monthAndDay.ts';

/** The names that replace "RRULE" in rules of other calendars. If several flags are set, the first one wins. */
const CALENDARS = [
  { name: 'LUNAR', flag: 'isLunarFrequency' },
  { name: 'KOREAN', flag: 'isKoreanFrequency' },
  { name: 'HEBCAL', flag: 'isHebcalFrequency' },
  { name: 'SHAKA', flag: 'isShakaFrequency' },
  { name: 'PERSIAN', flag: 'isPersianFrequency' },
  { name: 'VIETNAM', flag: 'isVietnamFrequency' },
  { name: 'HIJRI', flag: 'isHijriFrequency' },
  { name: 'KUWAITI', flag: 'isKuwaitiFrequency' },
  { name: 'SAUDI', flag: 'isSaudiFrequency' },
] as const;

export type CalendarRuleName = (typeof CALENDARS)[number]['name'];

const COMPLETED_COUNT = 'OZ_COMPLETEDCOUNT';
const SKIP = 'OV_SKIP';
/** Older clients wrote this key. It is read, but never written. */
const LEGACY_SKIP = 'OZ_SKIP';
const WORKDAY = 'OV_WORKDAY';
const CUSTOM = 'CUSTOM';
const FORGETTING_CURVE = 'FORGETTINGCURVE';

/** The values of the skip list, in the order in which they are written. */
const SKIPS = [
  { value: 'HOLIDAY', flag: 'isSkipLegalRestDay' },
  { value: 'WEEKEND', flag: 'isSkipWeekend' },
  { value: 'OFFICIAL_WORKDAY', flag: 'isSkipWorkDay4CN' },
] as const;

/** The lengths of yyyymmdd, yyyymmddThhmmss and yyyymmddThhmmssZ. */
const UNTIL_LENGTHS = [8, 15, 16];

/**
 * The repeat rule of a task or event: an RFC 2445 rule with the product's extensions. Its string is stored and
 * synchronised, and has one of these forms:
 *
 *     RRULE:FREQ=WEEKLY;BYDAY=MO;OZ_COMPLETEDCOUNT=3;OV_SKIP=HOLIDAY,WEEKEND
 *     RRULE:FREQ=MONTHLY;OV_WORKDAY=-1
 *     LUNAR:FREQ=YEARLY;BYMONTH=8;BYMONTHDAY=15
 *     ERULE:NAME=CUSTOM;BYDATE=20240404,20250404
 *     ERULE:NAME=FORGETTINGCURVE;CYCLE=0
 *
 * The last two are the extended rules, which have no RFC form.
 */
export class OrvRRule {
  static readonly RRULE_NAME = 'RRULE';
  static readonly ERULE = 'ERULE';
  static readonly UNTIL_KEY = 'UNTIL';
  static readonly CYCLE = 'CYCLE';

  private rRule = new RRule();
  isLunarFrequency = false;
  isKoreanFrequency = false;
  isHebcalFrequency = false;
  isShakaFrequency = false;
  isPersianFrequency = false;
  isVietnamFrequency = false;
  isHijriFrequency = false;
  isKuwaitiFrequency = false;
  isSaudiFrequency = false;
  /** The stage that a forgetting-curve rule has reached. */
  cycle = 0;
  /** How many repetitions are completed; -1 if the rule doesn't say. */
  completedRepeatCount = -1;
  /** Skips official rest days. */
  isSkipLegalRestDay = false;
  isMonthFirstWorkDayRepeat = false;
  isMonthLastWorkDayRepeat = false;
  isForgettingCurveRepeat = false;
  /** Repeats on the dates of `byCustomDate`. */
  isCustomRepeat = false;
  isSkipWeekend = false;
  /** In the order of the string, and not checked to exist. */
  byCustomDate: DateValue[] = [];
  /** Skips official working days, so that only rest days remain. */
  isSkipWorkDay4CN = false;
  private readonly extendedEnd: Pick<RRule, 'until' | 'count'> = { until: null, count: 0 };

  /** Parses a rule string and throws if it is invalid. Without an argument, makes a rule without a frequency. */
  constructor(text?: string | null) {
    if (text === undefined) this.rRule.freq = null;
    else if (text) this.readRule(this.takeProductKeys(text));
    else throw new GeneralException('iCalString is null 26');
  }

  /** Reads the keys that the RFC parser would reject, and returns the string without them. */
  private takeProductKeys(text: string): string {
    let rest = text;
    const take = (key: string) => {
      const value = getStringFromRRule(key, rest);
      rest = removeKeyValueFromRRule(key, rest);
      return value;
    };

    const until = getRepeatUntil(rest);
    if (until !== '' && !UNTIL_LENGTHS.includes(until.length)) take(OrvRRule.UNTIL_KEY);
    if (rest.includes(COMPLETED_COUNT)) this.completedRepeatCount = StringUtils.parseInt(take(COMPLETED_COUNT), -1);
    if (rest.includes(SKIP)) {
      const skips = take(SKIP);
      for (const { value, flag } of SKIPS) this[flag] = skips.includes(value);
    } else if (rest.includes(LEGACY_SKIP)) {
      this.isSkipLegalRestDay = this.isSkipWeekend = take(LEGACY_SKIP) === 'HOLIDAY';
    }
    if (rest.includes(WORKDAY)) {
      const position = take(WORKDAY);
      this.isMonthLastWorkDayRepeat = position.includes('-1');
      this.isMonthFirstWorkDayRepeat = !this.isMonthLastWorkDayRepeat && position.includes('1');
    }
    return rest;
  }

  private readRule(text: string): void {
    const calendar = CALENDARS.find(({ name }) => text.includes(name));
    if (calendar) this[calendar.flag] = true;
    // Stored strings may have a redundant "RRULE:" beside their real name.
    const withoutPrefix = () => text.replaceAll('RRULE:', '');
    if (text.includes(OrvRRule.ERULE)) this.readExtendedRule(withoutPrefix());
    else this.rRule = new RRule(calendar ? withoutPrefix().replaceAll(calendar.name, OrvRRule.RRULE_NAME) : text);
  }

  /** Malformed values are ignored. An unknown NAME leaves a daily rule. */
  private readExtendedRule(text: string): void {
    const kind = getStringFromRRule('NAME', text);
    if (Utils.equals(kind, FORGETTING_CURVE, true)) {
      this.isForgettingCurveRepeat = true;
      this.cycle = getIntFromRRule(OrvRRule.CYCLE, text, 0);
    } else if (Utils.equals(kind, CUSTOM, true)) {
      this.isCustomRepeat = true;
      this.byCustomDate = getStringFromRRule('BYDATE', text)
        .split(',')
        .map((piece) => StringUtils.parseInt(Utils.trim(piece), Number.NaN))
        .filter(Number.isInteger)
        .map(dateOfNumber);
    }
    const until = getRepeatUntil(text);
    if (/^\d{8}$/.test(until)) this.until = dateOfNumber(Number(until));
    this.count = getIntFromRRule('COUNT', text, 0);
  }

  private get isExtended(): boolean {
    return this.isCustomRepeat || this.isForgettingCurveRepeat;
  }

  /** The object that holds UNTIL and COUNT for this kind of rule. */
  private get end(): Pick<RRule, 'until' | 'count'> {
    return this.isExtended ? this.extendedEnd : this.rRule;
  }

  /** The name of the rule's calendar; null for the Gregorian one. */
  get calendarName(): CalendarRuleName | null {
    return CALENDARS.find(({ flag }) => this[flag])?.name ?? null;
  }

  /** The wrapped RFC rule itself, not a copy. */
  get rfcRule(): RRule {
    return this.rRule;
  }

  get name(): string {
    return this.calendarName ?? (this.isExtended ? OrvRRule.ERULE : this.rRule.getName());
  }

  get freq(): Frequency | null {
    return this.rRule.freq;
  }

  set freq(freq: Frequency | null) {
    this.rRule.freq = freq;
  }

  /** 0 if the rule doesn't say, which means 1. */
  get interval(): number {
    return this.rRule.interval;
  }

  set interval(interval: number) {
    this.rRule.interval = interval;
  }

  get byDay(): readonly WeekdayNum[] {
    return this.rRule.byDay;
  }

  set byDay(byDay: readonly WeekdayNum[]) {
    this.rRule.byDay = byDay;
  }

  get byMonth(): readonly number[] {
    return this.rRule.getByMonth();
  }

  set byMonth(byMonth: readonly number[] | null) {
    if (byMonth) this.rRule.setByMonth(byMonth);
  }

  get byMonthDay(): readonly number[] {
    return this.rRule.getByMonthDay();
  }

  set byMonthDay(byMonthDay: readonly number[] | null) {
    if (byMonthDay) this.rRule.setByMonthDay(byMonthDay);
  }

  get until(): DateValue | null {
    return this.end.until;
  }

  set until(until: DateValue | null) {
    this.end.until = until;
  }

  /** 0 if the rule has no count. */
  get count(): number {
    return this.end.count;
  }

  set count(count: number) {
    this.end.count = count;
  }

  /** UNTIL as midnight in the user's zone or, if it has a time, as that time in UTC. */
  get untilDate(): OVCalendar | null {
    return this.until?.toDate() ?? null;
  }

  /** A short Chinese label for a lunar yearly rule, such as "8月15". */
  get lunarDateString(): string {
    const [month] = this.byMonth;
    const [day] = this.byMonthDay;
    return `${month === undefined ? '' : `${month}月`}${day === -1 || day === 30 ? '最后一天' : (day ?? '')}`;
  }

  getWkSt(): Weekday | null {
    return this.rRule.wkSt;
  }

  setWkSt(wkSt: Weekday | null): void {
    this.rRule.wkSt = wkSt;
  }

  setLunarFrequency(frequency: Frequency | null): void {
    this.isLunarFrequency = this.setCalendar('LUNAR', frequency);
  }

  setKoreanFrequency(frequency: Frequency | null): void {
    this.isKoreanFrequency = this.setCalendar('KOREAN', frequency);
  }

  setHebcalFrequency(frequency: Frequency | null): void {
    this.isHebcalFrequency = this.setCalendar('HEBCAL', frequency);
  }

  setShakaFrequency(frequency: Frequency | null): void {
    this.isShakaFrequency = this.setCalendar('SHAKA', frequency);
  }

  setPersianFrequency(frequency: Frequency | null): void {
    this.isPersianFrequency = this.setCalendar('PERSIAN', frequency);
  }

  setVietnamFrequency(frequency: Frequency | null): void {
    this.isVietnamFrequency = this.setCalendar('VIETNAM', frequency);
  }

  setHijriFrequency(frequency: Frequency | null): void {
    this.isHijriFrequency = this.setCalendar('HIJRI', frequency);
  }

  setKuwaitiFrequency(frequency: Frequency | null): void {
    this.isKuwaitiFrequency = this.setCalendar('KUWAITI', frequency);
  }

  setSaudiFrequency(frequency: Frequency | null): void {
    this.isSaudiFrequency = this.setCalendar('SAUDI', frequency);
  }

  /**
   * Sets the rule's name to `name`, or back to "RRULE" if `frequency` is null. Returns the calendar flag's new value.
   */
  private setCalendar(name: CalendarRuleName, frequency: Frequency | null): boolean {
    if (frequency) this.freq = frequency;
    this.rRule.setName(frequency ? name : OrvRRule.RRULE_NAME);
    return !!frequency;
  }

  /** Moves a yearly rule to the date's month and day. A date outside the range of the rule's calendar is ignored. */
  setYearRRule(taskDate: OVCalendar | null): void {
    const target = taskDate && monthAndDayIn(this.calendarName, taskDate);
    if (!target) return;
    this.byMonth = [target.month];
    this.moveToDay(taskDate, target.day);
  }

  /** Moves a monthly rule to the date's day. A date outside the range of the rule's calendar is ignored. */
  setMonthlyRRule(taskDate: OVCalendar | null): void {
    const target = taskDate && monthAndDayIn(this.calendarName, taskDate);
    if (target) this.moveToDay(taskDate, target.day);
  }

  /** Sets BYMONTHDAY. A Gregorian weekday rule such as "the second Sunday" gets a new BYDAY instead. */
  private moveToDay(date: OVCalendar, dayOfMonth: number): void {
    if (!this.calendarName && isRRuleWeekOnDay(this)) {
      this.byDay = [createMonthWeekdayNum(date)];
      // The new BYDAY has its own ordinal, so the old BYSETPOS could select nothing.
      this.rRule.setBySetPos([]);
    } else {
      this.byMonthDay = [dayOfMonth];
    }
  }

  getCustomDateSorted(): DateValue[] {
    return [...this.byCustomDate].sort((a, b) => numberOfDate(a) - numberOfDate(b));
  }

  hasRepeatEnd(): boolean {
    return this.until !== null || this.count > (this.isExtended ? 1 : 0);
  }

  /** Copies the rule by serializing and parsing it. Fields that the rule string doesn't store are lost. */
  deepCopy(): OrvRRule {
    try {
      return new OrvRRule(this.toOrvaneIcal());
    } catch (error) {
      Log.e('deepCopy', 'ignore', error);
      return new OrvRRule();
    }
  }

  /** The RFC content line, with the calendar's name and without the product's keys. Empty for an extended rule. */
  toIcal(): string {
    this.rRule.setName(this.calendarName ?? this.rRule.getName());
    return this.isExtended ? '' : this.rRule.toIcal();
  }

  /** The rule string that tasks store. */
  toOrvaneIcal(): string {
    if (this.isExtended) return this.writeExtendedRule();
    let text = this.toIcal();
    if (this.completedRepeatCount >= 0) text += `;${COMPLETED_COUNT}=${this.completedRepeatCount}`;
    const skips = SKIPS.filter(({ flag }) => this[flag]).map(({ value }) => value);
    if (skips.length > 0) text += `;${SKIP}=${skips.join(',')}`;
    if (this.isMonthFirstWorkDayRepeat) text += `;${WORKDAY}=1`;
    else if (this.isMonthLastWorkDayRepeat) text += `;${WORKDAY}=-1`;
    return text;
  }

  private writeExtendedRule(): string {
    let text = this.isCustomRepeat
      ? `${OrvRRule.ERULE}:NAME=${CUSTOM};BYDATE=${this.byCustomDate.map(numberOfDate).join(',')}`
      : `${OrvRRule.ERULE}:NAME=${FORGETTING_CURVE};${OrvRRule.CYCLE}=${this.cycle}`;
    if (this.count > 0) text += `;COUNT=${this.count}`;
    // Only the date is written, because an extended rule doesn't read an UNTIL with a time.
    if (this.until) text += `;${OrvRRule.UNTIL_KEY}=${numberOfDate(this.until)}`;
    if (this.isCustomRepeat && this.isSkipLegalRestDay) text += `;${SKIP}=HOLIDAY`;
    return text;
  }

  toString(): string {
    return this.toOrvaneIcal();
  }
}

/** The date as the decimal number yyyymmdd. */
function numberOfDate(date: DateValue): number {
  return date.year() * 10_000 + date.month() * 100 + date.day();
}

function dateOfNumber(yyyymmdd: number): DateValue {
  return new DateValueImpl(Math.trunc(yyyymmdd / 10_000), Math.trunc(yyyymmdd / 100) % 100, yyyymmdd % 100);
}
