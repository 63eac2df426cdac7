import { EntityIdentify } from '#task/constant/records.ts';
import type { FilterListOrGroupEntity } from '../entity/FilterListOrGroupEntity.ts';
import { getSpanOfDueValue, type OpenSpan } from '../rules/dueValues.ts';
import { FilterAssignType, FilterTeamType, isTagFlag, WITH_TAG_FLAG } from '../vocabulary.ts';
import { FilterDBUtils } from './FilterDBUtils.ts';
import { ProjectDao, Properties, type Property } from './Property.ts';
import type { QueryTable } from './QueryBuilder.ts';
import { PropertyCondition, StringCondition, type WhereCondition } from './WhereCondition.ts';

// SQL conditions on a task and its list, shared by the task query and the checklist item query. The task table is the
// main table in the first and a joined table in the second.

/**
 * Combines the conditions with AND or OR. A single one is rendered with `tablePrefix`, and none at all yields "1 = 1".
 */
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

/** Matches if the column contains `text` literally. `around` is a prefix and suffix that must directly surround it. */
export function contains(property: Property, text: string, around?: readonly [string, string]) {
  return like(property, ' LIKE ?', text, around);
}

/** The negation of `contains`. It also matches NULL. */
export function notContains(table: QueryTable, property: Property, text: string, around?: readonly [string, string]) {
  return table.or(like(property, ' NOT LIKE ?', text, around), property.isNull());
}

/** Builds a LIKE condition, escaping backslashes and the wildcards "%" and "_" in `text`. */
function like(property: Property, op: string, text: string, [before, after]: readonly [string, string] = ['', '']) {
  const literal = text.replace(/[%_\\]/g, (character) => `\\${character}`);
  const escape = literal === text ? '' : " ESCAPE '\\'";
  return new PropertyCondition(property, op + escape, `%${before}${literal}${after}%`);
}

/** A nested array in `tags` is a group of alternatives, any of which may match. */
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
  return isLogicNot ? notContains(task, Tags, name, ['#', '"']) : contains(Tags, name, ['#', '"']);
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

/** `teams` is the entity's team IDs. It may or may not include "personal", which matches no real team. */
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

/** The limit of the `Date` range. A large day count in a rule can exceed it. */
const LAST_INSTANT = 8.64e15;

export function getBoundsOfDueValue(dueValue: string, parseCount?: (value: string) => number): OpenSpan | null {
  const [start, end] = getSpanOfDueValue(dueValue, parseCount) ?? [];
  const clamp = (instant: number | null) => instant && Math.max(-LAST_INSTANT, Math.min(instant, LAST_INSTANT));
  return start === undefined || end === undefined ? null : [clamp(start), clamp(end)];
}
