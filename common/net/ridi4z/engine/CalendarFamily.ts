/*
 * Groups several calendar systems that share one date type and picks between them by variant name.
 * The builder collects the systems, checks them and registers the finished family. Dates then ask
 * the family for the system of their own variant, and a time line binds one variant's system to
 * step through its days.
 */
import { ChronoException, IllegalArgumentException } from '#core/errors.ts';
import { textHash } from '#core/hash.ts';
import { compare } from '#core/Int64.ts';
import { CalendarDays } from './CalendarDays.ts';
import type { CalendarSystem } from './CalendarSystem.ts';
import type { CalendarVariant } from './CalendarVariant.ts';
import type { ChronoElement } from './ChronoElement.ts';
import { Chronology, ChronologyBuilder } from './Chronology.ts';
import type { ChronoMerger } from './ChronoMerger.ts';
import { EpochDays } from './EpochDays.ts';
import type { TimeLine } from './TimeLine.ts';
import type { ValueType } from './ValueType.ts';

/** The calendar systems of a family, keyed by variant name. */
type Calendars<T> = ReadonlyMap<string, CalendarSystem<T>>;

class Builder<T extends CalendarVariant<T>> extends ChronologyBuilder<T> {
  private constructor(
    chronoType: ValueType<T>,
    merger: ChronoMerger<T>,
    readonly calendars: Calendars<T>,
  ) {
    super(chronoType, merger);
    // `getCalendarSystem` relies on this check when it takes the first calendar without testing
    // for undefined.
    if (calendars.size === 0) throw new IllegalArgumentException('Missing calendar variants.');
  }

  static setUp<T extends CalendarVariant<T>>(
    chronoType: ValueType<T>,
    merger: ChronoMerger<T>,
    calendars: Calendars<T>,
  ): Builder<T> {
    return new Builder(chronoType, merger, calendars);
  }

  build(): CalendarFamily<T> {
    return Chronology.register(new CalendarFamily(this));
  }
}

/** The chronology of a calendar with named variants. */
export class CalendarFamily<T extends CalendarVariant<T>> extends Chronology<T> {
  static readonly Builder = Builder;

  private readonly calendars: Calendars<T>;

  constructor(parts: Builder<T>) {
    super(parts);
    this.calendars = parts.calendars;
  }

  override isSupported(element: ChronoElement<unknown> | null): boolean {
    // `EpochDays` counts as supported without being registered, because `CalendarVariant.getRule`
    // derives its rule from the date's own calendar system.
    return element instanceof EpochDays || super.isSupported(element);
  }

  override hasCalendarSystem(): boolean {
    return true;
  }

  override getCalendarSystem(variant = ''): CalendarSystem<T> {
    // A name that is not in the map is handed to the base class.
    if (variant !== '') return this.calendars.get(variant) ?? super.getCalendarSystem(variant);
    // Without a variant the choice must be unambiguous: a family of one calendar returns it, a
    // family of two or more throws.
    const [only, ...others] = this.calendars.values();
    if (others.length > 0) throw new ChronoException('Cannot determine calendar system without variant.');
    return only as CalendarSystem<T>;
  }

  getTimeLine(variant: string): TimeLine<T> {
    // The system is looked up once here and reused for every step and limit of the time line.
    return new CalendarTimeLine(this.chronoType, variant, this.getCalendarSystem(variant));
  }
}

/** The day-by-day time line of one variant. */
class CalendarTimeLine<T extends CalendarVariant<T>> implements TimeLine<T> {
  constructor(
    private readonly chronoType: ValueType<T>,
    private readonly variant: string,
    private readonly system: CalendarSystem<T>,
  ) {}

  compare(first: T, second: T): number {
    return compare(first.getDaysSinceEpochUTC(), second.getDaysSinceEpochUTC());
  }

  stepForward(date: T): T | null {
    // The last day has no successor, so the result is null. Calling `plus` there would go past the
    // system's maximum.
    return date.getDaysSinceEpochUTC() === this.system.getMaximumSinceUTC() ? null : date.plus(CalendarDays.ONE);
  }

  stepBackwards(date: T): T | null {
    // Likewise, the first day of the variant's range has no predecessor.
    return date.getDaysSinceEpochUTC() === this.system.getMinimumSinceUTC() ? null : date.minus(CalendarDays.ONE);
  }

  getMinimum(): T {
    return this.system.toDate(this.system.getMinimumSinceUTC());
  }

  getMaximum(): T {
    return this.system.toDate(this.system.getMaximumSinceUTC());
  }

  equals(other: unknown): boolean {
    // The system itself is not compared, as the date type and variant name stand for it.
    return other instanceof CalendarTimeLine && other.chronoType === this.chronoType && other.variant === this.variant;
  }

  hashCode(): number {
    // Uses the same two fields as `equals`, so equal time lines have equal hashes. `Math.imul` and
    // `| 0` keep the result a 32-bit integer.
    return (textHash(this.chronoType.typeName) + Math.imul(31, textHash(this.variant))) | 0;
  }
}
