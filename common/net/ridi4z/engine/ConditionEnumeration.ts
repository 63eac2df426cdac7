import { Enumeration } from '#core/Enumeration.ts';
import { Predicate } from '../custom/Predicate.ts';
import type { ChronoCondition } from './ChronoCondition.ts';

/** The base of enumerations whose entries are questions to dates or times: `date.matches(Month.MAY)`. */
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
    return new Predicate((context) => this.test(context));
  }
}
