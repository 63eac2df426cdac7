import { dayIn, monthIn, packed, yearIn } from '#core/gregorian.ts';
import { DTBuilder } from '../util/DTBuilder.ts';
import { type Predicate, Predicates } from '../util/Predicates.ts';
import type { DateValue } from '../values/DateValue.ts';
import type { Frequency } from '../values/Frequency.ts';
import type { Weekday } from '../values/Weekday.ts';
import { SingleValueGenerator } from './fields.ts';
import { Generator, IteratorShortCircuitingException, type ThrottledGenerator } from './Generator.ts';
import { Util } from './Util.ts';

/** One generator per date field. The time fields are omitted for all-day dates. */
export interface FieldGenerators {
  year: ThrottledGenerator;
  month: Generator;
  day: Generator;
  hour?: Generator;
  minute?: Generator;
  second?: Generator;
}

/** Filters by field. Each may only look at its own field and larger ones, because the finer ones aren't set yet. */
export type FieldLimits = { [field in 'day' | 'hour' | 'minute' | 'second']?: Predicate<DateValue> };

/** Advances a builder to the next occurrence of a rule. */
export abstract class InstanceGenerator extends Generator {
  /** Skips occurrences before `from`, a whole year or month at a time where possible. */
  abstract override generate(at: DTBuilder, from?: DTBuilder): boolean;
}

export class InstanceGenerators {
  private constructor() {}

  /** Generates every combination of the field generators' values. Each filter runs as soon as its field is set. */
  static serialInstanceGenerator(fields: FieldGenerators, filters: FieldLimits = {}): InstanceGenerator {
    return new SerialInstanceGenerator(fields, filters);
  }

  /**
   * Implements BYSETPOS: selects by position (1 is the first, -1 the last) within each period of the frequency. A
   * period's candidates are the days that `days` generates in it, combined with every time in `times`.
   */
  static bySetPosInstanceGenerator(
    setPos: readonly number[],
    freq: Frequency,
    wkst: Weekday,
    days: InstanceGenerator,
    times: TimesOfDay,
  ): InstanceGenerator {
    return new SetPosInstanceGenerator(setPos, (date, after) => Util.periodStart(freq, wkst, date, after), days, times);
  }

  /** Whether each time field has a single value, so that the time of day only needs to be set once. */
  static skipSubDayGenerators(...times: readonly Generator[]): boolean {
    return times.every((generator) => generator instanceof SingleValueGenerator);
  }
}

/** Sorted hours, minutes and seconds. The times of day are their Cartesian product. */
export type TimesOfDay = readonly [hours: readonly number[], minutes: readonly number[], seconds: readonly number[]];

/** If `at` is before `other`, returns the index of the largest field that differs (0 = year … 5 = second), else -1. */
function laggingField(at: DTBuilder, other: DTBuilder): number {
  if (at.year !== other.year) return at.year < other.year ? 0 : -1;
  if (at.month !== other.month) return at.month < other.month ? 1 : -1;
  if (at.day !== other.day) return at.day < other.day ? 2 : -1;
  if (at.hour !== other.hour) return at.hour < other.hour ? 3 : -1;
  if (at.minute !== other.minute) return at.minute < other.minute ? 4 : -1;
  return at.second < other.second ? 5 : -1;
}

/**
 * The step budget, which stops rules that never match, such as one that steps by 90 seconds from midnight and requires
 * 00:01:00. Each requested occurrence refills part of it. Realistic rules need a few hundred steps at most.
 */
const MAX_STEP_BUDGET = 100_000;
const STEPS_PER_OCCURRENCE = 1000;

/** Advances the finest field, and carries into the next larger field whenever one runs out of values. */
class SerialInstanceGenerator extends InstanceGenerator {
  private readonly year: ThrottledGenerator;
  private readonly generators: readonly Generator[];
  private readonly filters: readonly (Predicate<DateValue> | undefined)[];
  /** The time generators, if the time of day is constant. They run only once. */
  private readonly timeOfDay: readonly Generator[];
  private started = false;
  private stepBudget = MAX_STEP_BUDGET;

  constructor({ year, month, day, hour, minute, second }: FieldGenerators, filters: FieldLimits) {
    super();
    const times = [hour, minute, second].filter((generator) => generator !== undefined);
    const isTimeConstant = InstanceGenerators.skipSubDayGenerators(...times);
    this.year = year;
    this.generators = isTimeConstant ? [year, month, day] : [year, month, day, ...times];
    this.filters = [undefined, undefined, filters.day, filters.hour, filters.minute, filters.second].map((filter) =>
      filter === Predicates.ALWAYS_TRUE ? undefined : filter,
    );
    this.timeOfDay = isTimeConstant ? times : [];
  }

  generate(at: DTBuilder, from?: DTBuilder): boolean {
    const finest = this.generators.length - 1;
    /** The index of the largest field that must advance to reach `from`, or -1 if `from` has been reached. */
    const laggingLevel = () => (from ? Math.min(laggingField(at, from), finest) : -1);
    let level = this.started ? laggingLevel() : 0;
    if (level < 0) level = finest;
    if (!this.started) for (const field of this.timeOfDay) field.generate(at);
    this.started = true;
    if (from) this.year.skipTo(from.year);
    this.stepBudget = Math.min(this.stepBudget + STEPS_PER_OCCURRENCE, MAX_STEP_BUDGET);
    while (level >= 0 && level <= finest) {
      if (this.stepBudget-- <= 0) throw IteratorShortCircuitingException.instance();
      if (!this.generators[level]?.generate(at)) level--;
      else if (laggingLevel() !== level && (this.filters[level]?.apply(at.toDateTime()) ?? true)) level++;
    }
    return level >= 0;
  }
}

class SetPosInstanceGenerator extends InstanceGenerator {
  /** The first day of the next unprocessed period. Before the first call it is a date in the distant past. */
  private readonly day = new DTBuilder();
  private hasDay = false;
  /** The current period's days, as packed dates. */
  private days: number[] = [];
  /** The zero-based indexes that BYSETPOS selects from the current period's candidates. */
  private selected: readonly number[] = [];
  private nextSelected = 0;
  private readonly timesPerDay: number;
  private readonly setPos: readonly number[];
  /** How many of a period's candidates must be generated: the highest position, or all if a position is negative. */
  private readonly candidatesNeeded: number;

  constructor(
    setPos: readonly number[],
    private readonly periodStart: (date: DTBuilder, after?: number) => DTBuilder,
    private readonly dayGenerator: InstanceGenerator,
    private readonly times: TimesOfDay,
  ) {
    super();
    this.timesPerDay = times.reduce((product, { length }) => product * length, 1);
    this.setPos = Util.uniquify(setPos);
    this.candidatesNeeded = (this.setPos[0] ?? 0) > 0 ? (this.setPos.at(-1) ?? 0) : Number.POSITIVE_INFINITY;
  }

  generate(at: DTBuilder, from?: DTBuilder): boolean {
    do {
      while (this.nextSelected === this.selected.length) {
        if (!this.selectInNextPeriod(from)) return false;
      }
      this.write(this.selected[this.nextSelected++] as number, at);
    } while (from && laggingField(at, from) >= 0);
    return true;
  }

  private selectInNextPeriod(from?: DTBuilder): boolean {
    const first = from && this.periodStart(from);
    if (first && laggingField(this.day, first) >= 0) this.hasDay = this.dayGenerator.generate(this.day, first);
    if (!this.hasDay) return false;
    const end = this.periodStart(this.day, 1);
    this.days = [];
    do {
      this.days.push(packed(this.day.year, this.day.month, this.day.day));
      const hasEnough = this.days.length * this.timesPerDay >= this.candidatesNeeded;
      this.hasDay = this.dayGenerator.generate(this.day, hasEnough ? end : undefined);
    } while (this.hasDay && laggingField(this.day, end) >= 0);
    this.selected = Util.placesIn(this.days.length * this.timesPerDay, this.setPos);
    this.nextSelected = 0;
    return true;
  }

  /** Writes the candidate at `index` into the builder. Candidates are ordered by day, hour, minute and second. */
  private write(index: number, at: DTBuilder): void {
    const [hours, minutes, seconds] = this.times;
    const day = this.days[Math.floor(index / this.timesPerDay)] as number;
    const minute = Math.floor(index / seconds.length);
    const hour = Math.floor(minute / minutes.length);
    at.year = yearIn(day);
    at.month = monthIn(day);
    at.day = dayIn(day);
    at.hour = hours[hour % hours.length] as number;
    at.minute = minutes[minute % minutes.length] as number;
    at.second = seconds[index % seconds.length] as number;
  }
}
