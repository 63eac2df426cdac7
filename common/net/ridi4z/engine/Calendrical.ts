/*
 * Reduces a date to its day number, which the chronology's calendar system computes, and builds
 * comparison, equality, hashing and day arithmetic on it. Dates of different calendars can
 * therefore be ordered with `isAfter`, `isBefore` and `isSimultaneous`, while `compareTo` and
 * `equals` stay within one calendar. Steps in other units go to `TimePoint`.
 */
import { ClassCastException } from '#core/errors.ts';
import { longHash } from '#core/hash.ts';
import { compare, type Int64 } from '#core/Int64.ts';
import { type CalendarDate, convert, moveByDays } from './CalendarDate.ts';
import { CalendarDays } from './CalendarDays.ts';
import type { Chronology } from './Chronology.ts';
import type { ChronoUnit } from './ChronoUnit.ts';
import { TimePoint } from './TimePoint.ts';
import type { TimeSpan } from './TimeSpan.ts';
import type { ValueType } from './ValueType.ts';
import type { VariantSource } from './VariantSource.ts';

/** The base class of dates in a calendar without variants. */
export abstract class Calendrical<T extends Calendrical<T>> extends TimePoint<T> implements CalendarDate {
  getDaysSinceEpochUTC(): number {
    return this.getChronology().getCalendarSystem().toUtcDays(this.getContext());
  }

  transform<D>(target: ValueType<D> | Chronology<D>, variant?: string | VariantSource): D {
    return convert(this, target, variant);
  }

  override plus(days: CalendarDays): T;
  override plus(timeSpan: TimeSpan): T;
  override plus(amount: Int64, unit: ChronoUnit): T;
  override plus(by: CalendarDays | TimeSpan | Int64, unit?: ChronoUnit): T {
    // Whole days are added through the calendar system, so only time spans and amounts with a unit
    // reach the superclass.
    if (by instanceof CalendarDays) return moveByDays(this, by, this.getChronology().getCalendarSystem());
    return super.plus(by as Int64, unit as ChronoUnit);
  }

  override minus(days: CalendarDays): T;
  override minus(timeSpan: TimeSpan): T;
  override minus(amount: Int64, unit: ChronoUnit): T;
  override minus(by: CalendarDays | TimeSpan | Int64, unit?: ChronoUnit): T {
    // Subtracts by adding the negated days: minus 3 days becomes plus (0 - 3) days.
    if (by instanceof CalendarDays) return this.plus(CalendarDays.ZERO.minus(by));
    return super.minus(by as Int64, unit as ChronoUnit);
  }

  /** Compares with a date of any calendar by day number. */
  compareByTime(other: CalendarDate): number {
    return compare(this.getDaysSinceEpochUTC(), other.getDaysSinceEpochUTC());
  }

  compareTo(other: T): number {
    // Throws for another calendar even if both dates fall on the same day, unlike `compareByTime`.
    if (other.getChronology().chronoType !== this.getChronology().chronoType) {
      throw new ClassCastException(
        'Cannot compare different types of dates, use instance of EpochDays as comparator instead.',
      );
    }
    return this.compareByTime(other);
  }

  override isAfter(other: CalendarDate): boolean {
    return this.compareByTime(other) > 0;
  }

  override isBefore(other: CalendarDate): boolean {
    return this.compareByTime(other) < 0;
  }

  override isSimultaneous(other: CalendarDate): boolean {
    return this.compareByTime(other) === 0;
  }

  equals(other: unknown): boolean {
    if (this === other) return true;
    // Needs the same chronology instance as well as the same day. The hash uses the day number
    // alone, so equal dates share a hash, and so do dates of other calendars on that day.
    return (
      other instanceof Calendrical &&
      other.getChronology() === this.getChronology() &&
      other.getDaysSinceEpochUTC() === this.getDaysSinceEpochUTC()
    );
  }

  hashCode(): number {
    return longHash(this.getDaysSinceEpochUTC());
  }
}
