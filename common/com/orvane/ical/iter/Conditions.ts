import type { Predicate } from '../util/Predicates.ts';
import type { DateValue } from '../values/DateValue.ts';

/** End conditions for COUNT and UNTIL. The count condition is stateful, so apply it exactly once per occurrence. */
export class Conditions {
  private constructor() {}

  static countCondition(count: number): Predicate<DateValue> {
    let remaining = count;
    return { apply: () => --remaining >= 0, toString: () => `CountCondition:${remaining}` };
  }

  static untilCondition(until: DateValue): Predicate<DateValue> {
    return { apply: (date) => date.compareTo(until) <= 0, toString: () => `UntilCondition:${until}` };
  }
}
