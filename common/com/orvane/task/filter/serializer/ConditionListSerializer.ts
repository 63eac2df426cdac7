import type { ConditionValues } from '../data/model/ConditionModel.ts';

/** Encodes a condition's "or", "and" and "not" arrays. An empty array becomes "", which is parsed as absent. */
export class ConditionListSerializer {
  private constructor() {}

  /** Returns the value for `JSON.stringify`. Null becomes undefined, so that the key is omitted. */
  static encode(list: ConditionValues | null): unknown {
    if (!list) return undefined;
    return list.length > 0 ? list : '';
  }
}
