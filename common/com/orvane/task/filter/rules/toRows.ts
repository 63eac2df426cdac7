import { IllegalStateException } from '#core/errors.ts';
import { FILTER_VERSION } from '#task/constant/vocabulary.ts';
import { ConditionModel, type ConditionValues } from '../data/model/ConditionModel.ts';
import type { FilterModel } from '../data/model/FilterModel.ts';
import { Token } from '../data/model/Token.ts';
import { FilterAssignEntity } from '../entity/FilterAssignEntity.ts';
import { FilterCompletedTimeEntity } from '../entity/FilterCompletedTimeEntity.ts';
import { FilterDateEntity } from '../entity/FilterDateEntity.ts';
import { FilterDuedateEntity } from '../entity/FilterDuedateEntity.ts';
import type { FilterItemBaseEntity } from '../entity/FilterItemBaseEntity.ts';
import { FilterKeywordsEntity } from '../entity/FilterKeywordsEntity.ts';
import { FilterListOrGroupEntity } from '../entity/FilterListOrGroupEntity.ts';
import { FilterPriorityEntity } from '../entity/FilterPriorityEntity.ts';
import { FilterStatusEntity } from '../entity/FilterStatusEntity.ts';
import { FilterTagEntity } from '../entity/FilterTagEntity.ts';
import { FilterTaskTypeEntity } from '../entity/FilterTaskTypeEntity.ts';
import { FilterConditionModel } from '../FilterConditionModel.ts';
import { CATEGORY_DATE, CategoryType } from '../vocabulary.ts';
import { findDateRows } from './dateRows.ts';
import { toPriority } from './values.ts';

/** Lays a rule out flat: each list as its logic word, then its conditions or values. A rule too new gives nothing. */
export function parseFilterModel(model: FilterModel | null | undefined): Token[] {
  if (!model || model.getVersionN() > FILTER_VERSION) return [];
  const { conditionOr, conditionAnd } = model;
  if (Array.isArray(conditionOr) && conditionOr.length > 0) return [Token.or(), ...flatten(conditionOr)];
  if (Array.isArray(conditionAnd) && conditionAnd.length > 0) return [Token.and(), ...flatten(conditionAnd)];
  return [];
}

function flatten(values: ConditionValues): Token[] {
  const [first] = values;
  if (first instanceof ConditionModel) return (values as ConditionModel[]).flatMap(flattenCondition);
  if (typeof first === 'number') return [Token.buildIntValueList(values as number[])];
  return [Token.buildValueList(values.map(String))];
}

function flattenCondition(condition: ConditionModel): Token[] {
  const { conditionName, conditionAndList, conditionOrList, conditionNotList } = condition;
  return [
    ...(conditionName == null ? [] : [Token.buildCategory(conditionName)]),
    ...(conditionAndList ? [Token.and(), ...flatten(conditionAndList)] : []),
    ...(conditionOrList ? [Token.or(), ...flatten(conditionOrList)] : []),
    ...(conditionNotList ? [Token.not(), ...flatten(conditionNotList)] : []),
  ];
}

/** The rows of a rule whose conditions are all joined by AND. Their logic words don't count. */
export function toNormalRows(tokens: readonly Token[]): FilterConditionModel[] {
  const rows: FilterConditionModel[] = [];
  tokens.forEach((token, at) => {
    if (!token.isCategory) return;
    const values = tokens[at + 2]?.isValueList ? listOf(tokens[at + 2]) : null;
    if (isPart(token)) {
      if (values) fillPart(rows.at(-1), token, values);
      return;
    }
    const entity = newEntity(token.value);
    rows.push(new FilterConditionModel(FilterConditionModel.TYPE_VALID_EXPRESSION, entity));
    if (!values) return;
    if (!entity) throw new IllegalStateException(`Unknown condition ${token}`);
    if (entity instanceof FilterPriorityEntity) entity.priorities = values.filter((value) => typeof value === 'number');
    else entity.mValue = values.map(String);
  });
  return rows;
}

function fillPart(row: FilterConditionModel | undefined, part: Token, values: readonly (string | number)[]): void {
  if (row && !row.entity) return;
  if (!(row?.entity instanceof FilterListOrGroupEntity)) throw new IllegalStateException(`Nothing to hold the ${part}`);
  setPart(row.entity, part, values);
}

/** The rows of a rule with AND and OR between its conditions: (C1 L1 C2) L2 C3, or less. */
export function tokens2Conditions(tokens: readonly Token[] | null | undefined): FilterConditionModel[] {
  const conditions = toConditionRows(tokens ?? []);
  // A logic word opens a list of conditions unless it follows the name of one, whose values it then joins.
  const logics = (tokens ?? []).filter((token, at, all) => token.isLogic && (at === 0 || all[at - 1]?.isLogic));
  return joinRows(
    conditions,
    logics.filter((logic) => !logic.isNot),
  );
}

function toConditionRows(tokens: readonly Token[]): FilterConditionModel[] {
  const rows: FilterConditionModel[] = [];
  tokens.forEach((token, at) => {
    if (!token.isCategory || isPart(token)) return;
    const entity = newEntity(token.value);
    const [logic, values] = [tokens[at + 1], tokens[at + 2]];
    if (logic?.isLogic && entity instanceof FilterListOrGroupEntity) {
      readParts(entity, logic, tokens.slice(at + 2, at + 11));
    } else if (logic?.isLogic && values?.isValueList) {
      if (!entity) return;
      entity.logicType = logic.value as number;
      if (entity instanceof FilterPriorityEntity) entity.priorities = listOf(values).flatMap(toPriority);
      else entity.mValue = listOf(values).map(String);
    }
    rows.push(new FilterConditionModel(FilterConditionModel.TYPE_VALID_EXPRESSION, entity));
  });
  return rows;
}

/** Up to three parts of a name, a logic word and a list. */
function readParts(entity: FilterListOrGroupEntity, logic: Token, tokens: readonly Token[]): void {
  for (let at = 0; at < tokens.length; at += 3) {
    const [part, , values] = tokens.slice(at, at + 3);
    if (!part || !isPart(part) || !values?.isValueList) return;
    entity.logicType = logic.value as number;
    setPart(entity, part, listOf(values));
  }
}

/** Puts the logic words between the conditions; the rule's own word comes first, that of a group in it second. */
function joinRows(conditions: FilterConditionModel[], logics: readonly Token[]): FilterConditionModel[] {
  const [outer, inner] = logics;
  if (conditions.length === 0) throw new IllegalStateException('The rule has no conditions');
  const units = conditions.length > 3 ? splitUnits(conditions) : conditions.map((row) => [row]);
  const [first = [], second = [], third = []] = units;
  if (outer && units.length > 3) return [...first, logicRow(outer), ...units.slice(1).flat()];
  if (outer && logics.length === 1) return units.flatMap((unit, at) => (at === 0 ? unit : [logicRow(outer), ...unit]));
  if (outer && inner && logics.length === 2 && units.length === 3) {
    return [...first, logicRow(inner), ...second, logicRow(outer), ...third];
  }
  return [];
}

/** The three rows of a date condition stay together. */
function splitUnits(conditions: FilterConditionModel[]): FilterConditionModel[][] {
  const units: FilterConditionModel[][] = [];
  for (let at = 0; at < conditions.length; ) {
    const length = findDateRows(conditions, at)?.length ?? 1;
    units.push(conditions.slice(at, at + length));
    at += length;
  }
  return units;
}

function logicRow(logic: Token): FilterConditionModel {
  return logic.isAnd ? FilterConditionModel.buildLogicAnd() : FilterConditionModel.buildLogicOr();
}

function isPart(token: Token): boolean {
  return token.isListCategory || token.isGroupCategory || token.isTeamCategory;
}

function setPart(entity: FilterListOrGroupEntity, part: Token, values: readonly (string | number)[]): void {
  const sids = values.map(String);
  if (part.isListCategory) entity.mValue = sids;
  else if (part.isGroupCategory) entity.groupSids = sids;
  else entity.teamSids = sids;
}

function listOf(token: Token | undefined): (string | number)[] {
  return token?.value as (string | number)[];
}

function newEntity(name: Token['value']): FilterItemBaseEntity | null {
  switch (name) {
    case CategoryType.CATEGORY_TAG:
      return new FilterTagEntity();
    case CategoryType.CATEGORY_PRIORITY:
      return new FilterPriorityEntity();
    case CategoryType.CATEGORY_ASSIGNEE:
      return new FilterAssignEntity();
    case CategoryType.CATEGORY_DUEDATE:
      return new FilterDuedateEntity();
    case CategoryType.CATEGORY_LIST_OR_GROUP:
      return new FilterListOrGroupEntity();
    case CategoryType.CATEGORY_KEYWORDS:
      return new FilterKeywordsEntity();
    case CategoryType.CATEGORY_TASK_TYPE:
      return new FilterTaskTypeEntity();
    case CategoryType.CATEGORY_STATUS:
      return new FilterStatusEntity();
    case CategoryType.CATEGORY_COMPLETED_TIME:
      return new FilterCompletedTimeEntity();
    case CATEGORY_DATE:
      return new FilterDateEntity();
    default:
      return null;
  }
}
