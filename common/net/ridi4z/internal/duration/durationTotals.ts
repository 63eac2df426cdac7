import { toInt64 } from '#core/Int64.ts';
import { CalendarUnit } from '../../CalendarUnit.ts';
import { ClockUnit } from '../../ClockUnit.ts';
import type { ChronoUnit } from '../../engine/ChronoUnit.ts';
import type { Item, TimeSpan } from '../../engine/TimeSpan.ts';

export type Amount = Pick<Item, 'amount' | 'unit'>;

/** The totals of a duration's calendar and clock units. Months are never converted to days. */
interface Totals {
  readonly months: bigint;
  readonly days: bigint;
  readonly nanos: bigint;
}

const NANOS_PER_DAY = 86_400_000_000_000n;

/** Whether the unit is included in `Totals`. */
export function isCounted(unit: ChronoUnit): boolean {
  return unit instanceof CalendarUnit || unit instanceof ClockUnit;
}

/** Returns the totals, ignoring the sign of the span. */
export function totalsOf(span: TimeSpan): Totals {
  const total = (perUnit: (unit: ChronoUnit) => number) =>
    span.getTotalLength().reduce((sum, { amount, unit }) => sum + BigInt(amount) * BigInt(perUnit(unit)), 0n);
  return {
    months: total((unit) => (unit instanceof CalendarUnit ? unit.months : 0)),
    days: total((unit) => (unit instanceof CalendarUnit ? unit.days : 0)),
    nanos: total((unit) => (unit instanceof ClockUnit ? unit.nanos : 0)),
  };
}

/** Returns the signed sum of two spans. If there is a time part, days are converted to 24 hours each. */
export function sumOf(first: TimeSpan, second: TimeSpan): Totals {
  const sum = { months: 0n, days: 0n, nanos: 0n };
  for (const span of [first, second]) {
    const { months, days, nanos } = totalsOf(span);
    const sign = span.isNegative() ? -1n : 1n;
    sum.months += months * sign;
    sum.days += days * sign;
    sum.nanos += nanos * sign;
    if (sum.nanos === 0n) continue;
    sum.nanos += sum.days * NANOS_PER_DAY;
    sum.days = 0n;
  }
  return sum;
}

/** Converts every full 24 hours to a day. */
export function withHoursAsDays({ months, days, nanos }: Totals): Totals {
  return { months, days: days + nanos / NANOS_PER_DAY, nanos: nanos % NANOS_PER_DAY };
}

/** Splits the totals into amounts of the standard units. The totals must have one sign, which is dropped. */
export function amountsOf({ months, days, nanos }: Totals): readonly Amount[] {
  const seconds = nanos / 1_000_000_000n;
  const amounts: [bigint, ChronoUnit][] = [
    [months / 12n, CalendarUnit.YEARS],
    [months % 12n, CalendarUnit.MONTHS],
    [days, CalendarUnit.DAYS],
    [seconds / 3600n, ClockUnit.HOURS],
    [(seconds / 60n) % 60n, ClockUnit.MINUTES],
    [seconds % 60n, ClockUnit.SECONDS],
    [nanos % 1_000_000_000n, ClockUnit.NANOS],
  ];
  return amounts.map(([amount, unit]) => ({ amount: toInt64(amount < 0n ? -amount : amount), unit }));
}
