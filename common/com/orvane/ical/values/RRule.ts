import { AbstractIcalObject } from './AbstractIcalObject.ts';
import { type DateValue, hasTime } from './DateValue.ts';
import { Frequency } from './Frequency.ts';
import { RRuleSchema } from './RRuleSchema.ts';
import { VcalRewriter } from './VcalRewriter.ts';
import type { Weekday } from './Weekday.ts';
import type { WeekdayNum } from './WeekdayNum.ts';

type Ints = readonly number[];

/** A parsed RRULE or EXRULE line. The BYxxx arrays keep the order in which they were written. */
export class RRule extends AbstractIcalObject {
  static readonly NO_INTS: Ints = Object.freeze([]);

  freq: Frequency | null;
  /** The first day of the week. Null means Monday. */
  wkSt: Weekday | null = null;
  /** The inclusive end of the rule. A date-time is in UTC. */
  until: DateValue | null = null;
  /** The number of occurrences, or 0 for no limit. */
  count = 0;
  /** 0 means unspecified and is treated as 1. */
  interval = 0;
  private weekdays: readonly WeekdayNum[] = [];
  private months = RRule.NO_INTS;
  private monthDays = RRule.NO_INTS;
  private weekNos = RRule.NO_INTS;
  private yearDays = RRule.NO_INTS;
  private setPos = RRule.NO_INTS;
  private hours = RRule.NO_INTS;
  private minutes = RRule.NO_INTS;
  private seconds = RRule.NO_INTS;

  /** Parses a content line, which may use vCalendar 1.0 syntax. With no argument, creates an endless daily rule. */
  constructor(icalString?: string) {
    super();
    this.freq = icalString === undefined ? Frequency.DAILY : null;
    if (icalString === undefined) this.setName('RRULE');
    else this.parse(VcalRewriter.rewriteRule(icalString), RRuleSchema.instance());
  }

  /** As a side effect, removes invalid month days (0, or beyond ±31) from this rule. */
  toIcal(): string {
    this.monthDays = this.monthDays.filter((day) => day !== 0 && Math.abs(day) <= 31);
    const until = this.until && (hasTime(this.until) ? `${this.until}Z` : `${this.until}`);
    const parts: [string, unknown][] = [
      ['WKST', this.wkSt],
      ['UNTIL', until],
      ['COUNT', this.count || null],
      ['INTERVAL', this.interval || null],
      ['BYYEARDAY', this.yearDays],
      ['BYMONTH', this.months],
      ['BYMONTHDAY', this.monthDays],
      ['BYWEEKNO', this.weekNos],
      ['BYDAY', this.weekdays],
      ['BYHOUR', this.hours],
      ['BYMINUTE', this.minutes],
      ['BYSECOND', this.seconds],
      ['BYSETPOS', this.setPos],
    ];
    // FREQ=NONE marks a rule that doesn't repeat.
    let text = `${this.getName()}${this.writeExtParams()}:FREQ=${this.freq ?? 'NONE'}`;
    for (const [name, value] of parts) {
      const serialized = String(value ?? '');
      if (serialized !== '') text += `;${name}=${serialized}`;
    }
    return text;
  }

  /** Estimates the number of days between occurrences. Returns 0 for frequencies finer than daily. */
  approximateIntervalInDays(): number {
    const perMonth = this.weekdays.reduce((sum, { num }) => sum + (num === 0 ? 4 : 1), 0) || this.monthDays.length;
    const [period, occurrences] = this.periodAndOccurrences(perMonth);
    return Math.trunc(period / (occurrences || 1)) * Math.max(this.interval, 1);
  }

  private periodAndOccurrences(perMonth: number): [days: number, occurrences: number] {
    switch (this.freq) {
      case Frequency.DAILY:
        return [1, 0];
      case Frequency.WEEKLY:
        return [7, this.weekdays.length];
      case Frequency.MONTHLY:
        return [30, perMonth];
      case Frequency.YEARLY:
        return [365, perMonth * (this.months.length || 12) || this.yearDays.length];
      default:
        return [0, 0];
    }
  }

  get byDay(): readonly WeekdayNum[] {
    return this.weekdays;
  }

  set byDay(byDay: readonly WeekdayNum[]) {
    this.weekdays = [...byDay];
  }

  getByMonth(): Ints {
    return this.months;
  }

  setByMonth(byMonth: Ints): void {
    this.months = [...byMonth];
  }

  getByMonthDay(): Ints {
    return this.monthDays;
  }

  setByMonthDay(byMonthDay: Ints): void {
    this.monthDays = [...byMonthDay];
  }

  getByWeekNo(): Ints {
    return this.weekNos;
  }

  setByWeekNo(byWeekNo: Ints): void {
    this.weekNos = [...byWeekNo];
  }

  getByYearDay(): Ints {
    return this.yearDays;
  }

  setByYearDay(byYearDay: Ints): void {
    this.yearDays = [...byYearDay];
  }

  getBySetPos(): Ints {
    return this.setPos;
  }

  setBySetPos(bySetPos: Ints): void {
    this.setPos = [...bySetPos];
  }

  getByHour(): Ints {
    return this.hours;
  }

  setByHour(byHour: Ints): void {
    this.hours = [...byHour];
  }

  getByMinute(): Ints {
    return this.minutes;
  }

  setByMinute(byMinute: Ints): void {
    this.minutes = [...byMinute];
  }

  getBySecond(): Ints {
    return this.seconds;
  }

  setBySecond(bySecond: Ints): void {
    this.seconds = [...bySecond];
  }
}
