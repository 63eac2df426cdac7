import type { AttributeKey } from './AttributeKey.ts';

/** Read access to the attributes (options) that control how values are created, parsed and formatted. */
export interface AttributeQuery {
  contains(key: AttributeKey<unknown>): boolean;
  /** Throws if the attribute is not set and no default is passed. */
  get<V>(key: AttributeKey<V>, defaultValue?: V): V;
}
