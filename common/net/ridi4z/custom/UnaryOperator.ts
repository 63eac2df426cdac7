import { Function } from './Function.ts';

/** A function whose argument and result have the same type. */
export class UnaryOperator<V> extends Function<V, V> {
  static override identity<V>(): UnaryOperator<V> {
    return new UnaryOperator((value) => value);
  }
}
