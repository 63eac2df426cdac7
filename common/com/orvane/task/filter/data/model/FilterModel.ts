import { ConditionSerializer } from '../../serializer/ConditionSerializer.ts';
import type { ConditionModel, ConditionValues } from './ConditionModel.ts';

/** The stored rule of a smart list. The type defaults to advanced, and the version to 1. */
export class FilterModel {
  static readonly CONDITION_OR = 'or';
  static readonly CONDITION_AND = 'and';
  static readonly TYPE = 'type';
  static readonly VERSION = 'version';
  static readonly VERSION_1 = 1;
  static readonly VERSION_2 = 2;
  static readonly VERSION_3 = 3;
  static readonly VERSION_4 = 4;
  static readonly VERSION_5 = 5;
  static readonly VERSION_6 = 6;

  conditionOr: ConditionValues | ConditionModel | null;
  conditionAnd: ConditionValues | ConditionModel | null;
  private storedType: number | null;
  private storedVersion: number | null;

  /** `present` is a bit mask of the arguments to use: 1 = or, 2 = and, 4 = type, 8 = version. */
  constructor(
    present = 0,
    or: ConditionValues | ConditionModel | null = null,
    and: ConditionValues | ConditionModel | null = null,
    type: number | null = null,
    version: number | null = null,
  ) {
    this.conditionOr = present & 1 ? or : null;
    this.conditionAnd = present & 2 ? and : null;
    this.storedType = present & 4 ? type : null;
    this.storedVersion = present & 8 ? version : null;
  }

  static serializer(): { serialize(model: FilterModel): string } {
    return JSON_SERIALIZER;
  }

  /** 0 for a normal rule, in which every condition must match. 1 for an advanced rule, which uses AND and OR. */
  get type(): number {
    return this.storedType ?? 1;
  }

  set type(value: number | null) {
    this.storedType = value;
  }

  /** The minimum rule format version that a client must support to use this rule. */
  get version(): number {
    return this.storedVersion ?? FilterModel.VERSION_1;
  }

  set version(value: number | null) {
    this.storedVersion = value;
  }

  getVersionN(): number {
    return this.version;
  }

  toJSON(): object {
    return {
      or: ConditionSerializer.encode(this.conditionOr),
      and: ConditionSerializer.encode(this.conditionAnd),
      type: this.type,
      version: this.version,
    };
  }
}

const JSON_SERIALIZER = { serialize: (model: FilterModel) => JSON.stringify(model) };
