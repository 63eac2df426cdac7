/*
 * Gives each kind of condition its own class with a preset name, so that the entities can create a
 * model without arguments and add only values and a type. Standalone kinds also start with
 * `conditionType` 1, which `FilterItemBaseEntity.fill` then replaces with its argument, even when
 * that is null. Parts nested by the entities get values but no new type.
 */
import { CATEGORY_DATE, CategoryType } from '../../vocabulary.ts';
import { ConditionModel } from './ConditionModel.ts';

/** A standalone condition on one property. The field initializers in this file override constructor arguments. */
export class CategoryConditionModel extends ConditionModel {
  override conditionType: number | null = 1;
}

export class AssignConditionModel extends CategoryConditionModel {
  override conditionName: string | null = CategoryType.CATEGORY_ASSIGNEE;
}

/**
 * Inside a `DateConditionModel` this keeps the preset type 1, as does the due date part, because
 * `FilterDateEntity.toParts` assigns only the values.
 */
export class CompletedTimeConditionModel extends CategoryConditionModel {
  override conditionName: string | null = CategoryType.CATEGORY_COMPLETED_TIME;
}

/** Matches the due date or the completion time, with one nested condition for each. */
export class DateConditionModel extends CategoryConditionModel {
  override conditionName: string | null = CATEGORY_DATE;
}

export class DuedateConditionModel extends CategoryConditionModel {
  override conditionName: string | null = CategoryType.CATEGORY_DUEDATE;
}

export class KeywordsConditionModel extends CategoryConditionModel {
  override conditionName: string | null = CategoryType.CATEGORY_KEYWORDS;
}

/** Contains at most one nested part each for lists, groups and teams. */
export class ListOrGroupConditionModel extends CategoryConditionModel {
  override conditionName: string | null = CategoryType.CATEGORY_LIST_OR_GROUP;
}

/**
 * `FilterPriorityEntity` fills this with numbers, such as 5 and 3, where most entities store
 * strings.
 */
export class PriorityConditionModel extends CategoryConditionModel {
  override conditionName: string | null = CategoryType.CATEGORY_PRIORITY;
}

export class StatusConditionModel extends CategoryConditionModel {
  override conditionName: string | null = CategoryType.CATEGORY_STATUS;
}

export class TagConditionModel extends CategoryConditionModel {
  override conditionName: string | null = CategoryType.CATEGORY_TAG;
}

export class TaskTypeConditionModel extends CategoryConditionModel {
  override conditionName: string | null = CategoryType.CATEGORY_TASK_TYPE;
}

/**
 * Extends `ConditionModel` directly, as the group and team parts do, so the preset type 1 of
 * standalone conditions doesn't apply to it.
 */
export class ListConditionModel extends ConditionModel {
  override conditionName: string | null = CategoryType.CATEGORY_LIST;
}

export class GroupConditionModel extends ConditionModel {
  override conditionName: string | null = CategoryType.CATEGORY_GROUP;
}

export class TeamConditionModel extends ConditionModel {
  override conditionName: string | null = CategoryType.CATEGORY_TEAM;
}
