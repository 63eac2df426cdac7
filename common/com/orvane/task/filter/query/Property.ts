/*
 * Describes the database columns that filters query and builds SQL conditions on them. Each method
 * of `Property` pairs an operator fragment holding "?" placeholders with the values to bind, in
 * the same order. A condition names no table here; the alias is supplied when it is rendered. The
 * column classes at the end are fixed descriptions of the host's schema, so their names and
 * ordinals must stay in step with it.
 */
import { SqlUtils } from './SqlUtils.ts';
import { type ConditionValue, PropertyCondition } from './WhereCondition.ts';

/** A column's data type. A boolean is stored as 1 or 0, and a calendar as epoch milliseconds. */
export type ColumnType = 'long' | 'int' | 'text' | 'boolean' | 'calendar';

/**
 * A set is accepted as well as an array, which is why `in` and `notIn` spread it into a list
 * before counting.
 */
type Values = readonly ConditionValue[] | ReadonlySet<ConditionValue>;

/** A column of the host's database, with methods that build conditions on it. */
export class Property {
  constructor(
    /** The index of the field in the host's record. */
    readonly ordinal: number,
    readonly type: ColumnType,
    /** The name of the field in the host's record. */
    readonly name: string,
    readonly primaryKey: boolean,
    readonly columnName: string,
  ) {}

  eq(value: ConditionValue): PropertyCondition {
    return new PropertyCondition(this, '=?', [value]);
  }

  /**
   * In SQL, a NULL column satisfies neither `=?` nor `<>?`, so rows without a value need `isNull`
   * as well.
   */
  notEq(value: ConditionValue): PropertyCondition {
    return new PropertyCondition(this, '<>?', [value]);
  }

  /**
   * The pattern is bound as given, so the caller adds the "%" wildcards for a substring match.
   */
  like(pattern: string): PropertyCondition {
    return new PropertyCondition(this, ' LIKE ?', [pattern]);
  }

  /**
   * SQL's BETWEEN includes both ends. For a range with an exclusive end, combine `ge` and `lt`
   * instead.
   */
  between(value1: ConditionValue, value2: ConditionValue): PropertyCondition {
    return new PropertyCondition(this, ' BETWEEN ? AND ?', [value1, value2]);
  }

  in(values: Values): PropertyCondition {
    // The copy fixes the contents, so the placeholder count and the bound values agree even if the
    // caller changes its collection later.
    const list = [...values];
    return new PropertyCondition(this, ` IN (${SqlUtils.appendPlaceholders('', list.length)})`, list);
  }

  /**
   * A NULL column does not satisfy NOT IN with a non-empty list, so the negation of `in` misses
   * such rows unless `isNull` is added.
   */
  notIn(values: Values): PropertyCondition {
    const list = [...values];
    return new PropertyCondition(this, ` NOT IN (${SqlUtils.appendPlaceholders('', list.length)})`, list);
  }

  gt(value: ConditionValue): PropertyCondition {
    return new PropertyCondition(this, '>?', [value]);
  }

  lt(value: ConditionValue): PropertyCondition {
    return new PropertyCondition(this, '<?', [value]);
  }

  ge(value: ConditionValue): PropertyCondition {
    return new PropertyCondition(this, '>=?', [value]);
  }

  le(value: ConditionValue): PropertyCondition {
    return new PropertyCondition(this, '<=?', [value]);
  }

  /**
   * There is no placeholder here, so no value is passed; a stray one would shift the parameters
   * that follow.
   */
  isNull(): PropertyCondition {
    return new PropertyCondition(this, ' IS NULL');
  }

  isNotNull(): PropertyCondition {
    return new PropertyCondition(this, ' IS NOT NULL');
  }
}

/** The columns of the host's task table that conditions use. */
export class Properties {
  static readonly Id = new Property(0, 'long', 'id', true, '_id');
  static readonly ProjectId = new Property(4, 'long', 'projectId', false, 'PROJECT_ID');
  static readonly TaskStatus = new Property(7, 'int', 'taskStatus', false, 'TASK_STATUS');
  static readonly Title = new Property(9, 'text', 'title', false, 'TITLE');
  static readonly Content = new Property(10, 'text', 'content', false, 'CONTENT');
  static readonly DueDate = new Property(11, 'calendar', 'dueDate', false, 'DUE_DATE');
  /**
   * The column name is camel case, unlike its neighbours, so it can't be derived from the field
   * name by their pattern.
   */
  static readonly RepeatFlag = new Property(15, 'text', 'repeatFlag', false, 'repeatFlag');
  static readonly Priority = new Property(18, 'int', 'priority', false, 'PRIORITY');
  static readonly Deleted = new Property(22, 'int', 'deleted', false, '_deleted');
  static readonly Kind = new Property(26, 'text', 'kind', false, 'KIND');
  static readonly Assignee = new Property(33, 'long', 'assignee', false, 'ASSIGNEE');
  static readonly Tags = new Property(31, 'text', 'tags', false, 'TAGS');
  static readonly Desc = new Property(36, 'text', 'desc', false, 'DESC');
  static readonly Progress = new Property(37, 'int', 'progress', false, 'PROGRESS');
  static readonly StartDate = new Property(38, 'calendar', 'startDate', false, 'START_DATE');
}

class ProjectProperties {
  static readonly Id = new Property(0, 'long', 'id', true, '_id');
  static readonly Sid = new Property(1, 'text', 'sid', false, 'SID');
  static readonly DefaultProject = new Property(7, 'int', 'defaultProject', false, 'DEFAULT_PROJECT');
  static readonly Closed = new Property(16, 'boolean', 'closed', false, 'CLOSED');
  static readonly ProjectGroupSid = new Property(18, 'text', 'projectGroupSid', false, 'PROJECT_GROUP_SID');
  static readonly TeamId = new Property(22, 'text', 'teamId', false, 'TEAM_ID');
}

/**
 * TITLE and START_DATE are also columns of the task table, so a query that involves both tables
 * needs the right alias on each condition.
 */
class ChecklistItemProperties {
  static readonly TaskId = new Property(2, 'long', 'taskId', false, 'TASK_ID');
  static readonly Title = new Property(5, 'text', 'title', false, 'TITLE');
  static readonly StartDate = new Property(10, 'calendar', 'startDate', false, 'START_DATE');
}

/** The host's list table. */
export class ProjectDao {
  /**
   * Exposes the column class, which is not exported itself, as `ProjectDao.Properties`.
   */
  static readonly Properties = ProjectProperties;
}

/** The host's table of checklist items. */
export class ChecklistItemDao {
  static readonly Properties = ChecklistItemProperties;
}
