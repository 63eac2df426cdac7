import { EntityIdentify } from '#task/constant/records.ts';
import type { FilterListOrGroupEntity } from '../entity/FilterListOrGroupEntity.ts';
import { getSpanOfDueValue, type OpenSpan } from '../rules/dueValues.ts';
import { FilterAssignType, FilterTeamType, isTagFlag, WITH_TAG_FLAG } from '../vocabulary.ts';
import { FilterDBUtils } from './FilterDBUtils.ts';
import { ProjectDao, Properties, type Property } from './Property.ts';
import type { QueryTable } from './QueryBuilder.ts';
import { PropertyCondition, StringCondition, type WhereCondition } from './WhereCondition.ts';

// What the queries for tasks and for checklist items ask alike, of a task and of its list. The task is the first query's
// own table and a joined one in the second.

/** All or any of the conditions; a single one is printed under the alias. Without any there is nothing to leave out. */
export function merge(
  table: QueryTable,
  isLogicAnd: boolean,
  conditions: readonly WhereCondition[],
  tablePrefix = table.tablePrefix,
): StringCondition {
  const [first, second, ...more] = conditions;
  if (!first) return new StringCondition('1 = 1');
  if (!second) return FilterDBUtils.convert2StringCondition(tablePrefix, first);
  return isLogicAnd ? table.and(first, second, ...more) : table.or(first, second, ...more);
}

/** Whether the column holds the text, letter for letter; `around` is what must stand directly beside it. */
export function contains(property: Property, text: string, around?: readonly [string, string]) {
  return like(property, ' LIKE ?', text, around);
}

/** The opposite, which a missing value meets too. */
export function lacks(table: QueryTable, property: Property, text: string, around?: readonly [string, string]) {
  return table.or(like(property, ' NOT LIKE ?', text, around), property.isNull());
}

/** In a pattern "%" and "_" stand for other characters unless a backslash goes before them. */
function like(property: Property, op: string, text: string, [before, after]: readonly [string, string] = ['', '']) {
  const literal = text.replace(/[%_\\]/g, (character) => `\\${character}`);
  const escape = literal === text ? '' : " ESCAPE '\\'";
  return new PropertyCondition(property, op + escape, `%${before}${literal}${after}%`);
}

/** Several tags in one place of the list are alternatives, any of which will do. */
export function newTagsWhereCondition(
  task: QueryTable,
  tags: readonly (string | readonly string[])[],
  isLogicAnd: boolean,
  isLogicNot: boolean,
  tablePrefix?: string | null,
): WhereCondition {
  const toCondition = (tag: string | readonly string[]): WhereCondition =>
    typeof tag === 'string' ? newTagWhereCondition(task, tag, isLogicNot) : merge(task, false, tag.map(toCondition));
  return merge(task, isLogicAnd, tags.map(toCondition), tablePrefix);
}

/** A task's tags are stored as JSON: ["#home","#work"]. */
function newTagWhereCondition(task: QueryTable, tag: string, isLogicNot: boolean): WhereCondition {
  const { Tags } = Properties;
  if (isTagFlag(tag)) {
    return (tag === WITH_TAG_FLAG) !== isLogicNot
      ? task.and(Tags.isNotNull(), Tags.notEq(''))
      : task.or(Tags.isNull(), Tags.eq(''));
  }
  const name = JSON.stringify(tag.startsWith('#') ? tag.slice(1) : tag).slice(1, -1);
  return isLogicNot ? lacks(task, Tags, name, ['#', '"']) : contains(Tags, name, ['#', '"']);
}

export function newAssignWhereCondition(
  task: QueryTable,
  userSid: string | null | undefined,
  values: readonly string[],
  tablePrefix?: string | null,
): WhereCondition {
  const { Assignee } = Properties;
  const conditions = values.map((value) => {
    switch (value) {
      case FilterAssignType.TYPE_ME:
        return Assignee.eq(userSid);
      case FilterAssignType.TYPE_OTHER:
        return task.and(Assignee.notEq(userSid), Assignee.notEq(-1));
      case FilterAssignType.TYPE_NO_ASSIGNEE:
        return task.or(Assignee.isNull(), Assignee.eq(-1));
      case FilterAssignType.TYPE_ANYONE:
        return task.and(Assignee.isNotNull(), Assignee.notEq(-1));
      default:
        return Assignee.eq(value);
    }
  });
  return merge(task, false, conditions, tablePrefix);
}

export function newRecurringWhereCondition(task: QueryTable, isLogicNot: boolean): WhereCondition {
  const { RepeatFlag } = Properties;
  return isLogicNot
    ? task.or(RepeatFlag.isNull(), RepeatFlag.eq(''))
    : task.and(RepeatFlag.isNotNull(), RepeatFlag.notEq(''));
}

/** `teams` are the entity's own, with or without the word "personal", which is the id of none. */
export function newListWhereCondition(
  project: QueryTable,
  entity: FilterListOrGroupEntity,
  isLogicNot: boolean,
  teams: readonly string[],
): StringCondition {
  const sids = entity.getValue();
  if (sids.includes(EntityIdentify.PROJECT_ALL_SID)) return new StringCondition('1 = 1');
  const { Sid, ProjectGroupSid, TeamId, DefaultProject } = ProjectDao.Properties;
  const groups = entity.groupSids ?? [];
  // The inbox belongs to no team, but it doesn't count as a personal list.
  const isPersonal = !!entity.teamSids?.includes(FilterTeamType.TYPE_PERSONAL_TEAM);
  if (isLogicNot) {
    return project.and(
      Sid.notIn(sids),
      project.or(ProjectGroupSid.isNull(), ProjectGroupSid.notIn(groups)),
      isPersonal
        ? project.or(project.and(TeamId.isNotNull(), TeamId.notIn(teams)), DefaultProject.eq(1))
        : project.or(TeamId.isNull(), TeamId.notIn(teams)),
    );
  }
  const personal = isPersonal ? [project.and(TeamId.isNull(), DefaultProject.notEq(1))] : [];
  return project.or(Sid.in(sids), ProjectGroupSid.in(groups), ...personal, TeamId.in(teams));
}

/** As far as dates go. A count of days in a rule may lead further. */
const LAST_INSTANT = 8.64e15;

export function getBoundsOfDueValue(dueValue: string, readCount?: (value: string) => number): OpenSpan | null {
  const [start, end] = getSpanOfDueValue(dueValue, readCount) ?? [];
  const clamp = (instant: number | null) => instant && Math.max(-LAST_INSTANT, Math.min(instant, LAST_INSTANT));
  return start === undefined || end === undefined ? null : [clamp(start), clamp(end)];
}
