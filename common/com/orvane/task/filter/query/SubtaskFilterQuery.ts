import { Log } from '#task/util/Log.ts';
import type { FilterConditionModel } from '../FilterConditionModel.ts';
import { QueryFilterHelper } from '../filterInterface/QueryFilterHelper.ts';
import { checkFilterShowSubtasks, filterModels } from '../rules/inspection.ts';
import { readRule } from '../rules/readRule.ts';
import { FilterDBUtils } from './FilterDBUtils.ts';
import { ChecklistItemDao, ProjectDao, Properties } from './Property.ts';
import { QueryBuilder } from './QueryBuilder.ts';
import { SubtaskConditionFactory } from './SubtaskConditionFactory.ts';
import type { WhereCondition } from './WhereCondition.ts';

/**
 * Builds a smart list's SQL conditions for the host's checklist item query. The host selects from its checklist table
 * using the alias from its `QueryFilterService`, and joins the item's task as "J1" and the task's list as "J2". The
 * host must also exclude completed, deleted and closed records.
 */
export class SubtaskFilterQuery {
  static readonly WhereConditionFactory = SubtaskConditionFactory;

  private readonly isAdvance: boolean;
  private readonly models: readonly FilterConditionModel[];

  constructor(
    private readonly filterRule?: string | null,
    private readonly userSid?: string | null,
  ) {
    const { models, isAdvance } = readRule(filterRule);
    this.models = isAdvance ? filterModels(models) : models;
    this.isAdvance = isAdvance;
  }

  /** Returns the body of the WHERE clause, or an empty string if the smart list shows no checklist items. */
  getSubtasks(): string {
    if (!checkFilterShowSubtasks(this.filterRule ?? '')) return '';
    const item = newBuilder();
    const task = item.join(ChecklistItemDao.Properties.TaskId, Properties.Id);
    const project = item.join(task, Properties.ProjectId, ProjectDao.Properties.Id);
    FilterDBUtils.whereRule(item, this.models, this.isAdvance, (entity) =>
      SubtaskConditionFactory.newWhereCondition(item, task, project, entity, this.userSid),
    );
    try {
      return item.generateSql();
    } catch (error) {
      Log.e('SubtaskFilterQuery', `saveToList: ${error instanceof Error ? error.message : error}`);
      return '';
    }
  }

  generateSql(): string {
    return this.getSubtasks();
  }

  /** Conditions on the item's own columns are rendered with the checklist table's alias. */
  mergeByLogic(first: WhereCondition, second: WhereCondition, isLogicAnd: boolean): WhereCondition {
    return FilterDBUtils.mergeByLogic(newBuilder(), first, second, isLogicAnd);
  }
}

function newBuilder(): QueryBuilder {
  return new QueryBuilder(QueryFilterHelper.getChecklistQueryChecklistTablePrefix());
}
