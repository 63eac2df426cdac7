/** Wraps a callback that returns a value. */
export class Supplier<V> {
  constructor(readonly get: () => V) {}
}
