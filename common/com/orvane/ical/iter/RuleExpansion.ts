import { DTBuilder } from '../util/DTBuilder.ts';
import { type Predicate, Predicates } from '../util/Predicates.ts';
import { type DateValue, hasTime } from '../values/DateValue.ts';
import { Frequency } from '../values/Frequency.ts';
import { Weekday } from '../values/Weekday.ts';
import { WeekdayNum } from '../values/WeekdayNum.ts';
import { Filters } from './Filters.ts';
import { type Generator, IteratorShortCircuitingException, type ThrottledGenerator } from './Generator.ts';
import { Generators } from './Generators.ts';
import { type InstanceGenerator, InstanceGenerators } from './InstanceGenerators.ts';
import { Util } from './Util.ts';

type Ints = readonly number[];

/** What decides on the dates of a rule, wherever it was read. A list that the rule doesn't have is empty. */
export interface RuleParts {
  readonly freq: Frequency;
  /** At least 1. */
  readonly interval: number;
  readonly wkSt: Weekday;
  readonly byMonth: Ints;
  readonly byYearDay: Ints;
  readonly byMonthDay: Ints;
  readonly byWeekNo: Ints;
  readonly byDay: readonly WeekdayNum[];
  readonly byHour: Ints;
  readonly byMinute: Ints;
  readonly bySecond: Ints;
  /** Only for rules that repeat daily or less often. */
  readonly bySetPos: Ints;
}

/**
 * The dates of a rule in their order, by the wall clock and without end: texts, zones, COUNT and UNTIL are up to the
 * caller. Where the start has no time of day, no date has one, and lists of hours, minutes and seconds mean nothing.
 */
export class RuleExpansion {
  /** The date that `next` has found. */
  readonly at = new DTBuilder();
  private readonly year: ThrottledGenerator;
  private readonly dates: InstanceGenerator;
  private started = false;
  private ended: boolean;

  /** No date lies before the start, which needn't be one of them. */
  constructor(
    rule: RuleParts,
    private readonly start: DateValue,
  ) {
    const parts = completed(rule, start);
    const { freq, interval, wkSt, bySetPos, byHour, byMinute, bySecond } = parts;
    const picks = bySetPos.length > 0;
    this.ended = !meetsTimes(parts, start) || !hasPlaces(parts);
    // Places are counted from the beginning of a period, even when the rule starts later in it.
    const first = picks ? Util.periodStart(freq, wkSt, new DTBuilder(start)).toDate() : start;
    this.year = Generators.serialYearGenerator(freq === Frequency.YEARLY ? interval : 1, first);
    const { month, day, limit } = dateGenerators(parts, start, first);
    const times = hasTime(start) && !picks ? timeGenerators(parts, start) : {};
    const instances = InstanceGenerators.serialInstanceGenerator(
      { year: this.year, month, day, ...times },
      {
        day: limit,
        hour: Filters.byHourFilter(byHour),
        minute: Filters.byMinuteFilter(byMinute),
        second: Filters.bySecondFilter(bySecond),
      },
    );
    this.dates = picks
      ? InstanceGenerators.bySetPosInstanceGenerator(bySetPos, freq, wkSt, instances, [byHour, byMinute, bySecond])
      : instances;
  }

  /** Moves on to the next date, with `from` to the next that isn't before it. False once the rule has no more. */
  next(from?: DateValue): boolean {
    const earliest = this.started || (from && from.compareTo(this.start) > 0) ? from : this.start;
    this.started = true;
    this.ended ||= !this.generate(earliest && new DTBuilder(earliest));
    return !this.ended;
  }

  private generate(from?: DTBuilder): boolean {
    try {
      const found = this.dates.generate(this.at, from);
      this.year.workDone();
      return found;
    } catch (signal) {
      if (signal instanceof IteratorShortCircuitingException) return false;
      throw signal;
    }
  }
}

/** What a rule leaves open, its start says: the month and day or the weekday, and the time of day. */
function completed(parts: RuleParts, start: DateValue): RuleParts {
  const { freq, byMonth, byYearDay, byMonthDay, byWeekNo, byDay } = parts;
  const byWeekday = freq === Frequency.WEEKLY && !isGiven(byDay);
  const byDate = freq.ordinal > Frequency.WEEKLY.ordinal && ![byYearDay, byMonthDay, byWeekNo, byDay].some(isGiven);
  const { hour, minute, second } = new DTBuilder(start);
  const time = (list: Ints, stepped: Frequency, own: number) => {
    if (!hasTime(start)) return [0];
    return isGiven(list) || freq.ordinal <= stepped.ordinal ? Util.uniquify(list) : [own];
  };
  return {
    ...parts,
    byMonth: byDate && freq === Frequency.YEARLY && !isGiven(byMonth) ? [start.month()] : byMonth,
    byMonthDay: byDate ? [start.day()] : byMonthDay,
    byDay: byWeekday ? [new WeekdayNum(0, Weekday.valueOf(start))] : byDay,
    byHour: time(parts.byHour, Frequency.HOURLY, hour),
    byMinute: time(parts.byMinute, Frequency.MINUTELY, minute),
    bySecond: time(parts.bySecond, Frequency.SECONDLY, second),
  };
}

function isGiven(list: readonly unknown[]): boolean {
  return list.length > 0;
}

/** Seconds in a step of the frequencies that step through the time, SECONDLY to DAILY. */
const STEPS = [1, 60, 3600, 86_400];

/**
 * Even steps come through the same times of day again and again. Whether each list has one of them: a rule that steps by
 * two seconds from an even one would wait for an odd one until its patience ends.
 */
function meetsTimes({ freq, interval, byHour, byMinute, bySecond }: RuleParts, start: DateValue): boolean {
  const unit = STEPS[freq.ordinal];
  if (!unit || unit >= 86_400 || !hasTime(start)) return true;
  const own = start.hour() * 3600 + start.minute() * 60 + start.second();
  const lists: [list: Ints, lasts: number, period: number][] = [
    [byHour, 3600, 86_400],
    [byMinute, 60, 3600],
    [bySecond, 1, 60],
  ];
  return lists.every(([list, lasts, period]) => {
    const cycle = greatestCommonDivisor(interval * unit, period);
    const isMet = (value: number) => (own + period - value * lasts) % cycle < lasts;
    return lasts < unit || !isGiven(list) || list.some(isMet);
  });
}

/** Each day has as many places as its lists make times: a daily rule that asks for more would look for them for ever. */
function hasPlaces({ freq, byHour, byMinute, bySecond, bySetPos }: RuleParts): boolean {
  if (freq !== Frequency.DAILY || !isGiven(bySetPos)) return true;
  return Util.placesIn(byHour.length * byMinute.length * bySecond.length, bySetPos).length > 0;
}

function greatestCommonDivisor(a: number, b: number): number {
  return b === 0 ? a : greatestCommonDivisor(b, a % b);
}

/** A part that names days: as a limit to the days that another finds, and as the one that finds them. */
type DayPart = [list: readonly unknown[], limit: () => Predicate<DateValue>, generator: () => Generator];

/** An interval is counted through all months or days: lists then only leave out some of its steps. */
function dateGenerators(parts: RuleParts, start: DateValue, first: DateValue) {
  const { freq, interval, wkSt, byMonth, byYearDay, byMonthDay, byWeekNo, byDay } = parts;
  const inYear = freq === Frequency.YEARLY && !isGiven(byMonth);
  const all: DayPart[] = [
    [byYearDay, () => Filters.byYearDayFilter(byYearDay), () => Generators.byYearDayGenerator(byYearDay, first)],
    [byMonthDay, () => Filters.byMonthDayFilter(byMonthDay), () => Generators.byMonthDayGenerator(byMonthDay, first)],
    [byWeekNo, () => Filters.byWeekNoFilter(byWeekNo, wkSt), () => Generators.byWeekNoGenerator(byWeekNo, wkSt, first)],
    [byDay, () => Filters.byDayFilter(byDay, inYear), () => Generators.byDayGenerator(byDay, inYear, first)],
  ];
  const named = all.filter(([list]) => isGiven(list));
  const limits: Predicate<DateValue>[] = [];

  const months = freq === Frequency.MONTHLY ? interval : 1;
  const listsMonths = isGiven(byMonth) && months === 1;
  if (isGiven(byMonth) && !listsMonths) limits.push(Filters.byMonthFilter(byMonth));

  const listsDays = isGiven(named) && (interval === 1 || freq.ordinal > Frequency.DAILY.ordinal);
  const [, , findDays] = (listsDays && named.shift()) || [];
  if (freq === Frequency.WEEKLY && interval > 1) limits.push(Filters.weekIntervalFilter(interval, wkSt, start));

  return {
    month: listsMonths ? Generators.byMonthGenerator(byMonth, first) : Generators.serialMonthGenerator(months, first),
    day: findDays?.() ?? Generators.serialDayGenerator(interval, start, STEPS[freq.ordinal]),
    limit: Predicates.and([...limits, ...named.map(([, limit]) => limit())]),
  };
}

/** Times that the rule doesn't step through, or by ones, are there by their lists. */
function timeGenerators({ freq, interval, byHour, byMinute, bySecond }: RuleParts, start: DateValue) {
  const unit = STEPS[freq.ordinal];
  const lists = (field: Frequency, list: Ints) => freq.ordinal > field.ordinal || (isGiven(list) && interval === 1);
  return {
    hour: lists(Frequency.HOURLY, byHour)
      ? Generators.byHourGenerator(byHour, start)
      : Generators.serialHourGenerator(interval, start, unit),
    minute: lists(Frequency.MINUTELY, byMinute)
      ? Generators.byMinuteGenerator(byMinute, start)
      : Generators.serialMinuteGenerator(interval, start, unit),
    second: lists(Frequency.SECONDLY, bySecond)
      ? Generators.bySecondGenerator(bySecond, start)
      : Generators.serialSecondGenerator(interval, start),
  };
}
