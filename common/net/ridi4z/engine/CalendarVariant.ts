/*
 * Derives conversion, day arithmetic and ordering from two things a subclass supplies: its family
 * and its variant name. Together they select the calendar system, which turns the date into a day
 * number and back. Most operations work on that number, so dates of different variants or
 * calendars can be compared directly.
 */
import { compare } from '#core/Int64.ts';
import { type CalendarDate, convert, moveByDays } from './CalendarDate.ts';
import { CalendarDays } from './CalendarDays.ts';
import type { CalendarFamily } from './CalendarFamily.ts';
import type { CalendarSystem } from './CalendarSystem.ts';
import type { ChronoElement } from './ChronoElement.ts';
import { ChronoEntity } from './ChronoEntity.ts';
import type { Chronology } from './Chronology.ts';
import type { ElementRule } from './ElementRule.ts';
import { EpochDays } from './EpochDays.ts';
import type { ValueType } from './ValueType.ts';
import { type VariantSource, variantName } from './VariantSource.ts';

/** The base class of dates in a calendar with several named variants, such as the Islamic calendar. */
export abstract class CalendarVariant<T extends CalendarVariant<T>>
  extends ChronoEntity<T>
  implements CalendarDate, VariantSource
{
  abstract override getChronology(): CalendarFamily<T>;
  abstract getVariant(): string;

  getDaysSinceEpochUTC(): number {
    return this.system().toUtcDays(this.getContext());
  }

  transform<D>(target: ValueType<D> | Chronology<D>, variant?: string | VariantSource): D {
    return convert(this, target, variant);
  }

  withVariant(variant: string | VariantSource): T {
    const name = variantName(variant);
    // The same variant returns this date itself. Another variant keeps the day but may change
    // year, month and day of month, and throws an `ArithmeticException` if it doesn't cover that
    // day.
    return name === this.getVariant() ? this.getContext() : this.transform(this.getChronology(), name);
  }

  plus(days: CalendarDays): T {
    // The result comes from this date's own system, so it keeps the variant.
    return moveByDays(this, days, this.system());
  }

  minus(days: CalendarDays): T {
    // Negates the amount and adds it, so 3 days become -3 and the range check in `moveByDays`
    // applies here too.
    return this.plus(CalendarDays.ZERO.minus(days));
  }

  /** Orders by day, then by variant name. */
  compareTo(other: T): number {
    const [own, others] = [this.getVariant(), other.getVariant()];
    // The names decide only when the days are equal. Two variants of the same day are therefore
    // simultaneous, yet `compareTo` does not return 0 for them.
    return this.compareByTime(other) || (own < others ? -1 : own > others ? 1 : 0);
  }

  isAfter(other: CalendarDate): boolean {
    return this.compareByTime(other) > 0;
  }

  isBefore(other: CalendarDate): boolean {
    return this.compareByTime(other) < 0;
  }

  isSimultaneous(other: CalendarDate): boolean {
    return this.compareByTime(other) === 0;
  }

  /** The rules of `EpochDays` depend on the variant, so they come from the date's calendar system, not the family. */
  override getRule<V>(element: ChronoElement<V>): ElementRule<T, V> {
    // This must come before the lookup in the base class, since one family-wide rule could not
    // serve variants with different systems.
    if (element instanceof EpochDays) return element.derive(this.system()) as unknown as ElementRule<T, V>;
    return super.getRule(element);
  }

  private compareByTime(other: CalendarDate): number {
    return compare(this.getDaysSinceEpochUTC(), other.getDaysSinceEpochUTC());
  }

  private system(): CalendarSystem<T> {
    return this.getChronology().getCalendarSystem(this.getVariant());
  }
}
