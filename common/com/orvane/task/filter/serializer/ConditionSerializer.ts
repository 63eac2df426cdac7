import type { ConditionModel, ConditionValues } from '../data/model/ConditionModel.ts';

/** Encodes a rule's top-level "or" and "and" values. Anything other than conditions becomes "". */
export class ConditionSerializer {
  private constructor() {}

  /** Returns the value for `JSON.stringify`. Null becomes undefined, so that the key is omitted. */
  static encode(value: ConditionValues | ConditionModel | null): unknown {
    if (!value) return undefined;
    return Array.isArray(value) && typeof value[0] !== 'object' ? '' : value;
  }
}
