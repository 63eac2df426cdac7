import type { Int64 } from '#core/Int64.ts';
import { CalendarUnit } from '../../CalendarUnit.ts';
import type { ChronoEntity } from '../../engine/ChronoEntity.ts';
import { type UnitRule, wholeUnits } from '../../engine/UnitRule.ts';
import { OverflowUnit } from '../../OverflowUnit.ts';
import { PlainDate } from '../../PlainDate.ts';
import { PlainTime } from '../../PlainTime.ts';

/** The rule of a calendar unit for any type that has an ISO date. */
export class CalendarUnitRule<T extends ChronoEntity<T>> implements UnitRule<T> {
  constructor(
    private readonly unit: CalendarUnit,
    private readonly policy: number = OverflowUnit.POLICY_PREVIOUS_VALID_DATE,
  ) {}

  addTo(entity: T, amount: Int64): T {
    const date = entity.get(PlainDate.CALENDAR_DATE);
    return entity.with(PlainDate.CALENDAR_DATE, PlainDate.doAdd(this.unit, date, amount, this.policy));
  }

  between(start: T, end: T): number {
    const [from, to] = [start.get(PlainDate.CALENDAR_DATE), end.get(PlainDate.CALENDAR_DATE)];
    const { months, days } = this.unit;
    const amount = months > 0 ? this.monthsBetween(from, to) / months : (to.daysSinceUTC - from.daysSinceUTC) / days;
    const whole = Math.trunc(amount) + 0; // `+ 0` turns -0 into 0.
    const excess = compareTimes(start, end);
    // If the dates are exactly whole units apart, the times of day decide whether the last unit is complete.
    return excess !== 0 && from.plus(whole, this.unit).equals(to) ? wholeUnits(whole, excess) : whole;
  }

  /** The last month is complete once the start's day is reached or, for some policies, the day that it is mapped to. */
  private monthsBetween(from: PlainDate, to: PlainDate): number {
    const months = to.epochMonths - from.epochMonths;
    const excess = this.resolvesDays()
      ? PlainDate.doAdd(CalendarUnit.MONTHS, from, months, this.policy).compareByTime(to)
      : from.getDayOfMonth() - to.getDayOfMonth();
    return wholeUnits(months, excess);
  }

  private resolvesDays(): boolean {
    return (
      this.policy === OverflowUnit.POLICY_END_OF_MONTH ||
      this.policy === OverflowUnit.POLICY_KEEPING_LAST_DATE ||
      this.policy === OverflowUnit.POLICY_JODA_METRIC
    );
  }
}

/** Compares two values by their time of day. Returns 0 for a type without one. */
export function compareTimes<T extends ChronoEntity<T>>(first: T, second: T): number {
  if (!first.getChronology().isRegistered(PlainTime.WALL_TIME)) return 0;
  return first.get(PlainTime.WALL_TIME).compareTo(second.get(PlainTime.WALL_TIME));
}
