/*
 * Checks what FilterParseUtils derives from a filter's rule. Parsing fills the fields and the
 * model of a Filter, and the checks for validity and for rules without a date work on such a
 * parsed filter. The checks for checklist items and calendar events, and the version upgrade, take
 * the rule's text instead. The stub service supplies the known lists and the checklist setting, so
 * the results depend on it as well as on the rule.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { EntityIdentify } from '#task/constant/records.ts';
import { Filter } from '#task/filter/entity/Filter.ts';
import * as FilterParseUtils from '#task/filter/FilterParseUtils.ts';
import { QueryFilterHelper } from '#task/filter/filterInterface/QueryFilterHelper.ts';
import type { QueryFilterService } from '#task/filter/filterInterface/QueryFilterService.ts';
import { Log } from '#task/util/Log.ts';
import { advanced, and, date, due, keywords, list, NOT, normal, or, row, tag, taskType } from './conditions.ts';

const { FILTER_CALENDAR_ID, FILTER_HABIT_ID, PROJECT_ALL_SID } = EntityIdentify;
/**
 * A new Filter for each call keeps the values of one rule out of the next.
 */
const parse = (rule: string | null) => FilterParseUtils.parse(new Filter('f', rule));

// The list p is the one list that exists, which makes "gone" a missing list in the tests below.
// The checklist setting is on, so the rule alone decides in those cases.
beforeEach(() => {
  Log.logArray = [];
  QueryFilterHelper.queryFilterService = {
    getAllProjectSids: () => ['p'],
    getAllNotDeletedProjectGroupSid: () => ['g'],
    isShowChecklist: () => true,
  } as Partial<QueryFilterService> as QueryFilterService;
});
afterEach(() => {
  QueryFilterHelper.queryFilterService = null;
});

describe('parsing', () => {
  test('copies the last condition of each type into the filter', () => {
    // The second tag condition replaces the first, so "a" is missing from the result. validTags
    // leaves out the special value !tag, and nodue is moved before the other due dates.
    const filter = parse(normal(list('p'), tag('a'), tag('!tag,b'), due('tomorrow,nodue'), keywords('x y')));
    expect(`${filter}`).toBe(
      'project:p,\ngroup:\nteamSids:\ntag:!tag,b,\nduedate:nodue,tomorrow,\ncompletedTime:\npriority:\nassignee:',
    );
    expect([filter.validTags, filter.keywordsRules.map(String), filter.isAdvanceRule]).toEqual([
      ['b'],
      ['FilterRule(rule=x y, sortOrder=1)'],
      false,
    ]);
  });

  test('upgrades a legacy rule to JSON', () => {
    // The filter's own rule is replaced, and the result is the same text that the editor's
    // conditions would give.
    expect(parse('tag:home').rule).toBe(normal(tag('home')));
  });

  test.each(['keywords:x', '{"and":[]}'])('keeps the unrecognized rule %s, with no conditions', (rule) => {
    const filter = parse(rule);
    expect([filter.rule, filter.filterModel, filter.tags]).toEqual([rule, null, []]);
  });

  test('throws on malformed JSON, and clears the values of the previous rule', () => {
    // The first parse fills the tags, so that there is something to clear. The trailing comma then
    // makes the JSON malformed.
    const filter = parse(normal(tag('a')));
    filter.rule = '{"version":1,}';
    expect(() => FilterParseUtils.parse(filter)).toThrow('Malformed JSON');
    expect(filter.tags).toEqual([]);
  });

  test('doesn’t change a filter that has no rule', () => {
    // The list ids given to the constructor survive, because there is no rule to replace them.
    const filter = new Filter(null, '', ['p']);
    expect(FilterParseUtils.parse(filter).projectIds).toEqual(['p']);
  });
});

describe('a rule is valid', () => {
  // A list condition holds if at least one of its lists exists, and the special ids count without
  // being known to the host. Advanced rules are read from left to right: "a or b and gone" means
  // (a or b) and gone, which fails, while "a and b or gone" still has a valid side.
  const gone = list('gone');
  test.each([
    [true, normal(tag('a'))],
    [true, normal(list('gone,p'))],
    [false, normal(gone)],
    [true, normal(list(FILTER_CALENDAR_ID))],
    [true, normal(list(FILTER_HABIT_ID))],
    [true, normal(list(PROJECT_ALL_SID))],
    [false, normal(tag('a')).replace('"version":1', '"version":7')],
    [true, advanced(tag('a'), or, gone)],
    [false, advanced(tag('a'), and, gone)],
    [false, advanced(tag('a'), or, tag('b'), and, gone)],
    [true, advanced(gone, or, tag('b'), and, tag('c'))],
    [true, advanced(tag('a'), and, tag('b'), or, gone)],
    [false, advanced(tag('a'), and, tag('b'), and, gone)],
  ])('%s: %s', (valid, rule) => {
    expect(FilterParseUtils.isFilterRuleValid(parse(rule))).toBe(valid);
  });
});

// A rule qualifies if nothing but nodue can match. Joining "nodue,today" with nodue by "and"
// leaves just nodue, so the first case is true. A tag named nodue has no effect.
test.each([
  [true, advanced(due('nodue,today'), and, due('nodue'))],
  [false, advanced(due('nodue', NOT))],
  [false, advanced(due('nodue,today'))],
  [false, advanced(tag('nodue'))],
])('isNoDateFilterRule is %s for %s', (expected, rule) => {
  expect(FilterParseUtils.isNoDateFilterRule(parse(rule))).toBe(expected);
});

describe('filterModels keeps the part of an advanced rule that a date can satisfy', () => {
  // Operators group from left to right. "a and b or today" is (a and b) or today, so the left
  // side, which has no date, is dropped. "today or a and b" is (today or a) and b: a goes, but b
  // stays because it still restricts today. "a or b and today" is kept whole, since the date
  // applies to both tags.
  const [today, later, a, b] = [due('today'), due('7dayslater'), tag('a'), tag('b')];
  test.each([
    [[a], [a]],
    [
      [a, and, today],
      [a, and, today],
    ],
    [[a, or, today], [today]],
    [
      [today, or, later],
      [today, or, later],
    ],
    [[a, or, b], []],
    [
      [today, or, a, or, later],
      [today, or, later],
    ],
    [
      [today, or, a, and, b],
      [today, and, b],
    ],
    [
      [today, or, later, and, b],
      [today, or, later, and, b],
    ],
    [
      [a, or, b, and, today],
      [a, or, b, and, today],
    ],
    [[a, and, b, or, today], [today]],
    [
      [a, and, today, or, later],
      [a, and, today, or, later],
    ],
    [
      [a, and, today, or, b],
      [a, and, today],
    ],
    [
      [a, and, b, and, today],
      [a, and, b, and, today],
    ],
  ])('%s: %s', (rows, kept) => {
    expect(FilterParseUtils.filterModels(rows)).toEqual(kept);
  });
});

// The rule must let a real date match. Excluding nodue leaves the dated tasks, but excluding
// span(~), which is open at both ends, leaves none. A condition for notes rules the items out when
// joined by "and", but not when "or" offers another way to match.
describe('checklist items are shown', () => {
  test.each([
    [true, normal(due('today'))],
    [true, normal(date('today'))],
    [false, normal(tag('a'))],
    [false, normal(due('nodue,recurring'))],
    [false, normal(due('today'), taskType('note'))],
    [true, normal(due('today'), taskType('task'))],
    [true, advanced(due('nodue', NOT))],
    [false, advanced(due('span(~)', NOT))],
    [true, advanced(due('today'), or, taskType('note'))],
    [false, advanced(due('today'), and, taskType('note'))],
    [true, 'dueDate:today'],
    [false, ''],
  ])('%s: %s', (shown, rule) => {
    expect(FilterParseUtils.checkFilterShowSubtasks(rule)).toBe(shown);
  });

  test('only if the user’s setting is on', () => {
    // Without a service, the setting falls back to false. allowShowSubtasks looks at the rule
    // alone, so it still returns true.
    QueryFilterHelper.queryFilterService = null;
    expect(FilterParseUtils.checkFilterShowSubtasks(normal(due('today')))).toBe(false);
    expect(FilterParseUtils.allowShowSubtasks(normal(due('today')))).toBe(true);
  });
});

describe('calendar events are shown', () => {
  const events = list(FILTER_CALENDAR_ID);
  // An event can't meet an assignee condition, so this row fails wherever "and" requires it.
  const user = row(4, 0, 'assignee:me');
  // The operators group from left to right here too: (user or events) and today can match, but
  // (today or events) and a can't, because events don't match a tag. A normal rule with nodue
  // shows events, whereas an advanced rule with "nodue,overdue" doesn't.
  test.each([
    [true, ''],
    [true, normal(due('nodue'))],
    [true, normal(list(`p,${FILTER_CALENDAR_ID}`))],
    [false, normal(list('p'))],
    [false, normal(events, tag('a'))],
    [true, advanced(due('today'))],
    [false, advanced(due('nodue,overdue'))],
    [true, advanced(due('overdue', NOT))],
    [false, advanced(list('p'))],
    [true, advanced(list('p', NOT))],
    [false, advanced(list(FILTER_CALENDAR_ID, NOT))],
    [false, advanced(due('today'), and, user)],
    [true, advanced(due('today'), or, user)],
    [true, advanced(user, or, events, and, due('today'))],
    [false, advanced(due('today'), or, events, and, tag('a'))],
    [true, advanced(user, and, tag('a'), or, events)],
    [false, '{"and":[{"or":["a"],"conditionName":"tag"}],"type":1,"version":7}'],
  ])('%s: %s', (shown, rule) => {
    expect(FilterParseUtils.checkFilterShowCalendarEvent(rule)).toBe(shown);
  });
});

describe('upgradeFilterRuleVersion', () => {
  // The first case has a keyword that looks like a version entry. The real entry is set to 1, with
  // two spaces, and must rise to 3 while the keyword stays as it is.
  test.each([
    [
      'raises the version to what the conditions need',
      normal(keywords('"version": 1')).replace('"version":3', '"version":  1'),
      3,
    ],
    ['can lower the version', advanced(tag('a', NOT)), 1],
    ['counts the completion time in a date condition', normal(date('today')), 6],
    ['sets 0 if there are no conditions', '{"and":[],"type":0,"version":2}', 0],
    ['keeps a version that is too new', '{"and":[],"type":0,"version":7}', 7],
  ])('%s', (_, rule, version) => {
    // The cast is needed because the function can return null, as the next test shows.
    const stamped = FilterParseUtils.upgradeFilterRuleVersion(rule) as string;
    // Comparing the parsed objects proves that nothing but the version changed.
    expect(JSON.parse(stamped)).toEqual({ ...JSON.parse(rule), version });
  });

  // Unlike parse, this function doesn't convert legacy text to JSON.
  test('returns a legacy rule unchanged', () => {
    expect(['tag:a', 'keywords:x', '', null].map(FilterParseUtils.upgradeFilterRuleVersion)).toEqual([
      'tag:a',
      'keywords:x',
      null,
      null,
    ]);
  });
});
