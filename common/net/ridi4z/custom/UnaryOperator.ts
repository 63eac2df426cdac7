import { Function } from './Function.ts';

/** A function from a type to itself. */
export class UnaryOperator<V> extends Function<V, V> {
  static override identity<V>(): UnaryOperator<V> {
    return new UnaryOperator((value) => value);
  }
}
