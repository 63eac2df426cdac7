import { beforeEach, expect, test } from 'vitest';
import type { FilterConditionModel } from '#task/filter/FilterConditionModel.ts';
import { FilterDisplayModel } from '#task/filter/FilterDisplayModel.ts';
import { FilterGroupBuilder } from '#task/filter/FilterGroupBuilder.ts';
import { Log } from '#task/util/Log.ts';
import { advanced, and, due, or, tag } from './conditions.ts';

const { buildInitStateList, buildFullStateList } = FilterGroupBuilder;
const NAMES = ['condition', 'problem', 'more', 'logic?', 'condition?', 'and', 'or'];
const show = (rows: FilterDisplayModel[]) => rows.map(({ type }) => NAMES[type]).join(' ');

beforeEach(() => {
  Log.logArray = [];
});

test.each([
  ['a new smart list', null, 'condition? logic? condition? more problem'],
  ['a rule that can not be read', '', 'condition? more problem'],
  ['one condition', advanced(tag('a')), 'condition more problem'],
  ['two conditions', advanced(tag('a'), or, tag('b')), 'condition or condition more problem'],
  ['three conditions', advanced(tag('a'), or, tag('b'), and, tag('c')), 'condition or condition and condition problem'],
])('the editor shows %s', (_, rule, rows) => {
  expect(show(buildInitStateList(rule))).toBe(rows);
});

test('the editor asks for one more condition, and for its logic word where that is missing', () => {
  const one = buildInitStateList(advanced(tag('a')));
  const two = buildFullStateList(one);
  expect(show(two)).toBe('condition logic? condition? more problem');
  expect(two[0]).toBe(one[0]);
  expect(show(buildFullStateList(two))).toBe('condition logic? condition? logic? condition? problem');
  const open = [FilterDisplayModel.buildConditionModel(tag('a')), FilterDisplayModel.buildLogicAndModel()];
  expect(show(buildFullStateList(open))).toBe('condition and condition? more problem');
});

test('several values stand in braces', () => {
  const braces = (row: FilterConditionModel) => FilterDisplayModel.buildConditionModel(row).shouldShowBrace();
  expect([due('today,tomorrow'), due('today'), and].map(braces)).toEqual([true, false, false]);
  expect(FilterDisplayModel.buildAddMoreModel().validStatus).toBe(0);
});
