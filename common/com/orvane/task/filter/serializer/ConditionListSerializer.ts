import type { ConditionValues } from '../data/model/ConditionModel.ts';

/** What stands under "or", "and" and "not" of a condition. An empty list becomes an empty text and reads as absent. */
export class ConditionListSerializer {
  private constructor() {}

  /** Gives `JSON.stringify` its value; nothing for an absent list, so that the member is left out. */
  static encode(list: ConditionValues | null): unknown {
    if (!list) return undefined;
    return list.length > 0 ? list : '';
  }
}
