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
  lacks,
  merge,
  newAssignWhereCondition,
  newListWhereCondition,
  newTagsWhereCondition,
} from './taskConditions.ts';
import type { StringCondition, WhereCondition } from './WhereCondition.ts';

type Alias = string | null | undefined;

/** Turns the conditions of a rule into conditions on the host's task query. */
export class WhereConditionFactory {
  static readonly merge = merge;

  /** Nothing for a condition that leaves no task out, or that the query can't look at, such as a completion time. */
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
        return new Set(values).size === 2 ? null : this.newTaskTypeWhereCondition(queryBuilder, entity, isLogicNot);
      case FilterEditType.TYPE_STATUS:
        return newStatusWhereCondition(queryBuilder, values, tablePrefix);
      default:
        return null;
    }
  }

  /** Any of the due values, or under NOT none of them. */
  static newDueDateWhereCondition(
    builder: QueryBuilder,
    dates: readonly string[],
    isLogicNot: boolean,
    tablePrefix?: Alias,
    hasNoteTypeRule = false,
  ): WhereCondition {
    const factory = new DueDateConditions(builder, isLogicNot, hasNoteTypeRule);
    const conditions = dates.flatMap((value) => factory.of(value) ?? []);
    return merge(builder, isLogicNot, conditions, tablePrefix);
  }

  /** From one instant to another, in epoch milliseconds. */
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

  /** Notes have none. */
  static newPriorityWhereCondition(
    queryBuilder: QueryBuilder,
    entity: FilterItemBaseEntity,
    tablePrefix?: Alias,
  ): StringCondition {
    const { Priority, Kind: kind } = Properties;
    return merge(queryBuilder, true, [Priority.in(entity.getValue()), kind.notEq(Kind.NOTE.name)], tablePrefix);
  }

  /** The first value decides, since there are two kinds and the choice of both is none. */
  static newTaskTypeWhereCondition(
    queryBuilder: QueryBuilder,
    entity: FilterItemBaseEntity,
    isLogicNot: boolean,
  ): WhereCondition {
    const wantsTasks = (entity.getValue()[0]?.toLowerCase() === FilterTaskType.TYPE_TASK) !== isLogicNot;
    const isKind = (kind: Kind) => Properties.Kind.eq(kind.name);
    return wantsTasks ? queryBuilder.or(isKind(Kind.TEXT), isKind(Kind.CHECKLIST)) : isKind(Kind.NOTE);
  }

  /** Every word must be found somewhere in the task, or under NOT none of them anywhere. */
  static newKeywordsWhereCondition(
    task: QueryBuilder,
    entity: FilterItemBaseEntity,
    _isLogicAnd: boolean,
    isLogicNot: boolean,
    tablePrefix?: Alias,
  ): WhereCondition {
    const { Title, Content, Desc } = Properties;
    const conditions = toKeywords(entity.getValue()[0]).flatMap((keyword) =>
      isLogicNot
        ? [Title, Content, Desc].map((column) => lacks(task, column, keyword))
        : task.or(contains(Title, keyword), contains(Content, keyword), contains(Desc, keyword)),
    );
    return merge(task, true, conditions, tablePrefix);
  }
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
        return task.and(status.eq(TaskStatus.UNCOMPLETED), Progress.ge(0), status.isNotNull());
      default:
        return [];
    }
  });
  return merge(task, false, conditions, tablePrefix);
}
