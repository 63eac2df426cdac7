import { Log } from '#task/util/Log.ts';
import { ConditionModel, type ConditionValues } from './data/model/ConditionModel.ts';
import { FilterModel } from './data/model/FilterModel.ts';
import { type Json, Literal, parseJson } from './json.ts';
import { toInt } from './rules/text.ts';

/** Parses a stored rule. Invalid JSON is logged and throws. Valid JSON that isn't an object yields an empty model. */
export function toFilterModel(text: string): FilterModel {
  const model = new FilterModel();
  const rule = parseLogged('toFilterModel', text);
  if (!(rule instanceof Map)) return model;
  model.type = toNumber(rule.get(FilterModel.TYPE));
  model.version = toNumber(rule.get(FilterModel.VERSION));
  model.conditionOr = toConditions(rule.get(FilterModel.CONDITION_OR));
  model.conditionAnd = toConditions(rule.get(FilterModel.CONDITION_AND));
  return model;
}

/** Parses one condition. Invalid JSON is logged and yields an empty condition. */
export function toConditionModel(text: string): ConditionModel {
  try {
    return toCondition(parseLogged('toConditionModel', text));
  } catch {
    return new ConditionModel();
  }
}

/** The first element determines the array's type. Other types are dropped or, among conditions, become empty ones. */
export function toConditionModelList(array: readonly Json[]): ConditionValues {
  const [first] = array;
  if (typeof first === 'string') return array.filter((member) => typeof member === 'string');
  if (first instanceof Literal) return array.map(toNumber).filter((member) => member !== null);
  return first instanceof Map ? array.map(toCondition) : [];
}

function toCondition(json: Json): ConditionModel {
  const model = new ConditionModel();
  if (!(json instanceof Map)) return model;
  const name = json.get(ConditionModel.CONDITION_NAME);
  if (typeof name === 'string') model.conditionName = name;
  model.conditionType = toNumber(json.get(ConditionModel.CONDITION_TYPE));
  // An empty array is kept under "not", but treated as absent under "or" and "and".
  const parseList = (member: string, minLength: number) => {
    const list = json.get(member);
    return Array.isArray(list) && list.length >= minLength ? toConditionModelList(list) : null;
  };
  model.conditionOrList = parseList(ConditionModel.CONDITION_OR_LIST, 1);
  model.conditionAndList = parseList(ConditionModel.CONDITION_AND_LIST, 1);
  model.conditionNotList = parseList(ConditionModel.CONDITION_NOT_LIST, 0);
  return model;
}

/** Accepts a single condition as well as the usual array. */
function toConditions(json: Json | undefined): ConditionValues | ConditionModel | null {
  if (Array.isArray(json)) return toConditionModelList(json);
  return json instanceof Map ? toCondition(json) : null;
}

function toNumber(json: Json | undefined): number | null {
  return json instanceof Literal ? toInt(json.raw) : null;
}

function parseLogged(tag: string, text: string): Json {
  try {
    return parseJson(text);
  } catch (error) {
    Log.e(tag, `${tag} : ${text}`, error);
    throw error;
  }
}
