/*
 * Defines the date units as fixed constants, each measured in either months or days, with the
 * other measure 0. That split drives the rest: the length estimate adds both parts, and only
 * month-based units can be combined with a policy for dates that don't exist, such as 31 January
 * plus one month. Such combinations are `OverflowUnit` objects that wrap the unit and are created
 * on demand.
 */
import { Enumeration } from '#core/Enumeration.ts';
import { UnsupportedOperationException } from '#core/errors.ts';
import type { Int64 } from '#core/Int64.ts';
import type { TimePoint } from './engine/TimePoint.ts';
import type { IsoDateUnit } from './IsoUnit.ts';
import { CalendarUnitRule } from './internal/date/CalendarUnitRule.ts';
import { OverflowUnit } from './OverflowUnit.ts';
import { Weekcycle } from './Weekcycle.ts';

/** The units of ISO dates, longest first. Each is a whole number of months or of days. */
export class CalendarUnit extends Enumeration implements IsoDateUnit {
  static readonly typeName = 'net.ridi4z.CalendarUnit';
  static readonly MILLENNIA = new CalendarUnit('MILLENNIA', 0, 'I', 12_000, 0);
  static readonly CENTURIES = new CalendarUnit('CENTURIES', 1, 'C', 1200, 0);
  static readonly DECADES = new CalendarUnit('DECADES', 2, 'E', 120, 0);
  static readonly YEARS = new CalendarUnit('YEARS', 3, 'Y', 12, 0);
  static readonly QUARTERS = new CalendarUnit('QUARTERS', 4, 'Q', 3, 0);
  static readonly MONTHS = new CalendarUnit('MONTHS', 5, 'M', 1, 0);
  static readonly WEEKS = new CalendarUnit('WEEKS', 6, 'W', 0, 7);
  static readonly DAYS = new CalendarUnit('DAYS', 7, 'D', 0, 1);

  /**
   * Indexed by policy and filled on first use, so that asking again for the same policy returns
   * the same object.
   */
  private readonly variants: OverflowUnit[] = [];

  private constructor(
    name: string,
    ordinal: number,
    private readonly symbol: string,
    /** The length in months, or 0 for weeks and days. */
    readonly months: number,
    readonly days: number,
  ) {
    super(name, ordinal);
  }

  static get Rule(): typeof CalendarUnitRule {
    return CalendarUnitRule;
  }

  static weekBasedYears(): Weekcycle {
    return Weekcycle.YEARS;
  }

  getSymbol(): string {
    return this.symbol;
  }

  /** A month counts as a twelfth of the mean Gregorian year. */
  getLength(): number {
    // The result is in seconds. Twelve months give 31,556,952, which is 365.2425 days; a week
    // gives 7 * 86,400 = 604,800. As one of the two measures is 0, the sum is just the other part.
    return this.months * 2_629_746 + this.days * 86_400;
  }

  isCalendrical(): boolean {
    return true;
  }

  between<T extends TimePoint<T>>(start: T, end: T): Int64 {
    return start.until(end, this);
  }

  nextValidDate(): IsoDateUnit {
    return this.withPolicyIfMonthBased(OverflowUnit.POLICY_NEXT_VALID_DATE);
  }

  /**
   * Throws for weeks and days, unlike `nextValidDate`, which returns those units unchanged. The
   * same holds for `keepingEndOfMonth`.
   */
  atEndOfMonth(): IsoDateUnit {
    return this.withPolicy(OverflowUnit.POLICY_END_OF_MONTH);
  }

  withCarryOver(): IsoDateUnit {
    return this.withPolicyIfMonthBased(OverflowUnit.POLICY_CARRY_OVER);
  }

  unlessInvalid(): IsoDateUnit {
    return this.withPolicyIfMonthBased(OverflowUnit.POLICY_UNLESS_INVALID);
  }

  keepingEndOfMonth(): IsoDateUnit {
    return this.withPolicy(OverflowUnit.POLICY_KEEPING_LAST_DATE);
  }

  withJodaMetric(): IsoDateUnit {
    return this.withPolicyIfMonthBased(OverflowUnit.POLICY_JODA_METRIC);
  }

  /** Adding weeks or days can't produce an invalid date, so these units need no overflow policy. */
  private withPolicyIfMonthBased(policy: number): IsoDateUnit {
    return this.months === 0 ? this : this.withPolicy(policy);
  }

  private withPolicy(policy: number): IsoDateUnit {
    // Only the methods that call this directly can fail here, because `withPolicyIfMonthBased` has
    // already returned for weeks and days.
    if (this.months === 0) throw new UnsupportedOperationException(`Original unit is not month-based: ${this.name}`);
    return (this.variants[policy] ??= new OverflowUnit(this, policy));
  }
}
