import type { FilterItemBaseEntity } from '../entity/FilterItemBaseEntity.ts';
import { FilterConditionModel } from '../FilterConditionModel.ts';
import type { QueryBuilder } from './QueryBuilder.ts';
import { type ConditionValue, StringCondition, type WhereCondition } from './WhereCondition.ts';

const { TYPE_LOGIC_AND, TYPE_LOGIC_OR } = FilterConditionModel;

/** What the queries for tasks and for checklist items do alike with a rule's rows. */
export class FilterDBUtils {
  /** Whether the condition has anything to filter by. */
  static isEntityValid(entity: FilterItemBaseEntity): boolean {
    return entity.hasValue();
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
    const conditions = models.filter((row) => !isLogic(row)).map(({ entity }) => entity && toCondition(entity));
    const parts = isAdvance ? [FilterDBUtils.mergeWhereCondition(base, conditions, models)] : conditions;
    for (const part of parts) if (part) base.where(part);
  }

  /**
   * Joins the conditions of an advanced rule from the left, each by the logic word before it. Every condition row has
   * its place in `whereConditions`, an empty one where it gives no condition, so that the words stay where they belong.
   */
  static mergeWhereCondition(
    base: QueryBuilder,
    whereConditions: readonly (WhereCondition | null)[],
    models: readonly FilterConditionModel[],
  ): WhereCondition | null {
    let merged: WhereCondition | null = null;
    let isLogicAnd = false;
    let place = 0;
    for (const row of models) {
      const condition = isLogic(row) ? null : whereConditions[place++];
      if (condition) merged = merged ? FilterDBUtils.mergeByLogic(base, merged, condition, isLogicAnd) : condition;
      if (isLogic(row)) isLogicAnd = row.type === TYPE_LOGIC_AND;
    }
    return merged;
  }

  static mergeByLogic(base: QueryBuilder, first: WhereCondition, second: WhereCondition, isLogicAnd: boolean) {
    return isLogicAnd ? base.and(first, second) : base.or(first, second);
  }
}

function isLogic({ type }: FilterConditionModel): boolean {
  return type === TYPE_LOGIC_AND || type === TYPE_LOGIC_OR;
}
