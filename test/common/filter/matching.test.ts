import { beforeEach, describe, expect, test } from 'vitest';
import { CalendarWrapperUtils } from '#task/CalendarWrapperUtils.ts';
import { EntityIdentify } from '#task/constant/records.ts';
import { Filter } from '#task/filter/entity/Filter.ts';
import type { FilterConditionModel } from '#task/filter/FilterConditionModel.ts';
import * as FilterParseUtils from '#task/filter/FilterParseUtils.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { advanced, and, due, keywords, list, NOT, or, tag } from './conditions.ts';

// Thursday, 28 March 2024. The week begins on Monday, and the Sunday has 23 hours.
beforeEach(() => installHost({ timeZone: 'Europe/Berlin', now: Date.UTC(2024, 2, 28, 14), firstDayOfWeek: 2 }));

const HOUR = 3_600_000;
const matches = (condition: FilterConditionModel, day: number | null, hour = 0, hours = 0) =>
  FilterParseUtils.matchDueDate(
    FilterParseUtils.parse(new Filter(null, advanced(condition))),
    day === null ? null : CalendarWrapperUtils.getInstance(2024, 2, day, hour),
    hours * HOUR,
  );

describe('an event', () => {
  test.each([
    ['today', [28], [27, 22, 3]],
    ['overdue', [27], [27, 22, 2]],
    ['7days', [28], [34, 23]],
    ['2dayslater', [30], [29, 0, 25]],
    ['xdayslater', [28], [28, 1]],
    ['3daysfromtoday', [31], [31, 23]],
    ['-1daysfromtoday', [27], [26, 23, 2]],
    ['span(~0)', [28], [28, 22, 2]],
    ['span(1~)', [29], [28, 23, 2]],
    ['span(~)', [1], [60]],
    ['offset(1W)', [32], [38, 23]],
    ['offset(5X)', [1], [60]],
  ])('meets %s at its edges', (value, ...edges) => {
    for (const [day = 0, hour, hours] of edges) expect(matches(due(value), day, hour, hours)).toBe(true);
  });

  test.each([
    ['today', [27, 22, 2], [29]],
    ['overdue', [28], [27, 22, 3]],
    ['7days', [27], [35]],
    ['2dayslater', [29, 0, 24], [29]],
    ['span(~0)', [29], [28, 22, 3]],
    ['span(1~)', [28], [28, 22, 2]],
    ['offset(1W)', [31, 12, 48], [39]],
    ['recurring', [28], [29]],
    ['Today', [28], [29]],
  ])('misses %s just outside', (value, ...edges) => {
    for (const [day = 0, hour, hours] of edges) expect(matches(due(value), day, hour, hours)).toBe(false);
  });

  test('without a date meets "nodue" alone', () => {
    expect(['nodue', 'today', 'span(~)'].map((value) => matches(due(value), null))).toEqual([true, false, false]);
    expect(matches(due('nodue'), 28)).toBe(false);
  });

  test('meets NOT exactly when it misses the values', () => {
    expect([27, 28, 29, null].map((day) => matches(due('today,tomorrow', NOT), day))).toEqual([
      true,
      false,
      false,
      true,
    ]);
  });

  test('meets a smart list without a due date', () => {
    expect([matches(tag('a'), 28), matches(due(''), null)]).toEqual([true, true]);
    expect(FilterParseUtils.matchDueDate(null, null, 0)).toBe(true);
  });
});

describe('the days whose events are loaded', () => {
  test.each([
    [
      ['today', 'nextweek'],
      [0, 14],
    ],
    [
      ['nextweek', 'today'],
      [0, 14],
    ],
    [['nextweek'], [4, 14]],
    [['thisweek'], [0, 4]],
    [['thismonth'], [0, 4]],
    [['overdue'], [-360, 0]],
    [
      ['today', 'overdue'],
      [-360, 1],
    ],
    [['-3daysfromtoday'], [-3, 0]],
    [
      ['offset(-1D)', 'tomorrow'],
      [-1, 2],
    ],
    [
      ['nodue', 'tomorrow'],
      [1, 2],
    ],
    [['span(-400~200)'], [-360, 90]],
    [['7dayslater'], [7, 90]],
    [['recurring'], null],
    [[], null],
  ])('for %j are %j', (values, days) => {
    expect(FilterParseUtils.parseToDueDateSpanForEvents(-30, values)).toEqual(days);
  });

  const all = [[-30, 90]];
  test.each([
    [advanced(due('today'), and, due('tomorrow', NOT)), [[0, 1]]],
    [
      advanced(due('tomorrow'), or, due('7daysfromtoday')),
      [
        [1, 2],
        [7, 8],
      ],
    ],
    [advanced(due('tomorrow'), or, due('2daysfromtoday')), [[1, 3]]],
    [
      advanced(due('today', NOT)),
      [
        [-30, 0],
        [1, 90],
      ],
    ],
    [advanced(due('overdue')), [[-30, 0]]],
    [advanced(due('recurring')), all],
    [advanced(due('nodue', NOT)), all],
    [advanced(due('today'), or, keywords('x')), all],
    [advanced(due('today'), and, list(EntityIdentify.FILTER_CALENDAR_ID)), [[0, 1]]],
    [advanced(tag('a')), all],
    [advanced(keywords('x')), all],
    ['', all],
  ])('for %s are %j', (rule, days) => {
    expect(FilterParseUtils.parseToDueDateSpanForEvents(-30, new Filter(null, rule))).toEqual(days);
  });
});
