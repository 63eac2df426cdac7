import type { FilterItemBaseEntity } from '../entity/FilterItemBaseEntity.ts';
import { FilterConditionModel } from '../FilterConditionModel.ts';
import type { QueryBuilder } from './QueryBuilder.ts';
import { type ConditionValue, StringCondition, type WhereCondition } from './WhereCondition.ts';

const { TYPE_LOGIC_AND, TYPE_LOGIC_OR } = FilterConditionModel;

/** Rule-to-SQL helpers shared by the task query and the checklist item query. */
export class FilterDBUtils {
  /** Whether the condition has any values. */
  static isEntityValid(entity: FilterItemBaseEntity): boolean {
    return entity.hasValue();
  }

  /** Renders the condition with this table alias. The result keeps the alias wherever it is used. */
  static convert2StringCondition(tablePrefix: string | null | undefined, condition?: WhereCondition | null) {
    const values: ConditionValue[] = [];
    condition?.appendValuesTo(values);
    return new StringCondition(condition?.appendTo('', tablePrefix) ?? '', values);
  }

  /** Adds a rule's conditions to the query. Rows for which `toCondition` returns null are skipped. */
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
   * Combines an advanced rule's conditions from left to right, each with the operator before it. `whereConditions` must
   * have one entry per condition row, null if the row yields no SQL, so that the operators stay aligned.
   */
  static mergeWhereCondition(
    base: QueryBuilder,
    whereConditions: readonly (WhereCondition | null)[],
    models: readonly FilterConditionModel[],
  ): WhereCondition | null {
    let merged: WhereCondition | null = null;
    let isLogicAnd = false;
    let index = 0;
    for (const row of models) {
      const condition = isLogic(row) ? null : whereConditions[index++];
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
