import { Kind, TaskStatus, TaskStatusKey } from '#task/constant/tasks.ts';
import type { FilterItemBaseEntity } from '../entity/FilterItemBaseEntity.ts';
import type { FilterListOrGroupEntity } from '../entity/FilterListOrGroupEntity.ts';
import type { FilterTagEntity } from '../entity/FilterTagEntity.ts';
import { toKeywords } from '../values.ts';
import { FilterEditType, FilterTaskType, LogicType } from '../vocabulary.ts';
import { newDueDateWhereCondition } from './dueDateConditions.ts';
import { Properties } from './Property.ts';
import type { Join, QueryBuilder } from './QueryBuilder.ts';
import {
  contains,
  lacks,
  merge,
  newAssignWhereCondition,
  newListWhereCondition,
  newTagsWhereCondition,
} from './taskConditions.ts';
import type { WhereCondition } from './WhereCondition.ts';

/** Turns the conditions of a rule into conditions on the host's task query. */
export class WhereConditionFactory {
  /** Nothing for a condition that leaves no task out, or that the query can't look at, such as a completion time. */
  static newWhereCondition(
    queryBuilder: QueryBuilder,
    project: Join,
    entity: FilterItemBaseEntity,
    userSid: string,
    hasNoteTypeRule = false,
  ): WhereCondition | null {
    const values = entity.getValue();
    const isLogicNot = entity.logicType === LogicType.NOT;
    switch (entity.type) {
      case FilterEditType.TYPE_LIST:
        return newListWhereCondition(project, entity as FilterListOrGroupEntity);
      case FilterEditType.TYPE_TAG:
        return newTagsWhereCondition(queryBuilder, entity as FilterTagEntity);
      case FilterEditType.TYPE_DUEDATE:
        return newDueDateWhereCondition(queryBuilder, values, isLogicNot, hasNoteTypeRule);
      case FilterEditType.TYPE_PRIORITY:
        return queryBuilder.and(Properties.Priority.in(values), Properties.Kind.notEq(Kind.NOTE.name));
      case FilterEditType.TYPE_ASSIGN:
        return newAssignWhereCondition(queryBuilder, values, userSid);
      case FilterEditType.TYPE_KEYWORDS:
        return newKeywordsWhereCondition(queryBuilder, values, isLogicNot);
      case FilterEditType.TYPE_TASK_TYPE:
        return newTaskTypeWhereCondition(queryBuilder, values, isLogicNot);
      case FilterEditType.TYPE_STATUS:
        return newStatusWhereCondition(queryBuilder, values);
      default:
        return null;
    }
  }
}

/** Every word must be found somewhere in the task, or under NOT none of them anywhere. */
function newKeywordsWhereCondition(task: QueryBuilder, [typed]: string[], isLogicNot: boolean): WhereCondition {
  const { Title, Content, Desc } = Properties;
  const conditions = toKeywords(typed).flatMap((keyword) =>
    isLogicNot
      ? [Title, Content, Desc].map((column) => lacks(task, column, keyword))
      : task.or(contains(Title, keyword), contains(Content, keyword), contains(Desc, keyword)),
  );
  return merge(task, true, conditions);
}

/** The first value decides, since there are two kinds and the choice of both is none. */
function newTaskTypeWhereCondition(task: QueryBuilder, values: string[], isLogicNot: boolean): WhereCondition | null {
  if (new Set(values).size === 2) return null;
  const wantsTasks = (values[0]?.toLowerCase() === FilterTaskType.TYPE_TASK) !== isLogicNot;
  const isKind = (kind: Kind) => Properties.Kind.eq(kind.name);
  return wantsTasks ? task.or(isKind(Kind.TEXT), isKind(Kind.CHECKLIST)) : isKind(Kind.NOTE);
}

function newStatusWhereCondition(task: QueryBuilder, values: string[]): WhereCondition {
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
  return merge(task, false, conditions);
}
