/** A function as an object: kinds of functions can be told apart by class, and combined. */
export class Function<V, R> {
  constructor(private readonly call: (value: V) => R) {}

  static identity<V>(): Function<V, V> {
    return new Function((value) => value);
  }

  apply(value: V): R {
    return this.call(value);
  }

  /** First `before`, then this function. */
  compose<W>(before: Function<W, V>): Function<W, R> {
    return new Function((value) => this.apply(before.apply(value)));
  }

  /** First this function, then `after`. */
  andThen<S>(after: Function<R, S>): Function<V, S> {
    return after.compose(this);
  }
}
