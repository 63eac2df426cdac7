/*
 * Turns recurrence text or parsed lines into iterators over UTC dates. Text is unfolded, split and
 * parsed into content lines, and each line then gets its own iterator, which
 * `CompoundIteratorImpl` combines as an inclusion or an exclusion. For a rule, the parts are first
 * normalized, then expanded in local time by `RuleExpansion`, and `RRuleIteratorImpl` applies the
 * end condition. Parsing happens when the iterable is created but line iterators are built on each
 * `iterator()` call, so in strict mode either step can throw.
 */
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

/**
 * Creates iterators from RRULE, EXRULE, RDATE and EXDATE lines. A recurrence set includes its start unless excluded.
 */
export class RecurrenceIteratorFactory {
  private constructor() {}

  /** In strict mode the first invalid line throws. Otherwise invalid lines are skipped. */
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
    // Date lists are handled before the start is checked, because they are the only source that
    // works without one.
    if (source instanceof RDateList) return datesOfList(source);
    if (!dtStart) throw new NullPointerException('A rule needs a start.');
    if (source instanceof RRule) return datesOfRule(source, dtStart, tzid);
    return RecurrenceIteratorFactory.createRecurrenceIterable(source, dtStart, tzid, strict).iterator();
  }

  /** Accepts rule text or parsed content lines. */
  static createRecurrenceIterable(
    rdata: string | readonly ContentLine[],
    dtStart: DateValue,
    tzid: string | null,
    strict: boolean,
  ): RecurrenceIterable {
    // `typeof null` is also 'object', so the truthiness test is what sends null to
    // `parseContentLines`, which rejects it even in lenient mode.
    const lines =
      rdata && typeof rdata === 'object' ? rdata : RecurrenceIteratorFactory.parseContentLines(rdata, tzid, strict);
    const datesOf = (line: ContentLine) =>
      line instanceof RRule ? datesOfRule(line, dtStart, tzid) : datesOfList(line);
    const datesOfLines = (...names: string[]) =>
      lines.filter((line) => names.includes(line.getName())).flatMap((line) => attempt(strict, () => datesOf(line)));
    return {
      iterator() {
        // The start is added as a list of its own because `RuleExpansion` yields it only if it
        // matches the rule.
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
    // Unfolding must come before the split. A folded line continues after a line break and would
    // otherwise be cut into two invalid lines.
    const lines = IcalParseUtil.unfoldIcal(rdata)
      .trim()
      .split(/[\r\n]+/);
    // Blank lines are removed first, so the index in a parse error counts only the remaining
    // lines, from 0.
    return lines.filter(Boolean).flatMap((line, i) => attempt(strict, () => parseLine(line, i, tzid)));
  }
}

/** Returns the callback's result in an array. If it throws, rethrows in strict mode and otherwise returns []. */
function attempt<T>(strict: boolean, create: () => T): T[] {
  // Covers creation only: errors thrown later, during iteration, reach the caller even in lenient
  // mode. `RRuleIteratorImpl` fetches its first occurrence in its constructor, so a failure there
  // still counts as creation.
  try {
    return [create()];
  } catch (error) {
    if (strict) throw error;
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
  // `RDateIteratorImpl` throws on unsorted dates. Sorting also puts duplicates side by side, so
  // comparing each date with its predecessor removes them: A, B, A becomes A, A, B and then A, B.
  const dates = list.getDatesUtc().sort((a, b) => a.compareTo(b));
  return new RDateIteratorImpl(dates.filter((date, i) => i === 0 || date.compareTo(dates[i - 1] as DateValue) !== 0));
}

function datesOfRule(rrule: RRule, dtStart: DateValue, tzid: string | null): RecurrenceIterator {
  const parts = partsOf(rrule);
  if (!parts) return new RDateIteratorImpl([]);
  const condition = conditionOf(rrule, hasTime(dtStart));
  // A count of 0 means that the rule has no COUNT. Only then may `advanceTo` jump ahead, since a
  // counted rule has to pass each skipped occurrence to its condition.
  return new RRuleIteratorImpl(dtStart, tzid, condition, new RuleExpansion(parts, dtStart), rrule.count === 0);
}

function conditionOf({ count, until }: RRule, timed: boolean): Predicate<DateValue> {
  // COUNT takes precedence: if a rule has both, UNTIL is ignored.
  if (count !== 0) return Conditions.countCondition(count);
  if (!until) return Predicates.alwaysTrue();
  if (timed === hasTime(until)) return Conditions.untilCondition(until);
  // UNTIL must match the start's type: a date becomes 00:00 for a timed rule, and an all-day rule drops the time.
  return Conditions.untilCondition(timed ? TimeUtils.dayStart(until) : TimeUtils.toDateValue(until));
}

/** Returns the parts to expand, or null if BYSETPOS can't select anything. */
function partsOf(rrule: RRule): RuleParts | null {
  const { freq } = rrule;
  if (!freq) throw new NullPointerException('A rule needs a frequency.');
  // BYYEARDAY and BYWEEKNO apply only to yearly rules. BYWEEKNO is ignored next to BYYEARDAY or BYMONTHDAY.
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
  // `RuleExpansion` supports BYSETPOS only from DAILY upward, so for finer frequencies it is
  // resolved here and removed from the parts.
  return parts.bySetPos.length > 0 && freq.ordinal < Frequency.DAILY.ordinal ? applySetPosToTimes(parts) : parts;
}

/** The time parts, indexed by the ordinal of the matching frequency. */
const TIME_PARTS = ['bySecond', 'byMinute', 'byHour'] as const;

/** For frequencies finer than daily, applies BYSETPOS once to the frequency's own list, such as BYHOUR for HOURLY. */
function applySetPosToTimes(parts: RuleParts): RuleParts | null {
  const level = parts.freq.ordinal;
  const partName = TIME_PARTS[level] ?? 'byHour';
  // Positions refer to distinct values in order, so duplicates must go before anything is counted.
  const values = Util.uniquify(parts[partName]);
  const withoutSetPos = { ...parts, bySetPos: [] };
  // BYSETPOS is dropped if the frequency's own list is empty or a finer list has several values,
  // such as BYMINUTE=0,30 in an hourly rule.
  if (values.length === 0 || TIME_PARTS.slice(0, level).some((finer) => parts[finer].length > 1)) return withoutSetPos;
  // With BYHOUR=9,12,17 in an hourly rule, BYSETPOS=-1 gives index 2 and leaves only 17.
  // BYSETPOS=4 gives index 3, which is out of range, so the result is null and `datesOfRule`
  // returns an empty iterator.
  const selected = Util.placesIn(values.length, parts.bySetPos).map((i) => values[i]);
  return selected.length > 0 ? { ...withoutSetPos, [partName]: selected } : null;
}
