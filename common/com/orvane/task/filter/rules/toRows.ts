/*
 * Turns a rule into a flat list of rows in two passes. `parseFilterModel` walks the nested
 * conditions and emits tokens, and the row builders depend on token positions: a condition's
 * values stand two places after its name, with the operator between them. `toNormalRows` fills
 * entities straight from the tokens, while `tokens2Conditions` builds the condition rows first and
 * then puts operator rows between them. Both gather list, group and team parts into the entity of
 * the list-or-group condition that comes before them.
 */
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

/** Flattens a rule into tokens, each operator before its operands. Returns [] if the rule's version is too new. */
export function parseFilterModel(model: FilterModel | null | undefined): Token[] {
  if (!model || model.getVersionN() > FILTER_VERSION) return [];
  const { conditionOr, conditionAnd } = model;
  // A non-empty OR list wins, and an AND list beside it is not read.
  if (Array.isArray(conditionOr) && conditionOr.length > 0) return [Token.or(), ...flatten(conditionOr)];
  if (Array.isArray(conditionAnd) && conditionAnd.length > 0) return [Token.and(), ...flatten(conditionAnd)];
  return [];
}

function flatten(values: ConditionValues): Token[] {
  // The first element decides the token type for the whole list. An empty list still gives a value
  // list token, which keeps the spacing of name, operator and values.
  const [first] = values;
  if (first instanceof ConditionModel) return (values as ConditionModel[]).flatMap(flattenCondition);
  if (typeof first === 'number') return [Token.buildIntValueList(values as number[])];
  return [Token.buildValueList(values.map(String))];
}

/**
 * A tag condition with an OR list of "home" and "work" becomes three tokens: the name, OR and one
 * value list. A nested group has no name, so if it is first in its list, its operator directly
 * follows the outer one. `tokens2Conditions` recognizes it by that.
 */
function flattenCondition(condition: ConditionModel): Token[] {
  const { conditionName, conditionAndList, conditionOrList, conditionNotList } = condition;
  return [
    ...(conditionName == null ? [] : [Token.buildCategory(conditionName)]),
    ...(conditionAndList ? [Token.and(), ...flatten(conditionAndList)] : []),
    ...(conditionOrList ? [Token.or(), ...flatten(conditionOrList)] : []),
    ...(conditionNotList ? [Token.not(), ...flatten(conditionNotList)] : []),
  ];
}

/** Builds the rows of a normal rule, whose conditions are all joined by AND. Operator tokens are ignored. */
export function toNormalRows(tokens: readonly Token[]): FilterConditionModel[] {
  const rows: FilterConditionModel[] = [];
  tokens.forEach((token, index) => {
    if (!token.isCategory) return;
    // For a list-or-group condition, this place holds the name of its first part, so `values` is
    // null and the row stays empty until `fillPart` adds the parts.
    const values = tokens[index + 2]?.isValueList ? valuesOf(tokens[index + 2]) : null;
    if (isPart(token)) {
      if (values) fillPart(rows.at(-1), token, values);
      return;
    }
    const entity = newEntity(token.value);
    rows.push(new FilterConditionModel(FilterConditionModel.TYPE_VALID_EXPRESSION, entity));
    if (!values) return;
    // An unknown name without values has already returned by now, leaving a row with a null
    // entity.
    if (!entity) throw new IllegalStateException(`Unknown condition ${token}`);
    if (entity instanceof FilterPriorityEntity) entity.priorities = values.filter((value) => typeof value === 'number');
    else entity.mValue = values.map(String);
  });
  return rows;
}

function fillPart(row: FilterConditionModel | undefined, part: Token, values: readonly (string | number)[]): void {
  // Parts after an unknown condition are skipped quietly. A part with no row before it, or after
  // another kind of condition, throws.
  if (row && !row.entity) return;
  if (!(row?.entity instanceof FilterListOrGroupEntity)) throw new IllegalStateException(`Nothing to hold the ${part}`);
  setPart(row.entity, part, values);
}

/** Builds the rows of an advanced rule, which has the form (C1 op1 C2) op2 C3 or is shorter. */
export function tokens2Conditions(tokens: readonly Token[] | null | undefined): FilterConditionModel[] {
  const conditions = toConditionRows(tokens ?? []);
  // An operator joins conditions, unless it follows a condition name, in which case it joins that condition's values.
  const logics = (tokens ?? []).filter(
    (token, index, all) => token.isLogic && (index === 0 || all[index - 1]?.isLogic),
  );
  // NOT is removed because `joinRows` counts the operators. The tokens OR, AND, C1, C2, C3 leave
  // OR as the outer operator and AND as the inner one.
  return joinRows(
    conditions,
    logics.filter((logic) => !logic.isNot),
  );
}

function toConditionRows(tokens: readonly Token[]): FilterConditionModel[] {
  const rows: FilterConditionModel[] = [];
  tokens.forEach((token, index) => {
    // Parts get no row of their own, because `readParts` takes them from the slice after the
    // list-or-group name.
    if (!token.isCategory || isPart(token)) return;
    const entity = newEntity(token.value);
    const [logic, values] = [tokens[index + 1], tokens[index + 2]];
    if (logic?.isLogic && entity instanceof FilterListOrGroupEntity) {
      // Nine tokens, from index + 2 to index + 10, hold three parts. The slice may run into the
      // next condition, so `readParts` stops at the first name that isn't a part.
      readParts(entity, logic, tokens.slice(index + 2, index + 11));
    } else if (logic?.isLogic && values?.isValueList) {
      // An unknown condition with values gets no row, whereas `toNormalRows` throws for it.
      if (!entity) return;
      entity.logicType = logic.value as number;
      // "priority3" becomes 3, while a string such as "high" adds nothing.
      if (entity instanceof FilterPriorityEntity) entity.priorities = valuesOf(values).flatMap(toPriority);
      else entity.mValue = valuesOf(values).map(String);
    }
    rows.push(new FilterConditionModel(FilterConditionModel.TYPE_VALID_EXPRESSION, entity));
  });
  return rows;
}

/** Reads up to three parts (list, group, team). Each is three tokens: a name, an operator and the values. */
function readParts(entity: FilterListOrGroupEntity, logic: Token, tokens: readonly Token[]): void {
  for (let index = 0; index < tokens.length; index += 3) {
    const [part, , values] = tokens.slice(index, index + 3);
    if (!part || !isPart(part) || !values?.isValueList) return;
    entity.logicType = logic.value as number;
    setPart(entity, part, valuesOf(values));
  }
}

/** Inserts operator rows between the conditions. `logics` has the rule's operator first, then a nested group's. */
function joinRows(conditions: FilterConditionModel[], logics: readonly Token[]): FilterConditionModel[] {
  const [outer, inner] = logics;
  // Null or empty tokens end up here too, so they throw instead of giving an empty array.
  if (conditions.length === 0) throw new IllegalStateException('The rule has no conditions');
  // Up to three rows, each row is its own unit. With four, a date condition and one other
  // condition form two units, and no operator row splits the date's three rows.
  const units = conditions.length > 3 ? splitUnits(conditions) : conditions.map((row) => [row]);
  const [first = [], second = [], third = []] = units;
  if (outer && units.length > 3) return [...first, logicRow(outer), ...units.slice(1).flat()];
  // C1, C2, C3 with OR become C1, OR, C2, OR, C3. A single unit gets no operator row.
  if (outer && logics.length === 1)
    return units.flatMap((unit, index) => (index === 0 ? unit : [logicRow(outer), ...unit]));
  // Outer OR and inner AND give C1, AND, C2, OR, C3.
  if (outer && inner && logics.length === 2 && units.length === 3) {
    return [...first, logicRow(inner), ...second, logicRow(outer), ...third];
  }
  // Two operators with only two units, for example, give no rows.
  return [];
}

/** Groups the rows by condition, keeping the three rows of a date condition together. */
function splitUnits(conditions: FilterConditionModel[]): FilterConditionModel[][] {
  const units: FilterConditionModel[][] = [];
  for (let index = 0; index < conditions.length; ) {
    const length = findDateRows(conditions, index)?.length ?? 1;
    units.push(conditions.slice(index, index + length));
    index += length;
  }
  return units;
}

/**
 * NOT would become OR here, so it has to be filtered out beforehand.
 */
function logicRow(logic: Token): FilterConditionModel {
  return logic.isAnd ? FilterConditionModel.buildLogicAnd() : FilterConditionModel.buildLogicOr();
}

function isPart(token: Token): boolean {
  return token.isListCategory || token.isGroupCategory || token.isTeamCategory;
}

/**
 * Callers check `isPart` first, so the last branch is a team.
 */
function setPart(entity: FilterListOrGroupEntity, part: Token, values: readonly (string | number)[]): void {
  const sids = values.map(String);
  if (part.isListCategory) entity.mValue = sids;
  else if (part.isGroupCategory) entity.groupSids = sids;
  else entity.teamSids = sids;
}

/**
 * The cast is unchecked, so callers must test `isValueList` first.
 */
function valuesOf(token: Token | undefined): (string | number)[] {
  return token?.value as (string | number)[];
}

/**
 * Creates a new entity on each call, so rows don't share values. Names without a case, such as
 * "showItem", give null, which callers must handle.
 */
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
