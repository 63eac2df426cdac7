import { isEqual } from '#core/comparing.ts';
import { IllegalStateException } from '#core/errors.ts';
import { hashOf } from '#core/hash.ts';
import { type Int64, multiply, truncDiv } from '#core/Int64.ts';
import { once } from '#core/once.ts';
import { addLong, multiplyLong, negateLong, subtractLong, wholeNumber } from './base/longs.ts';
import { CalendarUnit } from './CalendarUnit.ts';
import { ClockUnit } from './ClockUnit.ts';
import { AbstractDuration } from './engine/AbstractDuration.ts';
import type { ChronoUnit } from './engine/ChronoUnit.ts';
import type { Normalizer } from './engine/Normalizer.ts';
import type { TimeMetric } from './engine/TimeMetric.ts';
import type { TimePoint } from './engine/TimePoint.ts';
import { type Item, TimeSpan } from './engine/TimeSpan.ts';
import type { ValueType } from './engine/ValueType.ts';
import type { IsoUnit } from './IsoUnit.ts';
import { ApproximateNormalizer } from './internal/duration/ApproximateNormalizer.ts';
import { DurationBuilder } from './internal/duration/DurationBuilder.ts';
import { DurationFormatter } from './internal/duration/DurationFormatter.ts';
import { DurationMetric, ZonalMetric } from './internal/duration/durationMetrics.ts';
import { parseDuration } from './internal/duration/durationParser.ts';
import { durationText } from './internal/duration/durationText.ts';
import { type Amount, amountsOf, isCounted, sumOf } from './internal/duration/durationTotals.ts';
import { StdNormalizer } from './StdNormalizer.ts';
import { Timezone } from './tz/Timezone.ts';
import { Weekcycle } from './Weekcycle.ts';

/**
 * An ISO-8601 duration: `IsoDuration.parsePeriod("P1Y2M3DT4H")`. It has one sign and at most one amount per unit, and
 * can be added to dates and times: `date.plus(IsoDuration.of(3, CalendarUnit.MONTHS))`.
 */
export class IsoDuration extends AbstractDuration {
  static readonly typeName = 'net.ridi4z.IsoDuration';
  static readonly ZERO = new IsoDuration([], false);

  private constructor(
    /** Sorted longest unit first, without zero amounts. Fractions of a second are stored as nanoseconds. */
    private readonly items: readonly Item[],
    private readonly negative: boolean,
  ) {
    super();
  }

  static get Builder(): typeof DurationBuilder {
    return DurationBuilder;
  }
  static get Formatter(): typeof DurationFormatter {
    return DurationFormatter;
  }

  static ofZero(): IsoDuration {
    return IsoDuration.ZERO;
  }

  /** A negative amount gives a negative duration. */
  static of(amount: Int64, unit: IsoUnit): IsoDuration {
    return IsoDuration.ofItems([{ amount: amount < 0 ? negateLong(amount) : amount, unit }], amount < 0);
  }

  static ofCalendarUnits(years: number, months: number, days: number): IsoDuration {
    const { YEARS, MONTHS, DAYS } = CalendarUnit;
    return IsoDuration.create(
      new Map([
        [YEARS, years],
        [MONTHS, months],
        [DAYS, days],
      ]),
      false,
    );
  }

  static ofClockUnits(hours: number, minutes: number, seconds: number): IsoDuration {
    const { HOURS, MINUTES, SECONDS } = ClockUnit;
    return IsoDuration.create(
      new Map([
        [HOURS, hours],
        [MINUTES, minutes],
        [SECONDS, seconds],
      ]),
      false,
    );
  }

  static ofPositive(): DurationBuilder {
    return new DurationBuilder(false);
  }

  static ofNegative(): DurationBuilder {
    return new DurationBuilder(true);
  }

  static compose(calendarPeriod: TimeSpan, clockPeriod: TimeSpan): IsoDuration {
    return IsoDuration.from(calendarPeriod).plus(clockPeriod);
  }

  static from(timespan: TimeSpan): IsoDuration {
    if (timespan instanceof IsoDuration) return timespan;
    return IsoDuration.ofItems(timespan.getTotalLength(), timespan.isNegative());
  }

  static create(amounts: ReadonlyMap<IsoUnit, Int64>, negative: boolean): IsoDuration {
    const items = Array.from(amounts, ([unit, amount]) => ({ amount, unit }));
    return IsoDuration.ofItems(items, negative);
  }

  /** Amounts of the same unit are summed. */
  static ofItems(amounts: readonly Amount[], negative: boolean): IsoDuration {
    const ordered = amounts
      .map(({ amount, unit }) => TimeSpan.Item.of(...inNanos(amount, unit)))
      .filter(({ amount }) => amount !== 0)
      .sort((first, second) => StdNormalizer.compare(first.unit, second.unit));
    const items: Item[] = [];
    for (const item of ordered) {
      const last = items.at(-1);
      if (last && isEqual(last.unit, item.unit)) {
        items[items.length - 1] = TimeSpan.Item.of(addLong(last.amount, item.amount), item.unit);
      } else items.push(item);
    }
    return items.length === 0 ? IsoDuration.ZERO : new IsoDuration(items, negative);
  }

  /** Compares durations by adding them to `base`, since a month equals 30 days in June but not in July. */
  static comparator<T extends TimePoint<T>>(base: T): (first: IsoDuration, second: IsoDuration) => number {
    return (first, second) => {
      if (first.negative !== second.negative) return first.negative ? -1 : 1;
      return Math.sign(base.plus(first).compareTo(base.plus(second)));
    };
  }

  static parsePeriod(text: string): IsoDuration {
    return parseDuration(text, 'ALL');
  }

  static parseCalendarPeriod(text: string): IsoDuration {
    return parseDuration(text, 'CALENDAR');
  }

  static parseClockPeriod(text: string): IsoDuration {
    return parseDuration(text, 'CLOCK');
  }

  static parseWeekBasedPeriod(text: string): IsoDuration {
    return parseDuration(text, 'WEEK_BASED');
  }

  static formatter(pattern: string): DurationFormatter;
  static formatter<U extends IsoUnit>(type: ValueType<U>, pattern: string): DurationFormatter<U>;
  static formatter(...by: [string] | [ValueType<IsoUnit>, string]): DurationFormatter {
    return DurationFormatter.ofPattern(...(by as [ValueType<IsoUnit>, string]));
  }

  /** Returns a metric for these units: `PlainDate.of(2020, 1, 31).until(end, IsoDuration.in(MONTHS, DAYS))`. */
  static in(...units: readonly IsoUnit[]): TimeMetric<IsoDuration>;
  /** Returns a metric for local times in a zone, which accounts for offset changes between them. */
  static in(tz: Timezone, ...units: readonly IsoUnit[]): TimeMetric<IsoDuration>;
  static in(first?: Timezone | IsoUnit, ...units: readonly IsoUnit[]): TimeMetric<IsoDuration> {
    if (first instanceof Timezone) return new ZonalMetric(first, ...units);
    return new DurationMetric(...(first ? [first, ...units] : units));
  }

  static inYearsMonthsDays(): TimeMetric<IsoDuration> {
    return statics().YMD_METRIC;
  }

  static inClockUnits(): TimeMetric<IsoDuration> {
    return statics().CLOCK_METRIC;
  }

  static inWeekBasedUnits(): TimeMetric<IsoDuration> {
    return statics().WEEK_BASED_METRIC;
  }

  /** Normalizes every unit to its usual range, counting 24 hours as a day. */
  static get STD_PERIOD(): StdNormalizer {
    return statics().STD_PERIOD;
  }
  static get STD_CALENDAR_PERIOD(): StdNormalizer {
    return statics().STD_CALENDAR_PERIOD;
  }
  static get STD_CLOCK_PERIOD(): StdNormalizer {
    return statics().STD_CLOCK_PERIOD;
  }

  /** Rounds to the nearest multiple of `steps` hours. */
  static approximateHours(steps: number): Normalizer {
    return new ApproximateNormalizer(steps, ClockUnit.HOURS);
  }

  static approximateMinutes(steps: number): Normalizer {
    return new ApproximateNormalizer(steps, ClockUnit.MINUTES);
  }

  static approximateSeconds(steps: number): Normalizer {
    return new ApproximateNormalizer(steps, ClockUnit.SECONDS);
  }

  /** Rounds to a single unit, such as "2 years" or "3 days". */
  static approximateMaxUnitOnly(): Normalizer {
    return new ApproximateNormalizer(1, null);
  }

  /** Like `approximateMaxUnitOnly`, but seven or more days are rounded to weeks. */
  static approximateMaxUnitOrWeeks(): Normalizer {
    return new ApproximateNormalizer(1, null, true);
  }

  override getTotalLength(): readonly Item[] {
    return this.items;
  }

  override isNegative(): boolean {
    return this.negative;
  }

  override contains(unit: ChronoUnit): boolean {
    return super.contains(isFraction(unit) ? ClockUnit.NANOS : unit);
  }

  /** Each sub-second unit returns the whole fraction, truncated: 1,234,567 nanoseconds are also 1 millisecond. */
  override getPartialAmount(unit: ChronoUnit): Int64 {
    return isFraction(unit)
      ? truncDiv(super.getPartialAmount(ClockUnit.NANOS), unit.nanos)
      : super.getPartialAmount(unit);
  }

  /** Throws if the sum would need mixed signs, such as one month minus one day. */
  plus(timespan: TimeSpan): IsoDuration;
  plus(amount: Int64, unit: IsoUnit): IsoDuration;
  plus(by: TimeSpan | Int64, unit?: IsoUnit): IsoDuration {
    if (typeof by === 'object') return this.merge(IsoDuration.from(by)) ?? this.addTotals(by);
    const other = IsoDuration.of(by, unit as IsoUnit);
    const [item] = other.items;
    if (!item) return this;
    const existing = this.items.find((own) => StdNormalizer.compare(own.unit, item.unit) === 0);
    const cancelsOut = existing?.amount === item.amount && other.negative !== this.negative;
    return cancelsOut ? this.filterItems((own) => own !== existing) : this.plus(other);
  }

  /** Returns a copy with the amount of one unit replaced, or a normalized copy. */
  with(amount: Int64, unit: IsoUnit): IsoDuration;
  with(normalizer: Normalizer): IsoDuration;
  with(change: Int64 | Normalizer, unit?: IsoUnit): IsoDuration {
    if (typeof change === 'object') return IsoDuration.from(change.normalize(this));
    const [wanted, own] = inNanos(change, unit as IsoUnit);
    return this.plus(subtractLong(wanted, this.signedAmount(own)), own);
  }

  multipliedBy(factor: number): IsoDuration {
    const times = wholeNumber(Math.abs(factor));
    const items = this.items.map(({ amount, unit }) => ({ amount: multiplyLong(amount, times), unit }));
    return IsoDuration.ofItems(items, this.negative !== factor < 0);
  }

  inverse(): IsoDuration {
    return this.multipliedBy(-1);
  }

  abs(): IsoDuration {
    return this.negative ? this.inverse() : this;
  }

  /** Returns an array with the sum, or with both durations if they can't be added unit by unit. */
  union(timespan: TimeSpan): readonly IsoDuration[] {
    const other = IsoDuration.from(timespan);
    const sum = this.merge(other);
    return sum ? [sum] : [this, other];
  }

  toCalendarPeriod(): IsoDuration {
    return this.filterItems(({ unit }) => unit instanceof CalendarUnit);
  }

  toClockPeriod(): IsoDuration {
    return this.filterItems(({ unit }) => unit instanceof ClockUnit);
  }

  /** Calendar units longer than a day are dropped. */
  toClockPeriodWithDaysAs24Hours(): IsoDuration {
    const hours = { amount: multiply(this.getPartialAmount(CalendarUnit.DAYS), 24), unit: ClockUnit.HOURS };
    return IsoDuration.ofItems([hours, ...this.toClockPeriod().items], this.negative);
  }

  equals(other: unknown): boolean {
    return (
      other instanceof IsoDuration &&
      other.negative === this.negative &&
      other.items.length === this.items.length &&
      this.items.every((item, i) => item.equals(other.items[i]))
    );
  }

  hashCode(): number {
    return hashOf(this.negative ? 1 : 0, ...this.items.map((item) => item.hashCode()));
  }

  /** Returns a string such as "P1Y2M3DT4H5M6,500000000S", in which each unit has its own letter. */
  override toString(): string {
    return durationText(this, 'NORMAL');
  }

  /** Returns standard ISO-8601, converting units such as quarters and decades. Throws for a negative duration. */
  toStringISO(): string {
    return durationText(this, 'ISO');
  }

  toStringXML(): string {
    return durationText(this, 'XML');
  }

  /** Adds unit by unit. Returns null if some of the sums are negative but not all. */
  private merge(other: IsoDuration): IsoDuration | null {
    const items = [...this.items, ...other.items.filter(({ unit }) => !this.contains(unit))];
    const amounts = items.map(({ unit }) => addLong(this.signedAmount(unit), other.signedAmount(unit)));
    const isNegative = amounts.every((amount) => amount < 0);
    if (!isNegative && amounts.some((amount) => amount < 0)) return null;
    const sums = items.map(({ unit }, i) => {
      const amount = amounts[i] as Int64;
      return { amount: isNegative ? negateLong(amount) : amount, unit };
    });
    return IsoDuration.ofItems(sums, isNegative);
  }

  /** Adds the normalized totals, so that units can borrow from each other, such as hours from a day. */
  private addTotals(other: TimeSpan): IsoDuration {
    const sum = sumOf(this, other);
    const rest = sum.nanos || sum.days;
    const isMixed = sum.months < 0n ? rest > 0n : sum.months > 0n && rest < 0n;
    const hasOthers = [this, other].some((span) => span.getTotalLength().some(({ unit }) => !isCounted(unit)));
    if (isMixed || hasOthers) {
      throw new IllegalStateException(`Mixed signs in result time span not allowed: ${this} PLUS ${other}`);
    }
    return IsoDuration.ofItems(amountsOf(sum), sum.months < 0n || rest < 0n);
  }

  private signedAmount(unit: ChronoUnit): Int64 {
    const amount = this.getPartialAmount(unit);
    return this.negative ? negateLong(amount) : amount;
  }

  private filterItems(test: (item: Item) => boolean): IsoDuration {
    const items = this.items.filter(test);
    return items.length === 0 ? IsoDuration.ZERO : new IsoDuration(items, this.negative);
  }
}

/** Converts an amount of a sub-second unit to nanoseconds, and leaves other units unchanged. */
function inNanos<U extends ChronoUnit>(amount: Int64, unit: U): [Int64, U | ClockUnit] {
  const whole = wholeNumber(amount);
  return isFraction(unit) ? [multiplyLong(whole, unit.nanos), ClockUnit.NANOS] : [whole, unit];
}

function isFraction(unit: ChronoUnit): unit is ClockUnit {
  return unit instanceof ClockUnit && unit.nanos < 1e9;
}

const statics = once(() => {
  const { YEARS, MONTHS, WEEKS, DAYS } = CalendarUnit;
  const { HOURS, MINUTES, SECONDS, NANOS } = ClockUnit;
  return {
    YMD_METRIC: IsoDuration.in(YEARS, MONTHS, DAYS),
    CLOCK_METRIC: IsoDuration.in(HOURS, MINUTES, SECONDS, NANOS),
    WEEK_BASED_METRIC: IsoDuration.in(Weekcycle.YEARS, WEEKS, DAYS),
    STD_PERIOD: StdNormalizer.ofMixedUnits(),
    STD_CALENDAR_PERIOD: StdNormalizer.ofCalendarUnits(),
    STD_CLOCK_PERIOD: StdNormalizer.ofClockUnits(),
  };
});
