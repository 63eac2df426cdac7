/*
 * Builds filter rules for tests. The row helpers put a key before the comma-separated values, and
 * normal or advanced turns the rows into a rule string. In an advanced rule, the rows alternate
 * with the operators and, or.
 */
import { FilterConditionModel } from '#task/filter/FilterConditionModel.ts';
import { ParseUtils } from '#task/filter/ParseUtils.ts';
import { FilterEditType, LogicType } from '#task/filter/vocabulary.ts';

export const { OR, AND, NOT } = LogicType;
/**
 * The same operator object can occur several times in one rule, so tests must not modify it.
 */
export const and = FilterConditionModel.buildLogicAnd();
export const or = FilterConditionModel.buildLogicOr();

/** Builds a condition row the way the rule editor does. */
export const row = (kind: number, logic: number, ...values: string[]) =>
  FilterConditionModel.buildValidExpression(kind, logic, values);
export const tag = (values: string, logic: number = OR) => row(FilterEditType.TYPE_TAG, logic, `tag:${values}`);
export const due = (values: string, logic: number = OR) => row(FilterEditType.TYPE_DUEDATE, logic, `dueDate:${values}`);
export const list = (values: string, logic: number = OR) => row(FilterEditType.TYPE_LIST, logic, `list:${values}`);
/**
 * The text is the same as for due; the kind alone tells the two conditions apart.
 */
export const date = (values: string) => row(FilterEditType.TYPE_DATE, OR, `dueDate:${values}`);
/**
 * Keywords get no key before the text.
 */
export const keywords = (text: string) => row(FilterEditType.TYPE_KEYWORDS, OR, text);
export const taskType = (values: string) => row(FilterEditType.TYPE_TASK_TYPE, OR, `taskType:${values}`);

export const normal = (...rows: FilterConditionModel[]) => ParseUtils.normalConds2Rule(rows);
export const advanced = (...rows: FilterConditionModel[]) => ParseUtils.advanceConds2Rule(rows);
