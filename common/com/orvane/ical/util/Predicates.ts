/**
 * Tests values and combines such tests into larger ones. `Predicates.and` recognizes the two
 * shared constants by identity and simplifies with them, so an `AndPredicate` is built only when
 * real tests remain.
 */
export interface Predicate<T> {
  apply(value: T): boolean;
  toString(): string;
}

class ConstantPredicate implements Predicate<unknown> {
  constructor(private readonly result: boolean) {}

  apply(): boolean {
    return this.result;
  }

  toString(): string {
    return String(this.result);
  }
}

export class AndPredicate<T> implements Predicate<T> {
  constructor(private readonly components: readonly Predicate<T>[]) {}

  apply(value: T): boolean {
    // Stops at the first component that returns false, so later ones may not run. An empty list
    // gives true.
    return this.components.every((component) => component.apply(value));
  }
}

export class NotPredicate<T> implements Predicate<T> {
  constructor(private readonly component: Predicate<T>) {}

  apply(value: T): boolean {
    return !this.component.apply(value);
  }
}

export class Predicates {
  static readonly ALWAYS_TRUE: Predicate<unknown> = new ConstantPredicate(true);
  static readonly ALWAYS_FALSE: Predicate<unknown> = new ConstantPredicate(false);

  private constructor() {}

  static alwaysTrue(): Predicate<unknown> {
    return Predicates.ALWAYS_TRUE;
  }

  static alwaysFalse(): Predicate<unknown> {
    return Predicates.ALWAYS_FALSE;
  }

  /** Drops ALWAYS_TRUE components. Returns ALWAYS_FALSE if that is a component, and ALWAYS_TRUE if none remain. */
  static and<T>(components: Iterable<Predicate<T>>): Predicate<T> {
    // Copying into an array reads the iterable just once and keeps later changes to the caller's
    // collection out of the result.
    const remaining = [...components].filter((component) => component !== Predicates.ALWAYS_TRUE);
    if (remaining.includes(Predicates.ALWAYS_FALSE)) return Predicates.ALWAYS_FALSE;
    // A single remaining component is still wrapped.
    return remaining.length === 0 ? Predicates.ALWAYS_TRUE : new AndPredicate(remaining);
  }
}
