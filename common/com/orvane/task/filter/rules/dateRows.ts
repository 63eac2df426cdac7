import { FilterDateEntity } from '../entity/FilterDateEntity.ts';
import { FilterConditionModel } from '../FilterConditionModel.ts';
import { LogicType } from '../vocabulary.ts';

/**
 * A "date" condition is parsed as three rows: an empty date row, then a due date row and a completion time row with the
 * same values. Detects that sequence at index `at`, with or without operator rows in between.
 */
export function findDateRows(rows: readonly FilterConditionModel[], at: number) {
  const date = rows[at]?.entity;
  const step = rows[at + 1]?.entity ? 1 : 2;
  const [due, time] = [rows[at + step]?.entity, rows[at + 2 * step]?.entity];
  if (!date?.isDateEntity || date.mValue.length > 0 || !due?.isDuedateEntity || !time?.isCompletedTimeEntity)
    return null;
  const anyOf = [due, time].every((entity) => entity.logicType === LogicType.OR);
  const values = due.mValue;
  const sameValues = values.length === time.mValue.length && values.every((value, i) => value === time.mValue[i]);
  return anyOf && sameValues ? { values, length: 2 * step + 1 } : null;
}

/** Collapses the three rows of each date condition back into one, as serialization requires. */
export function joinDateRows(rows: readonly FilterConditionModel[]): FilterConditionModel[] {
  const joined: FilterConditionModel[] = [];
  for (let at = 0; at < rows.length; ) {
    const found = findDateRows(rows, at);
    joined.push(found ? dateRow(found.values) : (rows[at] as FilterConditionModel));
    at += found?.length ?? 1;
  }
  return joined;
}

function dateRow(values: string[]): FilterConditionModel {
  const entity = new FilterDateEntity();
  entity.mValue = values;
  return new FilterConditionModel(FilterConditionModel.TYPE_VALID_EXPRESSION, entity);
}
