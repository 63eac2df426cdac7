import type { FilterItemBaseEntity } from '../entity/FilterItemBaseEntity.ts';
import { FilterConditionModel } from '../FilterConditionModel.ts';
import { QueryFilterHelper } from '../filterInterface/QueryFilterHelper.ts';
import { lazyCurrentUser } from '../rules/currentUser.ts';
import { readRule } from '../rules/readRule.ts';
import { FilterTaskType, LogicType } from '../vocabulary.ts';
import { FilterDBUtils } from './FilterDBUtils.ts';
import { ProjectDao, Properties } from './Property.ts';
import { QueryBuilder } from './QueryBuilder.ts';
import { StringCondition } from './WhereCondition.ts';
import { WhereConditionFactory } from './WhereConditionFactory.ts';

/**
 * Builds a smart list's SQL conditions for the host's task query. The host selects from its task table using the alias
 * from its `QueryFilterService`, and joins each task's list as "J1".
 */
export class TaskFilterQuery {
  private readonly isAdvance: boolean;
  private readonly models: readonly FilterConditionModel[];

  constructor(filterRule?: string | null) {
    const { models, isAdvance } = readRule(filterRule);
    this.models = models;
    this.isAdvance = isAdvance;
  }

  /** Returns the body of the WHERE clause, or an empty string if the rule has no conditions. */
  generateSql(): string {
    const base = new QueryBuilder(QueryFilterHelper.getTaskQueryTablePrefix());
    const project = base.join(Properties.ProjectId, ProjectDao.Properties.Id);
    const hasNoteTypeRule = this.models.some(
      ({ entity }) => entity?.isTaskTypeEntity && entity.getValue().includes(FilterTaskType.TYPE_NOTE),
    );
    const currentUser = lazyCurrentUser();
    const hasOr = this.models.some(({ type }) => type === FilterConditionModel.TYPE_LOGIC_OR);
    // A condition that is always true can be left out of an AND, but not out of an OR.
    FilterDBUtils.whereRule(base, this.models, this.isAdvance, (entity) =>
      hasOr && selectsBothTaskTypes(entity)
        ? new StringCondition('1 = 1')
        : WhereConditionFactory.newWhereCondition(
            base,
            project,
            entity,
            currentUser(),
            base.tablePrefix,
            hasNoteTypeRule,
          ),
    );
    return base.generateSql();
  }
}

function selectsBothTaskTypes(entity: FilterItemBaseEntity): boolean {
  return entity.isTaskTypeEntity && entity.logicType !== LogicType.NOT && new Set(entity.getValue()).size === 2;
}
