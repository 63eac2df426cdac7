import type { ChronoEntity } from './ChronoEntity.ts';
import { Chronology } from './Chronology.ts';
import type { ChronoUnit } from './ChronoUnit.ts';
import type { UnitRule } from './UnitRule.ts';

/** A unit that no axis registers, but that brings its own rule along for the axes that it suits. */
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
