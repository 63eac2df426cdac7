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

/** The parts of a rule that determine its occurrences, independent of any parser. An absent part is an empty array. */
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
  /** Supported only for DAILY and coarser frequencies. */
  readonly bySetPos: Ints;
}

/**
 * Generates a rule's occurrences in order, in local time. Parsing, time zones, COUNT and UNTIL are left to the caller.
 * If the start is an all-day date, so is every occurrence, and BYHOUR, BYMINUTE and BYSECOND are ignored.
 */
export class RuleExpansion {
  /** The occurrence that the last call to `next` found. */
  readonly at = new DTBuilder();
  private readonly year: ThrottledGenerator;
  private readonly dates: InstanceGenerator;
  private started = false;
  private ended: boolean;

  /** No occurrence is earlier than `start`, which is itself an occurrence only if it matches the rule. */
  constructor(
    rule: RuleParts,
    private readonly start: DateValue,
  ) {
    const parts = withDefaults(rule, start);
    const { freq, interval, wkSt, bySetPos, byHour, byMinute, bySecond } = parts;
    const hasSetPos = bySetPos.length > 0;
    this.ended = !canReachTimes(parts, start) || !hasReachableSetPos(parts);
    // BYSETPOS counts from the beginning of the period, even if the rule starts partway through it.
    const first = hasSetPos ? Util.periodStart(freq, wkSt, new DTBuilder(start)).toDate() : start;
    this.year = Generators.serialYearGenerator(freq === Frequency.YEARLY ? interval : 1, first);
    const { month, day, filter } = dateGenerators(parts, start, first);
    const times = hasTime(start) && !hasSetPos ? timeGenerators(parts, start) : {};
    const instances = InstanceGenerators.serialInstanceGenerator(
      { year: this.year, month, day, ...times },
      {
        day: filter,
        hour: Filters.byHourFilter(byHour),
        minute: Filters.byMinuteFilter(byMinute),
        second: Filters.bySecondFilter(bySecond),
      },
    );
    this.dates = hasSetPos
      ? InstanceGenerators.bySetPosInstanceGenerator(bySetPos, freq, wkSt, instances, [byHour, byMinute, bySecond])
      : instances;
  }

  /** Advances to the next occurrence, skipping any before `from`. Returns false when there are no more. */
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
    } catch (error) {
      if (error instanceof IteratorShortCircuitingException) return false;
      throw error;
    }
  }
}

/** Fills in the parts that the rule omits from its start: the month and day or the weekday, and the time of day. */
function withDefaults(parts: RuleParts, start: DateValue): RuleParts {
  const { freq, byMonth, byYearDay, byMonthDay, byWeekNo, byDay } = parts;
  const byWeekday = freq === Frequency.WEEKLY && !isNonEmpty(byDay);
  const byDate = freq.ordinal > Frequency.WEEKLY.ordinal && ![byYearDay, byMonthDay, byWeekNo, byDay].some(isNonEmpty);
  const { hour, minute, second } = new DTBuilder(start);
  const time = (list: Ints, stepped: Frequency, startValue: number) => {
    if (!hasTime(start)) return [0];
    return isNonEmpty(list) || freq.ordinal <= stepped.ordinal ? Util.uniquify(list) : [startValue];
  };
  return {
    ...parts,
    byMonth: byDate && freq === Frequency.YEARLY && !isNonEmpty(byMonth) ? [start.month()] : byMonth,
    byMonthDay: byDate ? [start.day()] : byMonthDay,
    byDay: byWeekday ? [new WeekdayNum(0, Weekday.valueOf(start))] : byDay,
    byHour: time(parts.byHour, Frequency.HOURLY, hour),
    byMinute: time(parts.byMinute, Frequency.MINUTELY, minute),
    bySecond: time(parts.bySecond, Frequency.SECONDLY, second),
  };
}

function isNonEmpty(list: readonly unknown[]): boolean {
  return list.length > 0;
}

/** The step length in seconds for SECONDLY to DAILY, indexed by frequency ordinal. */
const STEP_SECONDS = [1, 60, 3600, 86_400];

/**
 * Whether the rule's steps can ever reach a value in each of BYHOUR, BYMINUTE and BYSECOND. Without this check, a rule
 * that steps by two seconds from an even second and requires an odd one would use up its whole step budget.
 */
function canReachTimes({ freq, interval, byHour, byMinute, bySecond }: RuleParts, start: DateValue): boolean {
  const unit = STEP_SECONDS[freq.ordinal];
  if (!unit || unit >= 86_400 || !hasTime(start)) return true;
  const startValue = start.hour() * 3600 + start.minute() * 60 + start.second();
  const lists: [list: Ints, fieldSeconds: number, period: number][] = [
    [byHour, 3600, 86_400],
    [byMinute, 60, 3600],
    [bySecond, 1, 60],
  ];
  return lists.every(([list, fieldSeconds, period]) => {
    const cycle = greatestCommonDivisor(interval * unit, period);
    const isReachable = (value: number) => (startValue + period - value * fieldSeconds) % cycle < fieldSeconds;
    return fieldSeconds < unit || !isNonEmpty(list) || list.some(isReachable);
  });
}

/** False for a daily rule whose BYSETPOS positions all exceed the number of times per day, so that it never matches. */
function hasReachableSetPos({ freq, byHour, byMinute, bySecond, bySetPos }: RuleParts): boolean {
  if (freq !== Frequency.DAILY || !isNonEmpty(bySetPos)) return true;
  return Util.placesIn(byHour.length * byMinute.length * bySecond.length, bySetPos).length > 0;
}

function greatestCommonDivisor(a: number, b: number): number {
  return b === 0 ? a : greatestCommonDivisor(b, a % b);
}

/** A rule part that selects days, with factories to use it either as a filter or as the day generator. */
type DayPart = [list: readonly unknown[], filter: () => Predicate<DateValue>, generator: () => Generator];

/**
 * Creates the month and day generators and the day filter. INTERVAL counts every month or day, so for a field that
 * steps by more than 1, the BYxxx lists become filters instead of generators.
 */
function dateGenerators(parts: RuleParts, start: DateValue, first: DateValue) {
  const { freq, interval, wkSt, byMonth, byYearDay, byMonthDay, byWeekNo, byDay } = parts;
  const inYear = freq === Frequency.YEARLY && !isNonEmpty(byMonth);
  const dayParts: DayPart[] = [
    [byYearDay, () => Filters.byYearDayFilter(byYearDay), () => Generators.byYearDayGenerator(byYearDay, first)],
    [byMonthDay, () => Filters.byMonthDayFilter(byMonthDay), () => Generators.byMonthDayGenerator(byMonthDay, first)],
    [byWeekNo, () => Filters.byWeekNoFilter(byWeekNo, wkSt), () => Generators.byWeekNoGenerator(byWeekNo, wkSt, first)],
    [byDay, () => Filters.byDayFilter(byDay, inYear), () => Generators.byDayGenerator(byDay, inYear, first)],
  ];
  const presentParts = dayParts.filter(([list]) => isNonEmpty(list));
  const filters: Predicate<DateValue>[] = [];

  const months = freq === Frequency.MONTHLY ? interval : 1;
  const monthsFromList = isNonEmpty(byMonth) && months === 1;
  if (isNonEmpty(byMonth) && !monthsFromList) filters.push(Filters.byMonthFilter(byMonth));

  const daysFromList = isNonEmpty(presentParts) && (interval === 1 || freq.ordinal > Frequency.DAILY.ordinal);
  const [, , createDayGenerator] = (daysFromList && presentParts.shift()) || [];
  if (freq === Frequency.WEEKLY && interval > 1) filters.push(Filters.weekIntervalFilter(interval, wkSt, start));

  return {
    month: monthsFromList
      ? Generators.byMonthGenerator(byMonth, first)
      : Generators.serialMonthGenerator(months, first),
    day: createDayGenerator?.() ?? Generators.serialDayGenerator(interval, start, STEP_SECONDS[freq.ordinal]),
    filter: Predicates.and([...filters, ...presentParts.map(([, filter]) => filter())]),
  };
}

/**
 * A time field is generated from its BYxxx list if it is finer than the frequency, or if it has a list and the interval
 * is 1. Otherwise it steps by the interval.
 */
function timeGenerators({ freq, interval, byHour, byMinute, bySecond }: RuleParts, start: DateValue) {
  const unit = STEP_SECONDS[freq.ordinal];
  const usesList = (field: Frequency, list: Ints) =>
    freq.ordinal > field.ordinal || (isNonEmpty(list) && interval === 1);
  return {
    hour: usesList(Frequency.HOURLY, byHour)
      ? Generators.byHourGenerator(byHour, start)
      : Generators.serialHourGenerator(interval, start, unit),
    minute: usesList(Frequency.MINUTELY, byMinute)
      ? Generators.byMinuteGenerator(byMinute, start)
      : Generators.serialMinuteGenerator(interval, start, unit),
    second: usesList(Frequency.SECONDLY, bySecond)
      ? Generators.bySecondGenerator(bySecond, start)
      : Generators.serialSecondGenerator(interval, start),
  };
}
