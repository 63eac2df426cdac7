/*
 * Defines a shared unit for counting in ISO week-based years. The unit itself supplies only its
 * symbol, name and length, while the arithmetic comes from the rule that `YOWElement` provides for
 * chronologies with a calendar date.
 */
import { once } from '#core/once.ts';
import { required } from '#core/required.ts';
import { CalendarUnit } from './CalendarUnit.ts';
import { BasicUnit } from './engine/BasicUnit.ts';
import type { ChronoEntity } from './engine/ChronoEntity.ts';
import type { Chronology } from './engine/Chronology.ts';
import type { UnitRule } from './engine/UnitRule.ts';
import type { IsoDateUnit } from './IsoUnit.ts';
import { PlainDate } from './PlainDate.ts';
import { YOWElement } from './YOWElement.ts';

/** The unit of ISO week-based years, which have 52 or 53 whole weeks. */
export class Weekcycle extends BasicUnit implements IsoDateUnit {
  private static readonly instance = once(() => new Weekcycle());

  static get YEARS(): Weekcycle {
    return Weekcycle.instance();
  }

  private constructor() {
    super();
  }

  getSymbol(): string {
    return 'Y';
  }

  getLength(): number {
    // This is the calendar year's length, used as a nominal value: a real week-based year has 364
    // or 371 days.
    return CalendarUnit.YEARS.getLength();
  }

  between<T extends ChronoEntity<T>>(start: T, end: T): number {
    return Number(required(this.derive(start), 'Missing unit rule.').between(start, end));
  }

  override toString(): string {
    return 'WEEK_BASED_YEARS';
  }

  protected override ruleFor<T extends ChronoEntity<T>>(chronology: Chronology<T>): UnitRule<T> | null {
    // The rule reads and writes the calendar date, so a chronology without one gets null instead
    // of a rule.
    return chronology.isRegistered(PlainDate.CALENDAR_DATE) ? YOWElement.unitRule() : null;
  }
}
