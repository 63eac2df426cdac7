import { ConditionSerializer } from '../../serializer/ConditionSerializer.ts';
import type { ConditionModel, ConditionValues } from './ConditionModel.ts';

/** The stored rule of a smart list. One that holds no type counts as advanced, one without a version as version 1. */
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
  private heldType: number | null;
  private heldVersion: number | null;

  /** `present` adds up the members that count: 1 "or", 2 "and", 4 the type, 8 the version. */
  constructor(
    present = 0,
    or: ConditionValues | ConditionModel | null = null,
    and: ConditionValues | ConditionModel | null = null,
    type: number | null = null,
    version: number | null = null,
  ) {
    this.conditionOr = present & 1 ? or : null;
    this.conditionAnd = present & 2 ? and : null;
    this.heldType = present & 4 ? type : null;
    this.heldVersion = present & 8 ? version : null;
  }

  static serializer(): { serialize(model: FilterModel): string } {
    return JSON_TEXT;
  }

  /** 0 is the normal form, where every condition must hold; 1 the advanced form, with AND and OR between them. */
  get type(): number {
    return this.heldType ?? 1;
  }

  set type(value: number | null) {
    this.heldType = value;
  }

  /** What a reader has to understand to read this rule. */
  get version(): number {
    return this.heldVersion ?? FilterModel.VERSION_1;
  }

  set version(value: number | null) {
    this.heldVersion = value;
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

const JSON_TEXT = { serialize: (model: FilterModel) => JSON.stringify(model) };
