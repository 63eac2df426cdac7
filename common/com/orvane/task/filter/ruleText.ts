import { Log } from '#task/util/Log.ts';
import { ConditionModel, type ConditionValues } from './data/model/ConditionModel.ts';
import { FilterModel } from './data/model/FilterModel.ts';
import { type Json, Literal, parseJson } from './json.ts';
import { toInt } from './rules/text.ts';

/** Reads a stored rule. A text that is no JSON is logged and fails; JSON of another shape gives an empty model. */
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

/** Reads one condition. A text that is no JSON is logged and gives an empty one. */
export function toConditionModel(text: string): ConditionModel {
  try {
    return toCondition(parseLogged('toConditionModel', text));
  } catch {
    return new ConditionModel();
  }
}

/** The first member decides what the list holds; members of another kind are passed over. */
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
  // An empty list counts under "not" alone.
  const read = (member: string, fewest: number) => {
    const list = json.get(member);
    return Array.isArray(list) && list.length >= fewest ? toConditionModelList(list) : null;
  };
  model.conditionOrList = read(ConditionModel.CONDITION_OR_LIST, 1);
  model.conditionAndList = read(ConditionModel.CONDITION_AND_LIST, 1);
  model.conditionNotList = read(ConditionModel.CONDITION_NOT_LIST, 0);
  return model;
}

/** A rule may hold a single condition where a list is usual. */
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
  } catch (failure) {
    Log.e(tag, `${tag} : ${text}`, failure);
    throw failure;
  }
}
