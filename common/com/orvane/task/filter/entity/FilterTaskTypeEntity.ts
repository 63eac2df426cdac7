import type { ConditionModel } from '../data/model/ConditionModel.ts';
import { TaskTypeConditionModel } from '../data/model/conditionKinds.ts';
import { CategoryType, FilterEditType, FilterTaskType } from '../vocabulary.ts';
import { FilterItemBaseEntity } from './FilterItemBaseEntity.ts';
import type { FilterRule } from './FilterRule.ts';

const { TYPE_NOTE, TYPE_TASK } = FilterTaskType;

/** A condition on the item type: task or note. */
export class FilterTaskTypeEntity extends FilterItemBaseEntity {
  override type: number = FilterEditType.TYPE_TASK_TYPE;

  /** Unknown types, such as those from a newer version, sort first. */
  static parseItemRules(values: readonly string[]): FilterRule[] {
    return FilterTaskTypeEntity.sortRules(values, (value) => (value === TYPE_NOTE ? 1 : value === TYPE_TASK ? 2 : 3));
  }

  override get analyticsName(): string {
    return CategoryType.CATEGORY_TASK_TYPE;
  }

  override toParseConditionModel(conditionType: number | null): ConditionModel {
    return this.fill(new TaskTypeConditionModel(), conditionType);
  }
}
