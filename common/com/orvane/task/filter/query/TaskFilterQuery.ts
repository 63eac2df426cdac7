import { ToolsManager } from '#task/platform/ToolsManager.ts';
import { Filter } from '../entity/Filter.ts';
import type { FilterConditionModel } from '../FilterConditionModel.ts';
import { QueryFilterHelper } from '../filterInterface/QueryFilterHelper.ts';
import { getFilterConditionModelsByRule, parse } from '../ruleParsing.ts';
import { FilterTaskType } from '../vocabulary.ts';
import { FilterDBUtils } from './FilterDBUtils.ts';
import { ProjectDao, Properties } from './Property.ts';
import { QueryBuilder } from './QueryBuilder.ts';
import { WhereConditionFactory } from './WhereConditionFactory.ts';

/**
 * The conditions of a smart list for the host's task query. The host selects from its task table under the alias that
 * its data service names, and joins each task's list as "J1".
 */
export class TaskFilterQuery {
  private readonly isAdvance: boolean;
  private readonly models: readonly FilterConditionModel[];

  constructor(filterRule?: string | null) {
    const filter = parse(new Filter(null, filterRule ?? null));
    this.isAdvance = filter.isAdvanceRule;
    this.models = getFilterConditionModelsByRule(filter.rule, this.isAdvance);
  }

  /** What goes behind WHERE; empty when the rule has no condition. */
  generateSql(): string {
    const base = new QueryBuilder(QueryFilterHelper.getTaskQueryTablePrefix());
    const project = base.join(Properties.ProjectId, ProjectDao.Properties.Id);
    const hasNoteTypeRule = this.models.some(
      ({ entity }) => entity?.isTaskTypeEntity && entity.getValue().includes(FilterTaskType.TYPE_NOTE),
    );
    FilterDBUtils.whereRule(base, this.models, this.isAdvance, (entity) => {
      const userSid = String(ToolsManager.getInstance().getCurrentRemoteUserId());
      return WhereConditionFactory.newWhereCondition(base, project, entity, userSid, hasNoteTypeRule);
    });
    return base.generateSql();
  }
}
