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
 * The conditions of a smart list for the host's query of checklist items. The host selects from its checklist table
 * under the alias that its data service names, joins each item's task as "J1" and that task's list as "J2", and leaves
 * out what is completed, deleted or closed by itself.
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

  /** What goes behind WHERE; empty when the smart list shows no checklist items. */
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
    } catch (failure) {
      Log.e('SubtaskFilterQuery', `saveToList: ${failure instanceof Error ? failure.message : failure}`);
      return '';
    }
  }

  generateSql(): string {
    return this.getSubtasks();
  }

  /** Conditions on the item itself are printed under its own alias. */
  mergeByLogic(first: WhereCondition, second: WhereCondition, isLogicAnd: boolean): WhereCondition {
    return FilterDBUtils.mergeByLogic(newBuilder(), first, second, isLogicAnd);
  }
}

function newBuilder(): QueryBuilder {
  return new QueryBuilder(QueryFilterHelper.getChecklistQueryChecklistTablePrefix());
}
