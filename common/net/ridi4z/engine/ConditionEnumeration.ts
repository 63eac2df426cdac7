/*
 * Lets enumeration constants be combined like predicates: `and`, `or` and `negate` first wrap the
 * constant in a `Predicate` that calls its `test`.
 */
import { Enumeration } from '#core/Enumeration.ts';
import { Predicate } from '../custom/Predicate.ts';
import type { ChronoCondition } from './ChronoCondition.ts';

/** The base class of enumerations whose constants are also predicates: `date.matches(Month.MAY)`. */
export abstract class ConditionEnumeration<T> extends Enumeration implements ChronoCondition<T> {
  abstract test(context: T): boolean;

  and(other: Pick<ChronoCondition<T>, 'test'>): Predicate<T> {
    return this.asPredicate().and(other);
  }

  or(other: Pick<ChronoCondition<T>, 'test'>): Predicate<T> {
    return this.asPredicate().or(other);
  }

  negate(): Predicate<T> {
    return this.asPredicate().negate();
  }

  private asPredicate(): Predicate<T> {
    // The arrow function keeps `this`, so the predicate still tests against the constant.
    return new Predicate((context) => this.test(context));
  }
}
