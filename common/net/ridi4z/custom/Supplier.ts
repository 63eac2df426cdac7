/** Gives a value whenever it is asked. */
export interface Supplier<V> {
  get(): V;
}
