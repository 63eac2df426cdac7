import { isEqual } from '#core/comparing.ts';

/** Wraps a boolean function in an object, so that it can be combined with `and`, `or` and `negate`. */
export class Predicate<V> {
  constructor(private readonly call: (value: V) => boolean) {}

  /** Matches values equal to the target. A null target matches only null. */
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

/** Any object with a `test` method. */
type Condition<V> = Pick<Predicate<V>, 'test'>;
