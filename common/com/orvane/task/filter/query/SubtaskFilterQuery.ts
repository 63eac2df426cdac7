import { Log } from '#task/util/Log.ts';
import { getDayCountOrZero, getDuedateTypeFromDueValue } from '../dueValues.ts';
import { Filter } from '../entity/Filter.ts';
import type { FilterItemBaseEntity } from '../entity/FilterItemBaseEntity.ts';
import type { FilterListOrGroupEntity } from '../entity/FilterListOrGroupEntity.ts';
import type { FilterTagEntity } from '../entity/FilterTagEntity.ts';
import type { FilterConditionModel } from '../FilterConditionModel.ts';
import { QueryFilterHelper } from '../filterInterface/QueryFilterHelper.ts';
import { checkFilterShowSubtasks, filterModels } from '../ruleInspection.ts';
import { getFilterConditionModelsByRule, parse } from '../ruleParsing.ts';
import { toKeywords } from '../values.ts';
import { FilterDuedateType, FilterEditType, LogicType } from '../vocabulary.ts';
import { FilterDBUtils } from './FilterDBUtils.ts';
import { ChecklistItemDao, ProjectDao, Properties } from './Property.ts';
import { type Join, QueryBuilder } from './QueryBuilder.ts';
import {
  contains,
  getBoundsOfDueValue,
  lacks,
  merge,
  newAssignWhereCondition,
  newListWhereCondition,
  newRecurringWhereCondition,
  newTagsWhereCondition,
} from './taskConditions.ts';
import type { WhereCondition } from './WhereCondition.ts';

/**
 * The conditions of a smart list for the host's query of checklist items. The host selects from its checklist table
 * under the alias that its data service names, joins each item's task as "J1" and that task's list as "J2", and leaves
 * out what is completed, deleted or closed by itself.
 */
export class SubtaskFilterQuery {
  private readonly isAdvance: boolean;
  private readonly models: readonly FilterConditionModel[];

  constructor(
    private readonly filterRule?: string | null,
    private readonly userSid?: string | null,
  ) {
    const filter = parse(new Filter(null, filterRule ?? null));
    const models = getFilterConditionModelsByRule(filter.rule, filter.isAdvanceRule);
    this.isAdvance = filter.isAdvanceRule;
    this.models = this.isAdvance ? filterModels(models) : models;
  }

  /** What goes behind WHERE; empty when the smart list shows no checklist items. */
  getSubtasks(): string {
    if (!checkFilterShowSubtasks(this.filterRule ?? '')) return '';
    const item = new QueryBuilder(QueryFilterHelper.getChecklistQueryChecklistTablePrefix());
    const task = item.join(ChecklistItemDao.Properties.TaskId, Properties.Id);
    const project = item.join(task, Properties.ProjectId, ProjectDao.Properties.Id);
    FilterDBUtils.whereRule(item, this.models, this.isAdvance, (entity) =>
      this.toCondition(item, task, project, entity),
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

  /** An item has a title and a date of its own; the rest it shares with its task. */
  private toCondition(
    item: QueryBuilder,
    task: Join,
    project: Join,
    entity: FilterItemBaseEntity,
  ): WhereCondition | null {
    const values = entity.getValue();
    const isLogicNot = entity.logicType === LogicType.NOT;
    switch (entity.type) {
      case FilterEditType.TYPE_LIST:
        return newListWhereCondition(project, entity as FilterListOrGroupEntity);
      case FilterEditType.TYPE_TAG:
        return newTagsWhereCondition(task, entity as FilterTagEntity);
      case FilterEditType.TYPE_DUEDATE:
        return newDueDateWhereCondition(item, task, values, isLogicNot);
      case FilterEditType.TYPE_PRIORITY:
        return merge(task, true, [Properties.Priority.in(values)]);
      case FilterEditType.TYPE_ASSIGN:
        return newAssignWhereCondition(task, values, this.userSid);
      case FilterEditType.TYPE_KEYWORDS:
        return newTitleWhereCondition(item, values, isLogicNot);
      default:
        return null;
    }
  }
}

function newDueDateWhereCondition(item: QueryBuilder, task: Join, dates: string[], isLogicNot: boolean) {
  // No item is shown for having no date. Joined by OR, a condition that is always true would show them all.
  if (!isLogicNot && dates.every((value) => value === FilterDuedateType.TYPE_NODUE)) return null;
  return merge(
    item,
    isLogicNot,
    dates.flatMap((value) => newDateWhereCondition(item, task, value, isLogicNot) ?? []),
  );
}

function newDateWhereCondition(item: QueryBuilder, task: Join, dueValue: string, isLogicNot: boolean) {
  const { StartDate: date } = ChecklistItemDao.Properties;
  const kind = getDuedateTypeFromDueValue(dueValue);
  if (kind === FilterDuedateType.TYPE_RECURRING) return newRecurringWhereCondition(task, isLogicNot);
  if (kind === FilterDuedateType.TYPE_NODUE) return isLogicNot ? date.isNotNull() : null;
  const bounds = getBoundsOfDueValue(dueValue, getDayCountOrZero);
  if (!bounds) return null;
  const [from, to] = bounds;
  if (from !== null && to !== null) {
    return isLogicNot
      ? item.and(date.isNotNull(), item.or(date.lt(from), date.ge(to)))
      : item.and(date.isNotNull(), date.ge(from), date.lt(to));
  }
  if (from !== null) return item.and(isLogicNot ? date.lt(from) : date.ge(from), date.isNotNull());
  if (to !== null) return isLogicNot ? item.and(date.isNotNull(), date.ge(to)) : date.lt(to);
  return isLogicNot ? date.isNull() : date.isNotNull();
}

/** One of the words is enough. */
function newTitleWhereCondition(item: QueryBuilder, [typed]: string[], isLogicNot: boolean): WhereCondition {
  const { Title } = ChecklistItemDao.Properties;
  const conditions = toKeywords(typed).map((word) => (isLogicNot ? lacks(item, Title, word) : contains(Title, word)));
  return merge(item, isLogicNot, conditions);
}
