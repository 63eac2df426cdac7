/** Gives a value whenever it is asked. */
export class Supplier<V> {
  constructor(readonly get: () => V) {}
}
