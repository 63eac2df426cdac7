import type { Predicate } from '../util/Predicates.ts';
import type { DateValue } from '../values/DateValue.ts';

/** Where a rule ends. Each date of the rule is shown to its condition once. */
export class Conditions {
  private constructor() {}

  static countCondition(count: number): Predicate<DateValue> {
    let left = count;
    return { apply: () => --left >= 0, toString: () => `CountCondition:${left}` };
  }

  static untilCondition(until: DateValue): Predicate<DateValue> {
    return { apply: (date) => date.compareTo(until) <= 0, toString: () => `UntilCondition:${until}` };
  }
}
