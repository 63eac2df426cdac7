/*
 * Turns one condition of a smart list rule into SQL over three tables: the checklist item, its
 * task and the task's list. `newWhereCondition` picks a method by the entity's type and hands it
 * the table that owns the column. Title and date conditions go through `builder`, tag, priority,
 * assignee and recurrence conditions through the `task` join, and list conditions through
 * `project`. Swapping these would render a column with the wrong table's alias. A null result
 * means that the entity contributes no condition.
 */
import type { FilterItemBaseEntity } from '../entity/FilterItemBaseEntity.ts';
import type { FilterListOrGroupEntity } from '../entity/FilterListOrGroupEntity.ts';
import type { FilterTagEntity } from '../entity/FilterTagEntity.ts';
import { getDayCountOrZero, getDuedateTypeFromDueValue } from '../rules/dueValues.ts';
import { toKeywords } from '../rules/values.ts';
import { FilterDuedateType, FilterEditType, LogicType } from '../vocabulary.ts';
import { ChecklistItemDao, Properties } from './Property.ts';
import type { Join, QueryBuilder } from './QueryBuilder.ts';
import {
  contains,
  getBoundsOfDueValue,
  merge,
  newAssignWhereCondition,
  newListWhereCondition,
  newRecurringWhereCondition,
  newTagsWhereCondition,
  notContains,
} from './taskConditions.ts';
import type { StringCondition, WhereCondition } from './WhereCondition.ts';

type NullableString = string | null | undefined;

/**
 * Converts a rule's conditions to SQL conditions for the host's checklist item query. An item has its own title and
 * date, and takes every other property from its task.
 */
export class SubtaskConditionFactory {
  static readonly newTagsWhereCondition = newTagsWhereCondition;

  static newWhereCondition(
    builder: QueryBuilder,
    task: Join,
    project: Join,
    entity: FilterItemBaseEntity,
    sid: NullableString,
  ): WhereCondition | null {
    if (!entity.hasValue()) return null;
    const values = entity.getValue();
    const isLogicNot = entity.logicType === LogicType.NOT;
    // NOT implies AND, since excluding tags A and B means that A is absent and B is absent as
    // well.
    const isLogicAnd = isLogicNot || entity.logicType === LogicType.AND;
    switch (entity.type) {
      case FilterEditType.TYPE_LIST:
        return this.newListWhereCondition(project, entity as FilterListOrGroupEntity, isLogicNot);
      case FilterEditType.TYPE_TAG:
        return newTagsWhereCondition(task, (entity as FilterTagEntity).joinedTags, isLogicAnd, isLogicNot);
      case FilterEditType.TYPE_DUEDATE:
        // "nodue" never selects checklist items. Return null, since an always-true condition in an OR would select all.
        if (!isLogicNot && values.every((value) => value === FilterDuedateType.TYPE_NODUE)) return null;
        return this.newDueDateWhereCondition(builder, values, isLogicNot, task);
      case FilterEditType.TYPE_PRIORITY:
        return this.newPriorityWhereCondition(task, entity);
      case FilterEditType.TYPE_ASSIGN:
        return this.newAssignWhereCondition(task, sid, entity);
      case FilterEditType.TYPE_KEYWORDS:
        return this.newKeywordsWhereCondition(builder, entity, isLogicNot);
      default:
        return null;
    }
  }

  static newDueDateWhereCondition(
    builder: QueryBuilder,
    dates: readonly string[],
    isLogicNot: boolean,
    task: Join,
  ): WhereCondition {
    // A null result becomes an empty array, which `flatMap` drops. With "nodue" beside a date
    // range, only the range is left unless the logic is NOT.
    const conditions = dates.flatMap((value) => newDateWhereCondition(builder, value, isLogicNot, task) ?? []);
    return merge(builder, isLogicNot, conditions);
  }

  /** Matches items dated in [startDate, endTime), in epoch milliseconds. */
  static createDuedateWhereCondition(
    builder: QueryBuilder,
    startDate: number,
    endTime: number,
    isLogicNot: boolean,
  ): WhereCondition {
    const { StartDate: date } = ChecklistItemDao.Properties;
    // The end is exclusive: for 1000 to 2000, an item dated 2000 matches only the NOT form.
    // Undated items match neither form, because both require a date.
    return isLogicNot
      ? builder.and(date.isNotNull(), builder.or(date.lt(startDate), date.ge(endTime)))
      : builder.and(date.isNotNull(), date.ge(startDate), date.lt(endTime));
  }

  static newListWhereCondition(project: Join, entity: FilterListOrGroupEntity, isLogicNot: boolean): StringCondition {
    return newListWhereCondition(project, entity, isLogicNot, entity.teamSids ?? []);
  }

  static newPriorityWhereCondition(task: Join, entity: FilterItemBaseEntity): StringCondition {
    // `merge` serves here to render, not to combine: it fixes the task's alias in the SQL. A bare
    // property condition would take the alias of whichever table renders it later.
    return merge(task, true, [Properties.Priority.in(entity.getValue())]);
  }

  static newAssignWhereCondition(task: Join, userSid: NullableString, entity: FilterItemBaseEntity): WhereCondition {
    return newAssignWhereCondition(task, userSid, entity.getValue());
  }

  /** Matches if the title contains any of the keywords, or with NOT, none of them. */
  static newKeywordsWhereCondition(
    builder: QueryBuilder,
    entity: FilterItemBaseEntity,
    isLogicNot: boolean,
  ): WhereCondition {
    const { Title } = ChecklistItemDao.Properties;
    // Only the first value is read, as the text that holds the keywords.
    const conditions = toKeywords(entity.getValue()[0]).map((word) =>
      isLogicNot ? notContains(builder, Title, word) : contains(Title, word),
    );
    return merge(builder, isLogicNot, conditions);
  }
}

function newDateWhereCondition(
  item: QueryBuilder,
  dueValue: string,
  isLogicNot: boolean,
  task: Join,
): WhereCondition | null {
  const { StartDate: date } = ChecklistItemDao.Properties;
  const kind = getDuedateTypeFromDueValue(dueValue);
  if (kind === FilterDuedateType.TYPE_RECURRING) return newRecurringWhereCondition(task, isLogicNot);
  if (kind === FilterDuedateType.TYPE_NODUE) return isLogicNot ? date.isNotNull() : null;
  const bounds = getBoundsOfDueValue(dueValue, getDayCountOrZero);
  if (!bounds) return null;
  const [from, to] = bounds;
  // Compares with null because 0 is a valid instant and would fail a truthiness test.
  if (from !== null && to !== null) {
    return SubtaskConditionFactory.createDuedateWhereCondition(item, from, to, isLogicNot);
  }
  if (from !== null) return item.and(isLogicNot ? date.lt(from) : date.ge(from), date.isNotNull());
  // SQL comparisons with NULL are never true, so `lt` alone already leaves out undated items.
  if (to !== null) return isLogicNot ? item.and(date.isNotNull(), date.ge(to)) : date.lt(to);
  // Neither side is bounded, so the presence of a date alone decides.
  return isLogicNot ? date.isNull() : date.isNotNull();
}
