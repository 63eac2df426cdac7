import type { ConditionModel, ConditionValues } from '../data/model/ConditionModel.ts';

/** What stands under "or" and "and" of a whole rule: conditions. Anything else becomes an empty text. */
export class ConditionSerializer {
  private constructor() {}

  /** Gives `JSON.stringify` its value; nothing for an absent one, so that the member is left out. */
  static encode(value: ConditionValues | ConditionModel | null): unknown {
    if (!value) return undefined;
    return Array.isArray(value) && typeof value[0] !== 'object' ? '' : value;
  }
}
