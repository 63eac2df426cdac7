import type { ValueType } from './ValueType.ts';

/** Turns values of this library into values of a foreign type, and back. */
export interface Converter<S, T> {
  getSourceType(): ValueType<S>;
  from(time: T): S;
  translate(source: S): T;
}
