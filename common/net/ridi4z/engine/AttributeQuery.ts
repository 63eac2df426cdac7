import type { AttributeKey } from './AttributeKey.ts';

/** Settings that steer how values are built, parsed and shown. */
export interface AttributeQuery {
  contains(key: AttributeKey<unknown>): boolean;
  /** Fails for a setting that is absent, unless a default is given. */
  get<V>(key: AttributeKey<V>, defaultValue?: V): V;
}
