/** Wraps a function in an object, so that it can be subclassed and composed. */
export class Function<V, R> {
  constructor(private readonly call: (value: V) => R) {}

  static identity<V>(): Function<V, V> {
    return new Function((value) => value);
  }

  apply(value: V): R {
    return this.call(value);
  }

  /** Returns a function that applies `before` and then this function. */
  compose<W>(before: Function<W, V>): Function<W, R> {
    return new Function((value) => this.apply(before.apply(value)));
  }

  /** Returns a function that applies this function and then `after`. */
  andThen<S>(after: Function<R, S>): Function<V, S> {
    return after.compose(this);
  }
}
