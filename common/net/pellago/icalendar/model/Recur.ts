/*
 * Parses, writes and expands recurrence rules. Text is cut into name and value pairs, which go
 * into plain fields or, for the numeric BY parts, into a map of lists keyed by part name; one
 * table of bounds limits those lists and also sets the order in which they are written. `getDates`
 * and `getNextDate` both draw on the same generator of instants, which applies UNTIL and COUNT and
 * hands the stored parts to the expander. Expansion needs a frequency, so a rule built without
 * arguments must be given one first.
 */
import { IllegalArgumentException } from '#core/errors.ts';
import type { RuleParts } from '#ical/iter/RuleExpansion.ts';
import { Frequency } from '#ical/values/Frequency.ts';
import { Weekday } from '#ical/values/Weekday.ts';
import { WeekdayNum } from '#ical/values/WeekdayNum.ts';
import { CompatibilityHints } from '../util/CompatibilityHints.ts';
import { inZoneOf } from '../util/Dates.ts';
import { Numbers } from '../util/Numbers.ts';
import { TimeZones } from '../util/TimeZones.ts';
import { DateList } from './DateList.ts';
import { DateTime, ICalDate } from './dateValues.ts';
import { NumberList } from './NumberList.ts';
import { Period } from './Period.ts';
import { ICalValue } from './parameter/ICalValue.ts';
import { instantsOfRule } from './ruleDates.ts';
import { WeekDay, WeekDayList } from './WeekDay.ts';

/** For each rule part that is a list of numbers: the minimum, the maximum, and whether negative values are allowed. */
const BOUNDS = new Map<string, [number, number, boolean]>([
  ['BYMONTH', [1, 12, false]],
  ['BYWEEKNO', [1, 53, true]],
  ['BYYEARDAY', [1, 366, true]],
  ['BYMONTHDAY', [1, 31, true]],
  ['BYHOUR', [0, 23, false]],
  ['BYMINUTE', [0, 59, false]],
  ['BYSECOND', [0, 59, false]],
  ['BYSETPOS', [1, 366, true]],
]);

/** A recurrence rule such as FREQ=WEEKLY;BYDAY=MO,WE. It is expanded in the zone of the seed, the series' start. */
export class Recur {
  static readonly FREQ = 'FREQ';
  static readonly UNTIL = 'UNTIL';
  static readonly COUNT = 'COUNT';
  static readonly INTERVAL = 'INTERVAL';
  static readonly BYSECOND = 'BYSECOND';
  static readonly BYMINUTE = 'BYMINUTE';
  static readonly BYHOUR = 'BYHOUR';
  static readonly BYDAY = 'BYDAY';
  static readonly BYMONTHDAY = 'BYMONTHDAY';
  static readonly BYYEARDAY = 'BYYEARDAY';
  static readonly BYWEEKNO = 'BYWEEKNO';
  static readonly BYMONTH = 'BYMONTH';
  static readonly BYSETPOS = 'BYSETPOS';
  static readonly WKST = 'WKST';
  static readonly SECONDLY = 'SECONDLY';
  static readonly MINUTELY = 'MINUTELY';
  static readonly HOURLY = 'HOURLY';
  static readonly DAILY = 'DAILY';
  static readonly WEEKLY = 'WEEKLY';
  static readonly MONTHLY = 'MONTHLY';
  static readonly YEARLY = 'YEARLY';

  /** A value below 1 counts as 1. */
  interval = -1;
  /**
   * Stays null after the constructor without arguments, until `setFrequency` is called.
   */
  private frequency: string | null = null;
  private until: ICalDate | null = null;
  /** A value below 1 means no COUNT. */
  private count = -1;
  /**
   * Null leaves WKST out of the text, and expansion then starts weeks on Monday.
   */
  private weekStartDay: string | null = null;
  private dayList = new WeekDayList();
  /**
   * Keyed by rule part name. A part has no entry until it is parsed or its getter is called.
   */
  private readonly lists = new Map<string, NumberList>();
  private readonly experimentalValues = new Map<string, string>();

  constructor(value?: string | null);
  constructor(frequency: string, end: ICalDate | number | null);
  /**
   * Leaving out `end` makes `text` a whole rule, while passing it, even as null, makes `text` a
   * bare frequency. So `('DAILY', null)` is an endless daily rule, but `('DAILY')` alone is parsed
   * and fails for want of a value.
   */
  constructor(text?: string | null, end?: ICalDate | number | null) {
    if (text === undefined) return;
    if (end === undefined) this.read(text ?? '');
    else this.frequency = text;
    if (typeof end === 'number') this.count = end;
    else if (end) this.until = end;
    // Checked only after all parts are read, so FREQ may stand anywhere in the text.
    this.checkFrequency();
  }

  getFrequency(): string | null {
    return this.frequency;
  }

  setFrequency(frequency: string | null): void {
    this.frequency = frequency;
    this.checkFrequency();
  }

  getUntil(): ICalDate | null {
    return this.until;
  }

  /** Clears COUNT, because a rule can't have both. */
  setUntil(until: ICalDate | null): void {
    this.until = until;
    this.count = -1;
  }

  getCount(): number {
    return this.count;
  }

  /**
   * Drops UNTIL even if the new count is below 1, which leaves the rule without an end.
   */
  setCount(count: number): void {
    this.count = count;
    this.until = null;
  }

  getWeekStartDay(): string | null {
    return this.weekStartDay;
  }

  setWeekStartDay(day: string | null): void {
    // The object is built only for its check: an unknown day throws here, before the field
    // changes.
    if (day !== null) new WeekDay(day);
    this.weekStartDay = day;
  }

  /**
   * Like the other number list getters, this returns the rule's own list, so adding to it changes
   * the rule.
   */
  getMonthList(): NumberList {
    return this.listOf(Recur.BYMONTH);
  }

  getWeekNoList(): NumberList {
    return this.listOf(Recur.BYWEEKNO);
  }

  getYearDayList(): NumberList {
    return this.listOf(Recur.BYYEARDAY);
  }

  getMonthDayList(): NumberList {
    return this.listOf(Recur.BYMONTHDAY);
  }

  getDayList(): WeekDayList {
    return this.dayList;
  }

  getHourList(): NumberList {
    return this.listOf(Recur.BYHOUR);
  }

  getMinuteList(): NumberList {
    return this.listOf(Recur.BYMINUTE);
  }

  getSecondList(): NumberList {
    return this.listOf(Recur.BYSECOND);
  }

  getSetPosList(): NumberList {
    return this.listOf(Recur.BYSETPOS);
  }

  /** Non-standard rule parts, which are kept under relaxed parsing. */
  getExperimentalValues(): Map<string, string> {
    return this.experimentalValues;
  }

  /** The occurrences from the seed on that lie in the period. The period's end is exclusive. */
  getDates(periodStart: ICalDate, periodEnd: ICalDate, value: ICalValue | null): DateList;
  getDates(seed: ICalDate, period: Period, value: ICalValue | null): DateList;
  getDates(
    seed: ICalDate,
    periodStart: ICalDate,
    periodEnd: ICalDate,
    value: ICalValue | null,
    maxCount?: number,
  ): DateList;
  getDates(
    seed: ICalDate,
    second: ICalDate | Period,
    third: ICalDate | ICalValue | null,
    fourth: ICalValue | null = null,
    maxCount = -1,
  ): DateList {
    // The argument types tell the overloads apart. A Period brings its own start and end, and a
    // date in third place means an explicit range. Otherwise the first date is both the seed and
    // the start of the range.
    const [start, end, value] =
      second instanceof Period
        ? [second.start, second.end, third as ICalValue | null]
        : third instanceof ICalDate
          ? [second, third, fourth]
          : [seed, second, third];
    const dates = new DateList(value);
    if (seed instanceof DateTime && seed.isUtc) dates.setUtc(true);
    else if (seed instanceof DateTime) dates.setTimeZone(seed.timeZone);
    const [from, to] = [start.getTimeInMillis(), end.getTimeInMillis()];
    // The generator includes its upper bound, so 1 ms is taken off to keep the period's end out.
    for (const instant of this.instants(seed, from, to - 1)) {
      // Only dates inside the period count towards `maxCount`. The default of -1 never equals a
      // size, so it sets no limit.
      if (dates.size() === maxCount) break;
      // With a COUNT the generator starts at the seed, so it can yield instants before the period.
      if (instant < from) continue;
      dates.add(value?.equals(ICalValue.DATE) ? new ICalDate(instant) : inZoneOf(seed, instant));
    }
    return dates;
  }

  /** The first occurrence after `startDate`, or the first of all if that is null. */
  getNextDate(seed: ICalDate, startDate: ICalDate | null): ICalDate | null {
    // Negative infinity lies before every instant, so with no start date the first occurrence
    // passes the test below.
    const after = startDate?.getTimeInMillis() ?? Number.NEGATIVE_INFINITY;
    for (const instant of this.instants(seed, after, Number.POSITIVE_INFINITY)) {
      if (instant <= after) continue;
      return seed instanceof DateTime ? inZoneOf(seed, instant) : new ICalDate(instant);
    }
    return null;
  }

  toString(): string {
    const { weekStartDay, until, count, interval } = this;
    const parts: [string, unknown][] = [
      [Recur.FREQ, this.frequency ?? ''],
      [Recur.WKST, weekStartDay],
      [Recur.UNTIL, until],
      [Recur.COUNT, count >= 1 ? count : null],
      [Recur.INTERVAL, interval >= 1 ? interval : null],
    ];
    for (const name of BOUNDS.keys()) {
      // BYDAY has no numeric bounds and so no entry in the table. It is slipped in here, between
      // BYMONTHDAY and BYHOUR.
      if (name === Recur.BYHOUR) parts.push([Recur.BYDAY, this.dayList]);
      parts.push([name, this.lists.get(name)]);
    }
    // Parts with empty text are dropped, except FREQ. For example, BYDAY=MO;COUNT=3;FREQ=WEEKLY is
    // written back as FREQ=WEEKLY;COUNT=3;BYDAY=MO.
    return parts
      .map(([name, value]) => [name, String(value ?? '')])
      .filter(([name, text]) => text !== '' || name === Recur.FREQ)
      .map((part) => part.join('='))
      .join(';');
  }

  private listOf(name: string): NumberList {
    let list = this.lists.get(name);
    // The new list is stored at once, so that what a caller adds to it belongs to the rule. The
    // cast holds because the getters pass only names that are in the table.
    if (!list) this.lists.set(name, (list = new NumberList(...(BOUNDS.get(name) as [number, number, boolean]))));
    return list;
  }

  private read(text: string): void {
    // Both separators are treated alike, so names fall on even positions and values on odd ones:
    // FREQ=DAILY;COUNT=2 gives FREQ, DAILY, COUNT, 2. A trailing semicolon does no harm, as empty
    // tokens are removed.
    const tokens = text.split(/[;=]+/).filter((token) => token !== '');
    for (let i = 0; i < tokens.length; i += 2) {
      const [name, value] = [tokens[i] as string, tokens[i + 1]];
      if (value === undefined) {
        throw new IllegalArgumentException(`Missing expected token, last token: ${name}`);
      }
      this.readPart(name, value);
    }
  }

  private readPart(name: string, value: string): void {
    const bounds = BOUNDS.get(name);
    switch (name) {
      case Recur.FREQ:
        this.frequency = value;
        break;
      case Recur.UNTIL:
        // A value with a time is given the UTC zone and then marked as UTC, whether or not its
        // text ends in Z. The field is set directly, not through `setUntil`, so a COUNT in the
        // same text survives.
        this.until = value.includes('T') ? new DateTime(value, TimeZones.utcTimeZone) : new ICalDate(value);
        if (this.until instanceof DateTime) this.until.isUtc = true;
        break;
      case Recur.COUNT:
        this.count = Numbers.parseInt(value);
        break;
      case Recur.INTERVAL:
        this.interval = Numbers.parseInt(value);
        break;
      case Recur.WKST:
        this.setWeekStartDay(value);
        break;
      case Recur.BYDAY:
        this.dayList = new WeekDayList(value);
        break;
      case Recur.BYSETPOS:
        // Position 0 selects nothing, but is accepted and written back.
        this.lists.set(name, new NumberList(value, -1, 366, true));
        break;
      default:
        // Names match exactly, so a lower-case `bymonth` has no bounds and is handled as a
        // non-standard part.
        if (bounds) this.lists.set(name, new NumberList(value, ...bounds));
        else if (CompatibilityHints.isHintEnabled(CompatibilityHints.KEY_RELAXED_PARSING)) {
          this.experimentalValues.set(name, value);
        } else throw new IllegalArgumentException(`Invalid recurrence rule part: ${name}=${value}`);
    }
  }

  private checkFrequency(): void {
    const { frequency } = this;
    if (frequency === null) {
      throw new IllegalArgumentException('A recurrence rule MUST contain a FREQ rule part.');
    }
    if (!Frequency.values().some(({ name }) => name === frequency)) {
      throw new IllegalArgumentException(`Invalid FREQ rule part '${frequency}' in recurrence rule`);
    }
  }

  /** Yields the occurrences up to `to` in order, in epoch milliseconds. Those before `from` may be skipped. */
  private *instants(seed: ICalDate, from: number, to: number): Generator<number> {
    const days = this.dayList.toArrayList();
    // `parts` leaves out unreachable days. If all were left out, the expander would get an empty
    // list, as if the rule had no BYDAY, and a rule with only 54MO would produce dates. The length
    // test is needed because `every` is true for an empty list.
    if (days.length > 0 && days.every(isBeyondYear)) return;
    // Parsed text can hold both UNTIL and COUNT; then whichever is reached first ends the series.
    const until = Math.min(to, this.until?.getTimeInMillis() ?? to);
    if (this.count < 1) {
      yield* instantsOfRule(this.parts(), seed, from, until);
      return;
    }
    let left = this.count;
    // COUNT is counted from the seed, so expansion has to begin there even if the caller asks for
    // a later range. With FREQ=DAILY;COUNT=3 from 1 May and a range from 3 May, this yields 1, 2
    // and 3 May, and `getDates` keeps only the last. Starting at `from` would wrongly give 3, 4
    // and 5 May.
    for (const instant of instantsOfRule(this.parts(), seed, seed.getTimeInMillis(), until)) {
      // Tests the old value and then lowers it: with a count of 3, instants pass at 3, 2 and 1,
      // and a fourth ends the series.
      if (left-- === 0) return;
      yield instant;
    }
  }

  private parts(): RuleParts {
    // Reads the map directly instead of through `listOf`, so expanding a rule adds no empty lists
    // to it.
    const numbers = (name: string) => this.lists.get(name)?.toArrayList() ?? [];
    return {
      freq: Frequency.valueOf(this.frequency ?? ''),
      interval: Math.max(this.interval, 1),
      wkSt: Weekday.valueOf(new WeekDay(this.weekStartDay ?? 'MO').day),
      byMonth: numbers(Recur.BYMONTH),
      byYearDay: numbers(Recur.BYYEARDAY),
      byMonthDay: numbers(Recur.BYMONTHDAY),
      byWeekNo: numbers(Recur.BYWEEKNO),
      byDay: this.dayList
        .toArrayList()
        .filter((day) => !isBeyondYear(day))
        .map(({ day, offset }) => new WeekdayNum(offset, Weekday.valueOf(day))),
      byHour: numbers(Recur.BYHOUR),
      byMinute: numbers(Recur.BYMINUTE),
      bySecond: numbers(Recur.BYSECOND),
      bySetPos: numbers(Recur.BYSETPOS),
    };
  }
}

/** No year has a 54th Monday. */
function isBeyondYear({ offset }: WeekDay): boolean {
  // Covers both directions: 54MO and -54MO are out of reach, 53MO is not. An offset of 0, meaning
  // every such weekday, passes.
  return Math.abs(offset) > 53;
}
