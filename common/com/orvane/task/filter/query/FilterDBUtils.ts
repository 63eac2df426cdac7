import type { FilterItemBaseEntity } from '../entity/FilterItemBaseEntity.ts';
import type { FilterListOrGroupEntity } from '../entity/FilterListOrGroupEntity.ts';
import { FilterConditionModel } from '../FilterConditionModel.ts';
import type { QueryBuilder } from './QueryBuilder.ts';
import { type ConditionValue, StringCondition, type WhereCondition } from './WhereCondition.ts';

/** What the queries for tasks and for checklist items do alike with a rule's rows. */
export class FilterDBUtils {
  /** Whether the condition has anything to filter by. */
  static isEntityValid(entity: FilterItemBaseEntity): boolean {
    if (entity.getValue().length > 0) return true;
    const { groupSids, teamSids } = entity as Partial<FilterListOrGroupEntity>;
    return entity.isListOrGroupEntity && (!!groupSids?.length || !!teamSids?.length);
  }

  /** Prints the condition under the alias, which it keeps from then on. */
  static convert2StringCondition(tablePrefix: string | null | undefined, condition?: WhereCondition | null) {
    const values: ConditionValue[] = [];
    condition?.appendValuesTo(values);
    return new StringCondition(condition?.appendTo('', tablePrefix) ?? '', values);
  }

  /** Adds the conditions of a rule to the query; a row without a condition doesn't count. */
  static whereRule(
    base: QueryBuilder,
    models: readonly FilterConditionModel[],
    isAdvance: boolean,
    toCondition: (entity: FilterItemBaseEntity) => WhereCondition | null,
  ): void {
    const conditions = models.map(({ entity }) =>
      entity && FilterDBUtils.isEntityValid(entity) ? toCondition(entity) : null,
    );
    const parts = isAdvance ? [FilterDBUtils.mergeWhereCondition(base, conditions, models)] : conditions;
    for (const part of parts) if (part) base.where(part);
  }

  /**
   * Joins the conditions of an advanced rule from the left, each by the logic word before its row. `whereConditions`
   * has a place for every row, empty where a row gives no condition.
   */
  static mergeWhereCondition(
    base: QueryBuilder,
    whereConditions: readonly (WhereCondition | null)[],
    models: readonly FilterConditionModel[],
  ): WhereCondition | null {
    let merged: WhereCondition | null = null;
    let isLogicAnd = false;
    models.forEach(({ type }, row) => {
      const condition = whereConditions[row];
      if (condition) merged = merged ? FilterDBUtils.mergeByLogic(base, merged, condition, isLogicAnd) : condition;
      else if (type !== FilterConditionModel.TYPE_VALID_EXPRESSION) {
        isLogicAnd = type === FilterConditionModel.TYPE_LOGIC_AND;
      }
    });
    return merged;
  }

  static mergeByLogic(base: QueryBuilder, first: WhereCondition, second: WhereCondition, isLogicAnd: boolean) {
    return isLogicAnd ? base.and(first, second) : base.or(first, second);
  }
}
