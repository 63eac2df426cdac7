import { isEqual } from '#core/comparing.ts';
import { IllegalArgumentException } from '#core/errors.ts';
import { CalendarUnit } from './CalendarUnit.ts';
import type { ChronoUnit } from './engine/ChronoUnit.ts';
import type { Normalizer } from './engine/Normalizer.ts';
import type { Item, TimeSpan } from './engine/TimeSpan.ts';
import { IsoDuration } from './IsoDuration.ts';
import { amountsOf, isCounted, totalsOf, withHoursAsDays } from './internal/duration/durationTotals.ts';

/**
 * Carries overflow into the next longer unit: 90 minutes become 1 hour 30 minutes, 14 months become 1 year 2 months.
 */
export class StdNormalizer implements Normalizer {
  private constructor(
    /** Whether 24 hours are converted to a day. */
    private readonly mixed: boolean,
  ) {}

  static ofMixedUnits(): StdNormalizer {
    return new StdNormalizer(true);
  }

  static ofCalendarUnits(): StdNormalizer {
    return new StdNormalizer(false);
  }

  static ofClockUnits(): StdNormalizer {
    return new StdNormalizer(false);
  }

  static comparator(): StdNormalizer {
    return new StdNormalizer(false);
  }

  /** Sorts longer units first. Throws for different units of the same length, such as years and week-based years. */
  static compare(first: ChronoUnit, second: ChronoUnit): number {
    const difference = second.getLength() - first.getLength();
    if (difference === 0 && !isEqual(first, second)) {
      throw new IllegalArgumentException('Mixing different units of same length not allowed.');
    }
    return difference;
  }

  compare(first: Item, second: Item): number {
    return StdNormalizer.compare(first.unit, second.unit);
  }

  normalize(timespan: TimeSpan): IsoDuration {
    const span = IsoDuration.from(timespan);
    const totals = this.mixed ? withHoursAsDays(totalsOf(span)) : totalsOf(span);
    const others = span.getTotalLength().filter(({ unit }) => !isCounted(unit));
    // Weeks are converted to days only if the result has months or other days as well.
    const weeks = { amount: span.getPartialAmount(CalendarUnit.WEEKS), unit: CalendarUnit.WEEKS };
    const isInWeeks = totals.months === 0n && totals.days === BigInt(weeks.amount) * 7n;
    const amounts = isInWeeks ? [weeks, ...amountsOf({ ...totals, days: 0n })] : amountsOf(totals);
    return IsoDuration.ofItems([...others, ...amounts], span.isNegative());
  }
}
