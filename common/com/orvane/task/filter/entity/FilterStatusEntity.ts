/*
 * Turns the status values of a smart-list rule into sorted rules for editing, and turns the edited
 * condition back into a condition model. Both steps rely on inherited helpers, `sortRules` and
 * `fill`.
 */
import { TaskStatusKey } from '#task/constant/tasks.ts';
import type { ConditionModel } from '../data/model/ConditionModel.ts';
import { StatusConditionModel } from '../data/model/conditionKinds.ts';
import { CategoryType, FilterEditType } from '../vocabulary.ts';
import { FilterItemBaseEntity } from './FilterItemBaseEntity.ts';
import type { FilterRule } from './FilterRule.ts';

const { WONT_DO, IN_PROGRESS, UNCOMPLETED, COMPLETED } = TaskStatusKey;
/** In reverse display order. */
const ORDER: readonly string[] = [WONT_DO, IN_PROGRESS, UNCOMPLETED, COMPLETED];

/** A condition on the task status. */
export class FilterStatusEntity extends FilterItemBaseEntity {
  override type: number = FilterEditType.TYPE_STATUS;

  static parseItemRules(values: readonly string[]): FilterRule[] {
    // `indexOf` gives -1 for an unknown status, which `Math.max` raises to 0. An unknown value
    // therefore ranks 1, like `WONT_DO`, while `COMPLETED` ranks 4.
    return FilterStatusEntity.sortRules(values, (value) => Math.max(ORDER.indexOf(value), 0) + 1);
  }

  override get analyticsName(): string {
    return CategoryType.CATEGORY_STATUS;
  }

  override toParseConditionModel(conditionType: number | null): ConditionModel {
    return this.fill(new StatusConditionModel(), conditionType);
  }
}
