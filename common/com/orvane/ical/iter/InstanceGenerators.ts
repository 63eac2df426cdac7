import { dayIn, monthIn, packed, yearIn } from '#core/gregorian.ts';
import { DTBuilder } from '../util/DTBuilder.ts';
import { type Predicate, Predicates } from '../util/Predicates.ts';
import type { DateValue } from '../values/DateValue.ts';
import type { Frequency } from '../values/Frequency.ts';
import type { Weekday } from '../values/Weekday.ts';
import { SingleValueGenerator } from './fields.ts';
import { Generator, IteratorShortCircuitingException, type ThrottledGenerator } from './Generator.ts';
import { Util } from './Util.ts';

/** One generator for each field of a date. Dates without a time of day need none for that. */
export interface FieldGenerators {
  year: ThrottledGenerator;
  month: Generator;
  day: Generator;
  hour?: Generator;
  minute?: Generator;
  second?: Generator;
}

/** Tests of a date by its fields down to the one named. */
export type FieldLimits = { [field in 'day' | 'hour' | 'minute' | 'second']?: Predicate<DateValue> };

/** Moves a builder on to the next date of a rule. */
export abstract class InstanceGenerator extends Generator {
  /** With `from`, dates before it are passed over: by years and months as long as it is far away. */
  abstract override generate(at: DTBuilder, from?: DTBuilder): boolean;
}

export class InstanceGenerators {
  private constructor() {}

  /** Whatever the fields' generators find together. A limit is asked as soon as its field has a value. */
  static serialInstanceGenerator(fields: FieldGenerators, limits: FieldLimits = {}): InstanceGenerator {
    return new SerialInstanceGenerator(fields, limits);
  }

  /**
   * Picks by place (from 1, or from -1 at the end) in each day, week, month or year of the frequency. Its dates are all
   * the listed hours, minutes and seconds of the days there, which `days` finds.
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

  /** Whether the time of day is the same every day. */
  static skipSubDayGenerators(...times: readonly Generator[]): boolean {
    return times.every((generator) => generator instanceof SingleValueGenerator);
  }
}

/** Ordered hours, minutes and seconds, each of which goes with all of the others. */
export type TimesOfDay = readonly [hours: readonly number[], minutes: readonly number[], seconds: readonly number[]];

/** The largest field by which a date lies before another: 0 the year, 1 the month … 5 the second; -1 when it doesn't. */
function behind(at: DTBuilder, other: DTBuilder): number {
  if (at.year !== other.year) return at.year < other.year ? 0 : -1;
  if (at.month !== other.month) return at.month < other.month ? 1 : -1;
  if (at.day !== other.day) return at.day < other.day ? 2 : -1;
  if (at.hour !== other.hour) return at.hour < other.hour ? 3 : -1;
  if (at.minute !== other.minute) return at.minute < other.minute ? 4 : -1;
  return at.second < other.second ? 5 : -1;
}

/**
 * How many steps a rule may take to its next date, and how many of these each date gives back. People's rules need a few
 * hundred at the most; one that steps by 90 seconds from midnight and waits for 00:01:00 would never end.
 */
const PATIENCE = 100_000;
const PATIENCE_FOR_A_DATE = 1000;

/** Turns its fields like the wheels of an odometer: the finest always, a larger one when the finer have run through. */
class SerialInstanceGenerator extends InstanceGenerator {
  private readonly year: ThrottledGenerator;
  private readonly wheels: readonly Generator[];
  private readonly limits: readonly (Predicate<DateValue> | undefined)[];
  /** What is the same every day: asked once. */
  private readonly timeOfDay: readonly Generator[];
  private started = false;
  private patience = PATIENCE;

  constructor({ year, month, day, hour, minute, second }: FieldGenerators, limits: FieldLimits) {
    super();
    const times = [hour, minute, second].filter((generator) => generator !== undefined);
    const steady = InstanceGenerators.skipSubDayGenerators(...times);
    this.year = year;
    this.wheels = steady ? [year, month, day] : [year, month, day, ...times];
    this.limits = [undefined, undefined, limits.day, limits.hour, limits.minute, limits.second].map((limit) =>
      limit === Predicates.ALWAYS_TRUE ? undefined : limit,
    );
    this.timeOfDay = steady ? times : [];
  }

  generate(at: DTBuilder, from?: DTBuilder): boolean {
    const finest = this.wheels.length - 1;
    /** The largest wheel that must move on for the date to reach `from`; -1 when none must. */
    const late = () => (from ? Math.min(behind(at, from), finest) : -1);
    let wheel = this.started ? late() : 0;
    if (wheel < 0) wheel = finest;
    if (!this.started) for (const field of this.timeOfDay) field.generate(at);
    this.started = true;
    if (from) this.year.skipTo(from.year);
    this.patience = Math.min(this.patience + PATIENCE_FOR_A_DATE, PATIENCE);
    while (wheel >= 0 && wheel <= finest) {
      if (this.patience-- <= 0) throw IteratorShortCircuitingException.instance();
      if (!this.wheels[wheel]?.generate(at)) wheel--;
      else if (late() !== wheel && (this.limits[wheel]?.apply(at.toDateTime()) ?? true)) wheel++;
    }
    return wheel >= 0;
  }
}

class SetPosInstanceGenerator extends InstanceGenerator {
  /** The first day that no period has taken yet: before the first call, a day long ago. */
  private readonly day = new DTBuilder();
  private hasDay = false;
  /** Packed. */
  private days: number[] = [];
  /** Places among the dates of `days`, from 0. */
  private picked: readonly number[] = [];
  private taken = 0;
  private readonly timesADay: number;
  private readonly setPos: readonly number[];
  /** So many dates of a period decide, unless places are counted from its end. */
  private readonly enough: number;

  constructor(
    setPos: readonly number[],
    private readonly periodStart: (date: DTBuilder, after?: number) => DTBuilder,
    private readonly dayGenerator: InstanceGenerator,
    private readonly times: TimesOfDay,
  ) {
    super();
    this.timesADay = times.reduce((product, { length }) => product * length, 1);
    this.setPos = Util.uniquify(setPos);
    this.enough = (this.setPos[0] ?? 0) > 0 ? (this.setPos.at(-1) ?? 0) : Number.POSITIVE_INFINITY;
  }

  generate(at: DTBuilder, from?: DTBuilder): boolean {
    do {
      while (this.taken === this.picked.length) {
        if (!this.pickInNextPeriod(from)) return false;
      }
      this.write(this.picked[this.taken++] as number, at);
    } while (from && behind(at, from) >= 0);
    return true;
  }

  private pickInNextPeriod(from?: DTBuilder): boolean {
    const first = from && this.periodStart(from);
    if (first && behind(this.day, first) >= 0) this.hasDay = this.dayGenerator.generate(this.day, first);
    if (!this.hasDay) return false;
    const end = this.periodStart(this.day, 1);
    this.days = [];
    do {
      this.days.push(packed(this.day.year, this.day.month, this.day.day));
      const decided = this.days.length * this.timesADay >= this.enough;
      this.hasDay = this.dayGenerator.generate(this.day, decided ? end : undefined);
    } while (this.hasDay && behind(this.day, end) >= 0);
    this.picked = Util.placesIn(this.days.length * this.timesADay, this.setPos);
    this.taken = 0;
    return true;
  }

  /** Times run through every day, seconds fastest: a place alone tells which date it is. */
  private write(place: number, at: DTBuilder): void {
    const [hours, minutes, seconds] = this.times;
    const day = this.days[Math.floor(place / this.timesADay)] as number;
    const minute = Math.floor(place / seconds.length);
    const hour = Math.floor(minute / minutes.length);
    at.year = yearIn(day);
    at.month = monthIn(day);
    at.day = dayIn(day);
    at.hour = hours[hour % hours.length] as number;
    at.minute = minutes[minute % minutes.length] as number;
    at.second = seconds[place % seconds.length] as number;
  }
}
