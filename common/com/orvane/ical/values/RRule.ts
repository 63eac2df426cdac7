import { AbstractIcalObject } from './AbstractIcalObject.ts';
import { type DateValue, hasTime } from './DateValue.ts';
import { Frequency } from './Frequency.ts';
import { RRuleSchema } from './RRuleSchema.ts';
import { VcalRewriter } from './VcalRewriter.ts';
import type { Weekday } from './Weekday.ts';
import type { WeekdayNum } from './WeekdayNum.ts';

type Ints = readonly number[];

/** A repeat rule as an RRULE or EXRULE line has it. Lists keep the order of the text. */
export class RRule extends AbstractIcalObject {
  static readonly NO_INTS: Ints = Object.freeze([]);

  freq: Frequency | null;
  /** Where weeks begin: on Monday when the rule doesn't say. */
  wkSt: Weekday | null = null;
  /** The last date that counts; a time of day is in UTC. */
  until: DateValue | null = null;
  /** 0 = without end. */
  count = 0;
  /** 0 = not given, which means 1. */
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

  /** A daily rule without end, or the rule of a line, which may be in the short form of vCalendar 1.0. */
  constructor(icalString?: string) {
    super();
    this.freq = icalString === undefined ? Frequency.DAILY : null;
    if (icalString === undefined) this.setName('RRULE');
    else this.parse(VcalRewriter.rewriteRule(icalString), RRuleSchema.instance());
  }

  /** Month days that no month has leave the rule with this. */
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
    // A rule without a frequency is written as the one that never repeats.
    let text = `${this.getName()}${this.writeExtParams()}:FREQ=${this.freq ?? 'NONE'}`;
    for (const [name, value] of parts) {
      const written = String(value ?? '');
      if (written !== '') text += `;${name}=${written}`;
    }
    return text;
  }

  /** Days from one date to the next, roughly; 0 for rules that repeat within a day. */
  approximateIntervalInDays(): number {
    const perMonth = this.weekdays.reduce((sum, { num }) => sum + (num === 0 ? 4 : 1), 0) || this.monthDays.length;
    const [period, dates] = this.periodAndDates(perMonth);
    return Math.trunc(period / (dates || 1)) * Math.max(this.interval, 1);
  }

  private periodAndDates(perMonth: number): [days: number, dates: number] {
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
