import type { ConditionModel } from '../data/model/ConditionModel.ts';
import { AssignConditionModel } from '../data/model/conditionKinds.ts';
import { CategoryType, FilterAssignType, FilterEditType } from '../vocabulary.ts';
import { FilterItemBaseEntity } from './FilterItemBaseEntity.ts';
import type { FilterRule } from './FilterRule.ts';

const { TYPE_OTHER, TYPE_ANYONE, TYPE_ME, TYPE_NO_ASSIGNEE } = FilterAssignType;
/** In reverse display order. User IDs are shown after all of these. */
const ORDER: readonly string[] = [TYPE_OTHER, TYPE_ANYONE, TYPE_ME, TYPE_NO_ASSIGNEE];

/** A condition on the assignee: "me", "other", "noassignee", "anyone" or a user ID. */
export class FilterAssignEntity extends FilterItemBaseEntity {
  override type: number = FilterEditType.TYPE_ASSIGN;

  static parseItemRules(values: readonly string[]): FilterRule[] {
    return FilterAssignEntity.sortRules(values, (value) => ORDER.indexOf(value) + 2);
  }

  override get analyticsName(): string {
    return CategoryType.CATEGORY_ASSIGNEE;
  }

  override toParseConditionModel(conditionType: number | null): ConditionModel {
    return this.fill(new AssignConditionModel(), conditionType);
  }
}
