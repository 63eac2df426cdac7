import type { ValueType } from './ValueType.ts';

/** The name of an attribute and the type of its values. */
export interface AttributeKey<V> {
  name(): string;
  type(): ValueType<V>;
}
