/*
 * Collects amounts of calendar and clock units and hands them to `IsoDuration` with one sign for
 * the whole duration. Each unit method ends in `set`, which returns the builder for chaining; the
 * units below a second pass through `addFraction` first.
 */
import { IllegalArgumentException, IllegalStateException } from '#core/errors.ts';
import { CalendarUnit } from '../../CalendarUnit.ts';
import { ClockUnit } from '../../ClockUnit.ts';
import { type Item, TimeSpan } from '../../engine/TimeSpan.ts';
import { IsoDuration } from '../../IsoDuration.ts';
import type { IsoUnit } from '../../IsoUnit.ts';

/** Builds a duration: `IsoDuration.ofPositive().hours(1).minutes(30).build()`. */
export class DurationBuilder {
  /**
   * Holds nonzero amounts only, at most one for each unit.
   */
  private readonly items: Item[] = [];
  /**
   * Remembers which fraction methods were called. The items cannot tell, because `millis(0)`
   * leaves none behind.
   */
  private readonly fractions = new Set<ClockUnit>();

  constructor(private readonly negative: boolean) {}

  years(amount: number): this {
    return this.set(amount, CalendarUnit.YEARS);
  }

  months(amount: number): this {
    return this.set(amount, CalendarUnit.MONTHS);
  }

  days(amount: number): this {
    return this.set(amount, CalendarUnit.DAYS);
  }

  hours(amount: number): this {
    return this.set(amount, ClockUnit.HOURS);
  }

  minutes(amount: number): this {
    return this.set(amount, ClockUnit.MINUTES);
  }

  seconds(amount: number): this {
    return this.set(amount, ClockUnit.SECONDS);
  }

  /** Milliseconds, microseconds and nanoseconds are summed into one fraction. */
  millis(amount: number): this {
    return this.addFraction(amount, ClockUnit.MILLIS);
  }

  micros(amount: number): this {
    return this.addFraction(amount, ClockUnit.MICROS);
  }

  nanos(amount: number): this {
    return this.addFraction(amount, ClockUnit.NANOS);
  }

  build(): IsoDuration {
    // Zero amounts are not stored, so a builder that was given only zeros also ends up here.
    if (this.items.length === 0) throw new IllegalStateException('Not set any amount and unit.');
    return IsoDuration.ofItems(this.items, this.negative);
  }

  private set(amount: number, unit: IsoUnit): this {
    if (this.items.some((item) => item.unit === unit)) throw new IllegalStateException(`Already registered: ${unit}`);
    if (amount !== 0) this.items.push(TimeSpan.Item.of(amount, unit));
    return this;
  }

  private addFraction(amount: number, unit: ClockUnit): this {
    if (this.fractions.has(unit)) throw new IllegalStateException(`Called twice for: ${unit}`);
    this.fractions.add(unit);
    // The sign belongs to the whole duration and is fixed in the constructor, so a fraction cannot
    // bring its own.
    if (amount < 0) throw new IllegalArgumentException(`Illegal negative amount: ${amount}`);
    return this.set(amount, unit);
  }
}
