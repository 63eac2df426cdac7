import { textHash } from '#core/hash.ts';
import type { CalendarUnit } from './CalendarUnit.ts';
import { BasicUnit } from './engine/BasicUnit.ts';
import { NO_SYMBOL } from './engine/ChronoElement.ts';
import type { ChronoEntity } from './engine/ChronoEntity.ts';
import type { Chronology } from './engine/Chronology.ts';
import type { UnitRule } from './engine/UnitRule.ts';
import type { IsoDateUnit } from './IsoUnit.ts';
import { CalendarUnitRule } from './internal/date/CalendarUnitRule.ts';
import { PlainDate } from './PlainDate.ts';

const POLICIES = [
  'PREVIOUS_VALID_DATE',
  'NEXT_VALID_DATE',
  'END_OF_MONTH',
  'CARRY_OVER',
  'UNLESS_INVALID',
  'KEEPING_LAST_DATE',
  'JODA_METRIC',
];

/** A calendar unit with a policy for days that the target month doesn't have, as in 31 January plus one month. */
export class OverflowUnit extends BasicUnit implements IsoDateUnit {
  /** Clamps to the last day of the month. This is what the plain units do. */
  static readonly POLICY_PREVIOUS_VALID_DATE = 0;
  /** Uses the first day of the following month. */
  static readonly POLICY_NEXT_VALID_DATE = 1;
  /** Always uses the last day of the month, even if the original day exists. */
  static readonly POLICY_END_OF_MONTH = 2;
  /** Carries the surplus days into the following month. */
  static readonly POLICY_CARRY_OVER = 3;
  /** Throws a `ChronoException`. */
  static readonly POLICY_UNLESS_INVALID = 4;
  /** Maps the last day of a month to the last day of the target month, and clamps other days. */
  static readonly POLICY_KEEPING_LAST_DATE = 5;
  /** Clamps like the plain unit, but when measuring, a month that ends on a clamped day counts as complete. */
  static readonly POLICY_JODA_METRIC = 6;

  constructor(
    readonly calendarUnit: CalendarUnit,
    readonly policy: number,
  ) {
    super();
  }

  getSymbol(): string {
    return NO_SYMBOL;
  }

  getLength(): number {
    return this.calendarUnit.getLength();
  }

  equals(other: unknown): boolean {
    return other instanceof OverflowUnit && other.calendarUnit === this.calendarUnit && other.policy === this.policy;
  }

  hashCode(): number {
    return (Math.imul(23, textHash(this.calendarUnit.name)) + 37 * this.policy) | 0;
  }

  override toString(): string {
    return `${this.calendarUnit.getSymbol()}-${POLICIES[this.policy] ?? POLICIES[0]}`;
  }

  protected override ruleFor<T extends ChronoEntity<T>>(chronology: Chronology<T>): UnitRule<T> | null {
    if (!chronology.isRegistered(PlainDate.CALENDAR_DATE)) return null;
    return new CalendarUnitRule(this.calendarUnit, this.policy);
  }
}
