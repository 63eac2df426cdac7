import { isEqual } from '#core/comparing.ts';

/** A yes-or-no test as an object. */
export class Predicate<V> {
  constructor(private readonly call: (value: V) => boolean) {}

  /** Matches values equal to the target; an absent target matches only absent values. */
  static isEqual<V>(target: V | null): Predicate<V | null> {
    return new Predicate((value) => isEqual(target, value));
  }

  static not<V>(predicate: Predicate<V>): Predicate<V> {
    return predicate.negate();
  }

  test(value: V): boolean {
    return this.call(value);
  }

  and(other: Condition<V>): Predicate<V> {
    return new Predicate((value) => this.test(value) && other.test(value));
  }

  or(other: Condition<V>): Predicate<V> {
    return new Predicate((value) => this.test(value) || other.test(value));
  }

  negate(): Predicate<V> {
    return new Predicate((value) => !this.test(value));
  }
}

/** The least that a test has to offer. */
type Condition<V> = Pick<Predicate<V>, 'test'>;
