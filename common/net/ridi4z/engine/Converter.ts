import type { ValueType } from './ValueType.ts';

/** Converts between a type of this library (T) and an external type (S). */
export interface Converter<S, T> {
  getSourceType(): ValueType<S>;
  from(time: T): S;
  translate(source: S): T;
}
