/** A yes or no on a value. */
export interface Predicate<T> {
  apply(value: T): boolean;
  toString(): string;
}

class ConstantPredicate implements Predicate<unknown> {
  constructor(private readonly answer: boolean) {}

  apply(): boolean {
    return this.answer;
  }

  toString(): string {
    return String(this.answer);
  }
}

export class AndPredicate<T> implements Predicate<T> {
  constructor(private readonly components: readonly Predicate<T>[]) {}

  apply(value: T): boolean {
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

  /** Leaves out what always holds; without anything else the two constants come back themselves. */
  static and<T>(components: Iterable<Predicate<T>>): Predicate<T> {
    const open = [...components].filter((component) => component !== Predicates.ALWAYS_TRUE);
    if (open.includes(Predicates.ALWAYS_FALSE)) return Predicates.ALWAYS_FALSE;
    return open.length === 0 ? Predicates.ALWAYS_TRUE : new AndPredicate(open);
  }
}
