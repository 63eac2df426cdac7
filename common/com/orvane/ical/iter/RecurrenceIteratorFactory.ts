import { GeneralException, NullPointerException } from '#core/errors.ts';
import { trim } from '#core/trim.ts';
import { type Predicate, Predicates } from '../util/Predicates.ts';
import { TimeUtils } from '../util/TimeUtils.ts';
import { type DateValue, hasTime } from '../values/DateValue.ts';
import { Frequency } from '../values/Frequency.ts';
import { IcalParseUtil } from '../values/IcalParseUtil.ts';
import { RDateList } from '../values/RDateList.ts';
import { RRule } from '../values/RRule.ts';
import { Weekday } from '../values/Weekday.ts';
import { CompoundIteratorImpl } from './CompoundIteratorImpl.ts';
import { Conditions } from './Conditions.ts';
import { RDateIteratorImpl } from './RDateIteratorImpl.ts';
import type { RecurrenceIterable, RecurrenceIterator } from './RecurrenceIterator.ts';
import { RRuleIteratorImpl } from './RRuleIteratorImpl.ts';
import { RuleExpansion, type RuleParts } from './RuleExpansion.ts';
import { Util } from './Util.ts';

export type ContentLine = RRule | RDateList;

/** Makes iterators of rule texts: lines of RRULE, EXRULE, RDATE and EXDATE. The start is a date of every set. */
export class RecurrenceIteratorFactory {
  private constructor() {}

  /** A strict reader fails at the first line that it can't use, another leaves it out. */
  static createRecurrenceIterator(
    rdata: string,
    dtStart: DateValue,
    tzid: string | null,
    strict?: boolean,
  ): RecurrenceIterator;
  static createRecurrenceIterator(rrule: RRule, dtStart: DateValue, tzid: string | null): RecurrenceIterator;
  static createRecurrenceIterator(rdates: RDateList): RecurrenceIterator;
  static createRecurrenceIterator(
    source: string | RRule | RDateList,
    dtStart?: DateValue,
    tzid: string | null = null,
    strict = true,
  ): RecurrenceIterator {
    if (source instanceof RDateList) return datesOfList(source);
    if (!dtStart) throw new NullPointerException('A rule needs a start.');
    if (source instanceof RRule) return datesOfRule(source, dtStart, tzid);
    return RecurrenceIteratorFactory.createRecurrenceIterable(source, dtStart, tzid, strict).iterator();
  }

  /** Of a text, or of lines that are read already. */
  static createRecurrenceIterable(
    rdata: string | readonly ContentLine[],
    dtStart: DateValue,
    tzid: string | null,
    strict: boolean,
  ): RecurrenceIterable {
    const lines =
      rdata && typeof rdata === 'object' ? rdata : RecurrenceIteratorFactory.parseContentLines(rdata, tzid, strict);
    const datesOf = (line: ContentLine) =>
      line instanceof RRule ? datesOfRule(line, dtStart, tzid) : datesOfList(line);
    const datesOfLines = (...names: string[]) =>
      lines.filter((line) => names.includes(line.getName())).flatMap((line) => attempt(strict, () => datesOf(line)));
    return {
      iterator() {
        const start = new RDateIteratorImpl([TimeUtils.toUtc(dtStart, tzid)]);
        return new CompoundIteratorImpl([start, ...datesOfLines('RRULE', 'RDATE')], datesOfLines('EXRULE', 'EXDATE'));
      },
    };
  }

  static join(a: RecurrenceIterator, b: readonly (RecurrenceIterator | null)[]): RecurrenceIterator {
    return new CompoundIteratorImpl([a, ...b.filter((dates) => dates != null)], []);
  }

  static except(included: RecurrenceIterator, excluded: RecurrenceIterator): RecurrenceIterator {
    return new CompoundIteratorImpl([included], [excluded]);
  }

  static parseContentLines(rdata: string, tzid: string | null, strict: boolean): ContentLine[] {
    if (rdata == null) throw new NullPointerException('There is no rule text.');
    const lines = IcalParseUtil.unfoldIcal(rdata)
      .trim()
      .split(/[\r\n]+/);
    return lines.filter(Boolean).flatMap((line, i) => attempt(strict, () => parseLine(line, i, tzid)));
  }
}

/** Nothing in place of what fails, unless the reader is strict. */
function attempt<T>(strict: boolean, make: () => T): T[] {
  try {
    return [make()];
  } catch (failure) {
    if (strict) throw failure;
    return [];
  }
}

function parseLine(line: string, index: number, tzid: string | null): ContentLine {
  const text = trim(line);
  if (/^(?:R|EX)RULE[:;]/.test(text)) return new RRule(text);
  if (/^(?:R|EX)DATE[:;]/.test(text)) return new RDateList(text, tzid ?? '');
  throw new GeneralException(`ParseException ${line}, ${index}`);
}

function datesOfList(list: RDateList): RecurrenceIterator {
  const dates = list.getDatesUtc().sort((a, b) => a.compareTo(b));
  return new RDateIteratorImpl(dates.filter((date, i) => i === 0 || date.compareTo(dates[i - 1] as DateValue) !== 0));
}

function datesOfRule(rrule: RRule, dtStart: DateValue, tzid: string | null): RecurrenceIterator {
  const parts = partsOf(rrule);
  if (!parts) return new RDateIteratorImpl([]);
  const condition = conditionOf(rrule, hasTime(dtStart));
  return new RRuleIteratorImpl(dtStart, tzid, condition, new RuleExpansion(parts, dtStart), rrule.count === 0);
}

function conditionOf({ count, until }: RRule, timed: boolean): Predicate<DateValue> {
  if (count !== 0) return Conditions.countCondition(count);
  if (!until) return Predicates.alwaysTrue();
  if (timed === hasTime(until)) return Conditions.untilCondition(until);
  // A date ends timed rules as it begins, and whole days with itself.
  return Conditions.untilCondition(timed ? TimeUtils.dayStart(until) : TimeUtils.toDateValue(until));
}

/** What the rule expands by, or null when its places pick nothing. */
function partsOf(rrule: RRule): RuleParts | null {
  const { freq } = rrule;
  if (!freq) throw new NullPointerException('A rule needs a frequency.');
  // Days of the year and weeks count for yearly rules alone, and weeks only where no days are numbered.
  const yearly = freq === Frequency.YEARLY;
  const byMonthDay = rrule.getByMonthDay();
  const byYearDay = yearly ? rrule.getByYearDay() : [];
  const parts = {
    freq,
    interval: Math.max(rrule.interval, 1),
    wkSt: rrule.wkSt ?? Weekday.MO,
    byMonth: rrule.getByMonth(),
    byYearDay,
    byMonthDay,
    byWeekNo: yearly && byYearDay.length + byMonthDay.length === 0 ? rrule.getByWeekNo() : [],
    byDay: rrule.byDay,
    byHour: rrule.getByHour(),
    byMinute: rrule.getByMinute(),
    bySecond: rrule.getBySecond(),
    bySetPos: rrule.getBySetPos(),
  };
  return parts.bySetPos.length > 0 && freq.ordinal < Frequency.DAILY.ordinal ? pickTimes(parts) : parts;
}

/** Lists of times, each at the place of the frequency that steps through it. */
const TIMES = ['bySecond', 'byMinute', 'byHour'] as const;

/** Below a day, places pick from the rule's own list of times, the same ones every day. */
function pickTimes(parts: RuleParts): RuleParts | null {
  const place = parts.freq.ordinal;
  const own = TIMES[place] ?? 'byHour';
  const values = Util.uniquify(parts[own]);
  const others = { ...parts, bySetPos: [] };
  if (values.length === 0 || TIMES.slice(0, place).some((finer) => parts[finer].length > 1)) return others;
  const picked = Util.placesIn(values.length, parts.bySetPos).map((i) => values[i]);
  return picked.length > 0 ? { ...others, [own]: picked } : null;
}
