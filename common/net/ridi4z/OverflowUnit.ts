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

/** A calendar unit with its own answer to "31 January plus one month". */
export class OverflowUnit extends BasicUnit implements IsoDateUnit {
  /** The last day of the month, where the day doesn't exist. */
  static readonly POLICY_PREVIOUS_VALID_DATE = 0;
  /** The first day of the month after. */
  static readonly POLICY_NEXT_VALID_DATE = 1;
  /** Always the last day of the month. */
  static readonly POLICY_END_OF_MONTH = 2;
  /** So many days into the month after as the day lies beyond the end. */
  static readonly POLICY_CARRY_OVER = 3;
  /** A failure. */
  static readonly POLICY_UNLESS_INVALID = 4;
  /** The last day of the month for every last day, else as the plain unit. */
  static readonly POLICY_KEEPING_LAST_DATE = 5;
  /** As the plain unit, but a month that was cut short counts as a whole one. */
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
