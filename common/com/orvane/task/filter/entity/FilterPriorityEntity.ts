import type { ConditionModel } from '../data/model/ConditionModel.ts';
import { PriorityConditionModel } from '../data/model/conditionKinds.ts';
import { CategoryType, FilterEditType } from '../vocabulary.ts';
import { FilterItemBaseEntity } from './FilterItemBaseEntity.ts';
import type { FilterRule } from './FilterRule.ts';

/** In reverse display order. */
const ORDER: readonly string[] = ['0', '1', '3', '5'];

/** A condition on the priority. The values are kept in `priorities`, and the inherited string values derive from it. */
export class FilterPriorityEntity extends FilterItemBaseEntity {
  override type: number = FilterEditType.TYPE_PRIORITY;
  priorities: number[] | null = null;

  static parseItemRules(priorities: readonly number[] | null | undefined): FilterRule[] {
    const orderOf = (value: string) => Math.max(ORDER.indexOf(value), 0) + 1;
    return FilterPriorityEntity.sortRules((priorities ?? []).map(String), orderOf);
  }

  override get displayValue(): string[] {
    return (this.priorities ?? []).map(String);
  }

  override set displayValue(_values: string[] | null) {}

  override get analyticsName(): string {
    return CategoryType.CATEGORY_PRIORITY;
  }

  /** The priority for a new task: the highest selected one. */
  get defaultPriority(): number {
    return [5, 3, 1].find((priority) => this.priorities?.includes(priority)) ?? 0;
  }

  /** Priorities are stored as numbers, and always under "or". */
  override toParseConditionModel(conditionType: number | null): ConditionModel {
    const model = new PriorityConditionModel();
    if (this.priorities?.length) model.conditionOrList = [...this.priorities];
    model.conditionType = conditionType;
    return model;
  }
}
