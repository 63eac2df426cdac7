/*
 * Turns one condition of a smart list rule into SQL over the task table and, for lists, the joined
 * `project` table. `newWhereCondition` reads the logic type, then dispatches on the entity's type;
 * several methods only adapt arguments for builders shared with the checklist item query. Due
 * values and statuses that yield no condition are dropped before `merge` joins the remainder.
 * `merge` uses `tablePrefix` only when a single condition remains, since two or more are combined
 * by the table object itself.
 */
import { Kind, TaskStatus, TaskStatusKey } from '#task/constant/tasks.ts';
import type { FilterItemBaseEntity } from '../entity/FilterItemBaseEntity.ts';
import type { FilterListOrGroupEntity } from '../entity/FilterListOrGroupEntity.ts';
import type { FilterTagEntity } from '../entity/FilterTagEntity.ts';
import { toKeywords } from '../rules/values.ts';
import { FilterEditType, FilterTaskType, FilterTeamType, LogicType } from '../vocabulary.ts';
import { DueDateConditions } from './DueDateConditions.ts';
import { Properties } from './Property.ts';
import type { Join, QueryBuilder, QueryTable } from './QueryBuilder.ts';
import {
  contains,
  merge,
  newAssignWhereCondition,
  newListWhereCondition,
  newTagsWhereCondition,
  notContains,
} from './taskConditions.ts';
import { StringCondition, type WhereCondition } from './WhereCondition.ts';

type Alias = string | null | undefined;

/** Converts a rule's conditions to SQL conditions for the host's task query. */
export class WhereConditionFactory {
  static readonly merge = merge;

  /** Returns null for a condition that excludes no task, or that the query doesn't support, such as completion time. */
  static newWhereCondition(
    queryBuilder: QueryBuilder,
    project: Join,
    entity: FilterItemBaseEntity,
    userSid: string,
    tablePrefix?: Alias,
    hasNoteTypeRule = false,
  ): WhereCondition | null {
    if (!entity.hasValue()) return null;
    const values = entity.getValue();
    const isLogicNot = entity.logicType === LogicType.NOT;
    const isLogicAnd = isLogicNot || entity.logicType === LogicType.AND;
    switch (entity.type) {
      case FilterEditType.TYPE_LIST:
        return this.newListWhereCondition(project, entity as FilterListOrGroupEntity, isLogicNot);
      case FilterEditType.TYPE_TAG:
        return this.newTagsWhereCondition(queryBuilder, entity as FilterTagEntity, isLogicAnd, isLogicNot, tablePrefix);
      case FilterEditType.TYPE_DUEDATE:
        return this.newDueDateWhereCondition(queryBuilder, values, isLogicNot, tablePrefix, hasNoteTypeRule);
      case FilterEditType.TYPE_PRIORITY:
        return this.newPriorityWhereCondition(queryBuilder, entity, tablePrefix);
      case FilterEditType.TYPE_ASSIGN:
        return newAssignWhereCondition(queryBuilder, userSid, values, tablePrefix);
      case FilterEditType.TYPE_KEYWORDS:
        return this.newKeywordsWhereCondition(queryBuilder, entity, isLogicAnd, isLogicNot, tablePrefix);
      case FilterEditType.TYPE_TASK_TYPE:
        // Excluding both types leaves nothing to match. Returning null instead would drop the
        // condition and select too much.
        if (isLogicNot && hasBothTaskTypes(values)) return new StringCondition('1 = 0');
        // Two distinct values without NOT restrict nothing, hence null. The set ignores
        // duplicates, so one type given twice is still filtered. In a rule with OR,
        // `TaskFilterQuery` substitutes "1 = 1" before it gets here.
        return new Set(values).size === 2 ? null : this.newTaskTypeWhereCondition(queryBuilder, entity, isLogicNot);
      case FilterEditType.TYPE_STATUS:
        return newStatusWhereCondition(queryBuilder, values, tablePrefix);
      default:
        return null;
    }
  }

  /** Matches any of the due values, or with NOT, none of them. */
  static newDueDateWhereCondition(
    builder: QueryBuilder,
    dates: readonly string[],
    isLogicNot: boolean,
    tablePrefix?: Alias,
    hasNoteTypeRule = false,
  ): WhereCondition {
    // `hasNoteTypeRule` describes the whole rule, which a single entity can't show, so the caller
    // has to work it out and pass it in.
    const factory = new DueDateConditions(builder, isLogicNot, hasNoteTypeRule);
    const conditions = dates.flatMap((value) => factory.of(value) ?? []);
    return merge(builder, isLogicNot, conditions, tablePrefix);
  }

  /** Matches tasks that overlap [startDate, endTime), in epoch milliseconds. */
  static createDuedateWhereConditionWithOutOverdue(
    builder: QueryBuilder,
    startDate: number,
    endTime: number,
    today: number,
    isLogicNot: boolean,
  ): WhereCondition {
    return new DueDateConditions(builder, isLogicNot, false, today).within(startDate, endTime);
  }

  static newListWhereCondition(project: Join, entity: FilterListOrGroupEntity, isLogicNot: boolean): StringCondition {
    // "personal" matches no real team, so it is taken out of the ID list. Nothing is lost, since
    // the shared builder looks for it in `entity.teamSids`: ["personal", "t1"] still gives the
    // personal clause plus a match on "t1".
    const teams = (entity.teamSids ?? []).filter((sid) => sid !== FilterTeamType.TYPE_PERSONAL_TEAM);
    return newListWhereCondition(project, entity, isLogicNot, teams);
  }

  static newTagsWhereCondition(
    task: QueryBuilder,
    entity: FilterTagEntity,
    isLogicAnd: boolean,
    isLogicNot: boolean,
    tablePrefix?: Alias,
  ): WhereCondition {
    return newTagsWhereCondition(task, entity.joinedTags, isLogicAnd, isLogicNot, tablePrefix);
  }

  /** Excludes notes, which have no priority. */
  static newPriorityWhereCondition(
    queryBuilder: QueryBuilder,
    entity: FilterItemBaseEntity,
    tablePrefix?: Alias,
  ): StringCondition {
    const { Priority, Kind: kind } = Properties;
    return merge(queryBuilder, true, [Priority.in(entity.getValue()), kind.notEq(Kind.NOTE.name)], tablePrefix);
  }

  /** Uses only the first value: there are just two types, and `newWhereCondition` handles the case of both. */
  static newTaskTypeWhereCondition(
    queryBuilder: QueryBuilder,
    entity: FilterItemBaseEntity,
    isLogicNot: boolean,
  ): WhereCondition {
    // `!==` works as an exclusive or, so NOT flips the type. The task type with NOT gives true !==
    // true, which is false, and selects notes. The note type with NOT gives false !== true and
    // selects text and checklist tasks.
    const wantsTasks = (entity.getValue()[0]?.toLowerCase() === FilterTaskType.TYPE_TASK) !== isLogicNot;
    const isKind = (kind: Kind) => Properties.Kind.eq(kind.name);
    return wantsTasks ? queryBuilder.or(isKind(Kind.TEXT), isKind(Kind.CHECKLIST)) : isKind(Kind.NOTE);
  }

  /** Every keyword must occur in the title, content or description. With NOT, none may occur. */
  static newKeywordsWhereCondition(
    task: QueryBuilder,
    entity: FilterItemBaseEntity,
    _isLogicAnd: boolean,
    isLogicNot: boolean,
    tablePrefix?: Alias,
  ): WhereCondition {
    const { Title, Content, Desc } = Properties;
    // Two keywords give two OR groups, joined with AND below. With NOT, `flatMap` flattens the
    // three column conditions per keyword into six that must all hold. `notContains` accepts NULL,
    // so a task without a description isn't lost.
    const conditions = toKeywords(entity.getValue()[0]).flatMap((keyword) =>
      isLogicNot
        ? [Title, Content, Desc].map((column) => notContains(task, column, keyword))
        : task.or(contains(Title, keyword), contains(Content, keyword), contains(Desc, keyword)),
    );
    return merge(task, true, conditions, tablePrefix);
  }
}

function hasBothTaskTypes(values: readonly string[]): boolean {
  return values.includes(FilterTaskType.TYPE_TASK) && values.includes(FilterTaskType.TYPE_NOTE);
}

function newStatusWhereCondition(task: QueryTable, values: readonly string[], tablePrefix: Alias): WhereCondition {
  const { TaskStatus: status, Progress } = Properties;
  const conditions = values.flatMap((value) => {
    switch (value) {
      case TaskStatusKey.UNCOMPLETED:
        return task.and(status.eq(TaskStatus.UNCOMPLETED), status.isNotNull());
      case TaskStatusKey.WONT_DO:
        return task.and(status.eq(TaskStatus.ABANDONED), status.isNotNull());
      case TaskStatusKey.COMPLETED:
        return task.and(status.in([TaskStatus.ARCHIVED, TaskStatus.COMPLETED]), status.isNotNull());
      case TaskStatusKey.IN_PROGRESS:
        // Selects a subset of UNCOMPLETED, so naming both returns the same tasks as UNCOMPLETED
        // alone.
        return task.and(status.eq(TaskStatus.UNCOMPLETED), Progress.ge(0), status.isNotNull());
      default:
        return [];
    }
  });
  // Joined with OR, because a task has one status and could not satisfy UNCOMPLETED and WONT_DO
  // together. If no value was recognized, the list is empty and the result is "1 = 1".
  return merge(task, false, conditions, tablePrefix);
}
