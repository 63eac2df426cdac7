/** Wraps a callback that takes a value and returns nothing. */
export class Consumer<V> {
  constructor(private readonly call: (value: V) => void) {}

  accept(value: V): void {
    this.call(value);
  }

  /** Passes each value to this consumer and then to `after`. */
  andThen(after: Consumer<V>): Consumer<V> {
    return new Consumer((value) => {
      this.accept(value);
      after.accept(value);
    });
  }
}
