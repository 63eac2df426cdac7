import type { ChronoEntity } from './ChronoEntity.ts';
import { Chronology } from './Chronology.ts';
import type { ChronoUnit } from './ChronoUnit.ts';
import type { UnitRule } from './UnitRule.ts';

/** The base class of units that are not registered on an axis and instead supply their own rule through `ruleFor`. */
export abstract class BasicUnit implements ChronoUnit {
  abstract getLength(): number;

  isCalendrical(): boolean {
    return this.getLength() >= 86_400;
  }

  derive<T extends ChronoEntity<T>>(from: Chronology<T> | T): UnitRule<T> | null {
    return this.ruleFor(from instanceof Chronology ? from : from.getChronology());
  }

  protected ruleFor<T extends ChronoEntity<T>>(_chronology: Chronology<T>): UnitRule<T> | null {
    return null;
  }
}
