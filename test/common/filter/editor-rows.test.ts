/*
 * Checks which rows the rule editor shows for a rule. buildInitStateList makes the rows from a
 * rule, and buildFullStateList extends such a list by a placeholder condition. The rows are
 * compared as a string of names, so a failure shows the whole layout.
 */
import { beforeEach, expect, test } from 'vitest';
import type { FilterConditionModel } from '#task/filter/FilterConditionModel.ts';
import { FilterDisplayModel } from '#task/filter/FilterDisplayModel.ts';
import { FilterGroupBuilder } from '#task/filter/FilterGroupBuilder.ts';
import { Log } from '#task/util/Log.ts';
import { advanced, and, due, or, tag } from './conditions.ts';

const { buildInitStateList, buildFullStateList } = FilterGroupBuilder;
/**
 * The position of a name must match the row's numeric type. A question mark stands for a
 * placeholder that the user has yet to fill.
 */
const NAMES = ['condition', 'problem', 'more', 'logic?', 'condition?', 'and', 'or'];
const format = (rows: FilterDisplayModel[]) => rows.map(({ type }) => NAMES[type]).join(' ');

beforeEach(() => {
  Log.logArray = [];
});

// Three conditions are the limit, so the last case has no "more" row. Null starts with two
// placeholder conditions, but a rule that can't be parsed gets one.
test.each([
  ['a new smart list', null, 'condition? logic? condition? more problem'],
  ['an unparsable rule', '', 'condition? more problem'],
  ['one condition', advanced(tag('a')), 'condition more problem'],
  ['two conditions', advanced(tag('a'), or, tag('b')), 'condition or condition more problem'],
  ['three conditions', advanced(tag('a'), or, tag('b'), and, tag('c')), 'condition or condition and condition problem'],
])('the editor shows %s', (_, rule, rows) => {
  expect(format(buildInitStateList(rule))).toBe(rows);
});

test('buildFullStateList adds a placeholder condition, and an operator if one is missing', () => {
  const one = buildInitStateList(advanced(tag('a')));
  const two = buildFullStateList(one);
  expect(format(two)).toBe('condition logic? condition? more problem');
  // The row object itself is carried over, not a copy.
  expect(two[0]).toBe(one[0]);
  // Placeholders count as conditions: the second call reaches three, and "more" disappears.
  expect(format(buildFullStateList(two))).toBe('condition logic? condition? logic? condition? problem');
  // This list ends with an operator, so the new condition follows it directly.
  const open = [FilterDisplayModel.buildConditionModel(tag('a')), FilterDisplayModel.buildLogicAndModel()];
  expect(format(buildFullStateList(open))).toBe('condition and condition? more problem');
});

test('a condition with several values is shown in braces', () => {
  const braces = (row: FilterConditionModel) => FilterDisplayModel.buildConditionModel(row).shouldShowBrace();
  expect([due('today,tomorrow'), due('today'), and].map(braces)).toEqual([true, false, false]);
  expect(FilterDisplayModel.buildAddMoreModel().validStatus).toBe(0);
});
