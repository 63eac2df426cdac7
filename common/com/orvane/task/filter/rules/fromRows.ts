import { IllegalStateException } from '#core/errors.ts';
import { ConditionModel } from '../data/model/ConditionModel.ts';
import { FilterModel } from '../data/model/FilterModel.ts';
import { FilterDateEntity } from '../entity/FilterDateEntity.ts';
import { FilterListOrGroupEntity } from '../entity/FilterListOrGroupEntity.ts';
import { FilterPriorityEntity } from '../entity/FilterPriorityEntity.ts';
import { FilterConditionModel } from '../FilterConditionModel.ts';
import { joinDateRows } from './dateRows.ts';
import { advancedVersion, normalVersion } from './versions.ts';

type Rows = readonly FilterConditionModel[];

/** Builds a normal rule, in which every condition must match. Returns null if no row has a value. */
export function toNormalModel(conds: Rows | null | undefined): FilterModel | null {
  const rows = joinDateRows(conds ?? []).filter((row) => row.entity);
  const entities = rows.flatMap(({ entity }) => entity ?? []);
  if (!entities.some((entity) => entity.hasValue())) return null;
  const model = new FilterModel();
  model.type = 0;
  model.version = normalVersion(entities);
  model.conditionAnd = rows.flatMap(toNormalCondition);
  return model;
}

/** Always stores the values under "or", the only key that parsers of normal rules read. */
function toNormalCondition(row: FilterConditionModel): ConditionModel[] {
  const { entity } = row;
  if (!entity || !(entity.hasValue() || entity instanceof FilterDateEntity)) return [];
  const condition = row.toParseConditionModel(1);
  if (!condition) throw new IllegalStateException('A row that is no condition has a value');
  if (entity instanceof FilterDateEntity) {
    condition.conditionOrList = entity.toParts();
  } else if (entity instanceof FilterListOrGroupEntity) {
    condition.conditionOrList ??= condition.conditionNotList;
    condition.conditionNotList = null;
  } else if (!(entity instanceof FilterPriorityEntity)) {
    condition.conditionOrList = [...entity.mValue];
  }
  return [condition];
}

/** Builds an advanced rule from conditions joined by AND and OR. Mixed operators are grouped from the left. */
export function toAdvancedModel(conds: Rows): FilterModel {
  const rows = joinDateRows(conds);
  const model = new FilterModel();
  model.type = 1;
  model.version = advancedVersion(rows.flatMap(({ entity }) => entity ?? []));
  const [first, second] = [isAnd(rows[1]), isAnd(rows[3])];
  // A rule with more conditions than the editor allows is parsed with a single operator row that applies to all.
  const hasExtraConditions = rows.some(({ entity }, index) => entity && index % 2 === 1);
  const conditionRows = rows.filter((_, index) => hasExtraConditions || index % 2 === 0);
  const conditions = conditionRows.flatMap((row) => row.toParseConditionModel(1) ?? []);
  if (hasExtraConditions || rows.length === 3) {
    join(model, first, conditions);
  } else if (rows.length === 1) {
    join(model, true, conditions);
  } else if (rows.length === 5) {
    const [a, b, c] = conditions;
    if (!a || !b || !c) throw new IllegalStateException('One of the three conditions is not chosen yet');
    if (first === second) join(model, first, conditions);
    else join(model, second, [group(first, [a, b]), c]);
  }
  return model;
}

function join(model: FilterModel, and: boolean, conditions: ConditionModel[]): void {
  if (and) model.conditionAnd = conditions;
  else model.conditionOr = conditions;
}

function group(and: boolean, conditions: ConditionModel[]): ConditionModel {
  const node = new ConditionModel();
  if (and) node.conditionAndList = conditions;
  else node.conditionOrList = conditions;
  return node;
}

function isAnd(row: FilterConditionModel | undefined): boolean {
  return row?.type === FilterConditionModel.TYPE_LOGIC_AND;
}
