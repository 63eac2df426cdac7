import { ConditionListSerializer } from '../../serializer/ConditionListSerializer.ts';

/** Strings, priorities or nested conditions, never a mixture. */
export type ConditionValues = string[] | number[] | ConditionModel[];

/**
 * One node of a stored rule: either a named condition with its values under "or", "and" or "not", or an unnamed node
 * that groups other conditions.
 */
export class ConditionModel {
  static readonly CONDITION_OR_LIST = 'or';
  static readonly CONDITION_AND_LIST = 'and';
  static readonly CONDITION_NOT_LIST = 'not';
  static readonly CONDITION_NAME = 'conditionName';
  static readonly CONDITION_TYPE = 'conditionType';

  conditionOrList: ConditionValues | null;
  conditionAndList: ConditionValues | null;
  conditionNotList: ConditionValues | null;
  conditionName: string | null;
  /** 1 for a standalone condition, and null for the parts nested in one. */
  conditionType: number | null;

  /** `present` is a bit mask of the arguments to use: 1 = or, 2 = and, 4 = not, 8 = name, 16 = type. */
  constructor(
    present = 0,
    or: ConditionValues | null = null,
    and: ConditionValues | null = null,
    not: ConditionValues | null = null,
    name: string | null = null,
    type: number | null = null,
  ) {
    this.conditionOrList = present & 1 ? or : null;
    this.conditionAndList = present & 2 ? and : null;
    this.conditionNotList = present & 4 ? not : null;
    this.conditionName = present & 8 ? name : null;
    this.conditionType = present & 16 ? type : null;
  }

  static serializer(): { serialize(model: ConditionModel): string } {
    return JSON_SERIALIZER;
  }

  isEmpty(): boolean {
    return (
      this.conditionName == null &&
      this.conditionType == null &&
      !this.conditionOrList?.length &&
      !this.conditionAndList?.length &&
      !this.conditionNotList?.length
    );
  }

  toJSON(): object {
    return {
      or: ConditionListSerializer.encode(this.conditionOrList),
      and: ConditionListSerializer.encode(this.conditionAndList),
      not: ConditionListSerializer.encode(this.conditionNotList),
      conditionName: this.conditionName ?? undefined,
      conditionType: this.conditionType ?? undefined,
    };
  }

  toString(): string {
    const format = (list: ConditionValues | null) => (list ? `[${list.join(', ')}]` : 'null');
    const lists = [this.conditionOrList, this.conditionAndList, this.conditionNotList].map(format);
    return (
      `ConditionModel(conditionOrList=${lists[0]}, conditionAndList=${lists[1]}, conditionNotList=${lists[2]}, ` +
      `conditionName=${this.conditionName}, conditionType=${this.conditionType})`
    );
  }
}

const JSON_SERIALIZER = { serialize: (model: ConditionModel) => JSON.stringify(model) };
