// The editor's rows: one to three conditions at the even indexes, with AND or OR between them. The first two conditions
// bind first. Every function returns a new array.
import {
  FilterConditionModel,
  FilterDisplayModel,
  FilterGroupBuilder,
  FilterParseUtils,
  ParseUtils,
} from '#task/filter/index.ts';

const { CategoryType, FilterEditType, LogicType } = FilterParseUtils;

/** Whether any, all or none of a condition's values must hold. */
export type Logic = keyof typeof LogicType;

/** The kinds of condition that the queries honour, each with the logics that they honour for it. */
export const KINDS = {
  list: { type: FilterEditType.TYPE_LIST, prefix: CategoryType.CATEGORY_LIST, logics: ['OR', 'NOT'] },
  tag: { type: FilterEditType.TYPE_TAG, prefix: CategoryType.CATEGORY_TAG, logics: ['OR', 'AND', 'NOT'] },
  date: { type: FilterEditType.TYPE_DUEDATE, prefix: CategoryType.CATEGORY_DUEDATE, logics: ['OR', 'NOT'] },
  priority: { type: FilterEditType.TYPE_PRIORITY, prefix: CategoryType.CATEGORY_PRIORITY, logics: ['OR'] },
  keywords: { type: FilterEditType.TYPE_KEYWORDS, prefix: null, logics: ['OR'] },
  type: { type: FilterEditType.TYPE_TASK_TYPE, prefix: CategoryType.CATEGORY_TASK_TYPE, logics: ['OR'] },
  status: { type: FilterEditType.TYPE_STATUS, prefix: CategoryType.CATEGORY_STATUS, logics: ['OR'] },
} as const;

export type Kind = keyof typeof KINDS;

export const KIND_NAMES = Object.keys(KINDS) as Kind[];

export interface Condition {
  kind: Kind;
  logic: Logic;
  /** For keywords, one string as it was typed. */
  values: string[];
}

export type Join = 'and' | 'or';

export type Rows = readonly FilterDisplayModel[];

export const MAX_ROWS = 5;

/** Drops the "add more" and "have a problem" entries that the library appends. */
const withoutButtons = (rows: Rows): Rows => rows.filter(({ entity }) => entity !== null);

/** A new smart list, and a rule that can't be read, start with conditions that are still to be chosen. */
export const rowsOfRule = (rule?: string): Rows => withoutButtons(FilterGroupBuilder.buildInitStateList(rule));

export const addCondition = (rows: Rows): Rows => withoutButtons(FilterGroupBuilder.buildFullStateList(rows));

/** Also removes the word that joins the condition to its nearest neighbour, so that the others keep their meaning. */
export const removeCondition = (rows: Rows, index: number): Rows => rows.toSpliced(Math.max(index - 1, 0), 2);

/** Undefined until a kind is chosen. */
export function conditionOf(row: FilterDisplayModel): Condition | undefined {
  const { entity } = row.entity as FilterConditionModel;
  const kind = KIND_NAMES.find((name) => KINDS[name].type === entity?.type);
  if (!entity || !kind) return undefined;
  const logic = KINDS[kind].logics.find((name) => LogicType[name] === entity.logicType) ?? 'OR';
  return { kind, logic, values: entity.getValue() };
}

export function setCondition(rows: Rows, index: number, { kind, logic, values }: Condition): Rows {
  const { type, prefix } = KINDS[kind];
  const parts = prefix ? [`${prefix}:${values.join(',')}`] : values;
  const model = FilterConditionModel.buildValidExpression(type, LogicType[logic], parts);
  return rows.with(index, FilterDisplayModel.buildConditionModel(model));
}

/** AND until the user chooses. */
export const joinOf = ({ type }: FilterDisplayModel): Join =>
  type === FilterDisplayModel.TYPE_LOGIC_OR ? 'or' : 'and';

const joinRow = (join: Join) =>
  join === 'or' ? FilterDisplayModel.buildLogicOrModel() : FilterDisplayModel.buildLogicAndModel();

export const setJoin = (rows: Rows, index: number, join: Join): Rows => rows.with(index, joinRow(join));

const hasValues = (row: FilterDisplayModel): boolean =>
  conditionOf(row)?.values.some((value) => value.trim() !== '') ?? false;

/** The rule's text, without the conditions that have no values. Null if none is left. */
export function ruleOfRows(rows: Rows): string | null {
  if (rows.length === 0) return null;
  const unchosen = rows.findIndex((row, index) => index % 2 === 0 && !hasValues(row));
  if (unchosen >= 0) return ruleOfRows(removeCondition(rows, unchosen));
  const chosen = rows.map((row, index) => (index % 2 === 0 ? row : joinRow(joinOf(row))));
  // Always the advanced form: the normal one loses "all of" and "none of".
  return ParseUtils.advanceConds2Rule(chosen.map(({ entity }) => entity as FilterConditionModel));
}
