import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { FilterItemBaseEntity } from '#task/filter/entity/FilterItemBaseEntity.ts';
import type { FilterListOrGroupEntity } from '#task/filter/entity/FilterListOrGroupEntity.ts';
import { FilterConditionModel } from '#task/filter/FilterConditionModel.ts';
import { ParseUtils } from '#task/filter/ParseUtils.ts';
import { FilterEditType } from '#task/filter/vocabulary.ts';
import { Log } from '#task/util/Log.ts';
import { AND, and, date, due, NOT, OR, or, row, tag } from './conditions.ts';

const log = vi.fn();
beforeEach(() => {
  Log.logArray = [{ log, sendErrorToServer: vi.fn() }];
});
afterEach(() => log.mockClear());

/** Every kind of condition that the editor can make, with one value, with several and with none. */
const conditions = [
  row(FilterEditType.TYPE_LIST, OR, 'list:p1,p2', 'group:g', 'team:personal'),
  row(FilterEditType.TYPE_LIST, NOT, 'list:p1'),
  row(FilterEditType.TYPE_LIST, OR),
  tag('a,b', AND),
  tag(''),
  due('today,7days', NOT),
  row(FilterEditType.TYPE_PRIORITY, OR, 'priority:5,3'),
  row(FilterEditType.TYPE_ASSIGN, OR, 'assignee:me,u1'),
  row(FilterEditType.TYPE_KEYWORDS, OR, 'x":null, "AND" \\ }'),
  row(FilterEditType.TYPE_TASK_TYPE, OR, 'taskType:note'),
  row(FilterEditType.TYPE_STATUS, OR, 'status:completed'),
  row(FilterEditType.TYPE_COMPLETED_TIME, OR, 'completedTime:today'),
  date('today,offset(-1D)'),
  date(''),
];

const describeRow = ({ type, entity }: FilterConditionModel) => {
  const { groupSids = null, teamSids = null } = (entity ?? {}) as Partial<FilterListOrGroupEntity>;
  return entity ? [entity.constructor.name, entity.logicType, entity.mValue, groupSids, teamSids] : type;
};
const entities = (rows: FilterConditionModel[] | null) => (rows ?? []).flatMap(({ entity }) => entity ?? []);
const names = (list: FilterItemBaseEntity[]) => list.map((entity) => entity.constructor.name);

describe('an advanced rule', () => {
  test('is written back as it was, whatever stands in it', () => {
    for (const a of conditions) {
      for (const b of conditions) {
        for (const rows of [[a], [a, and, b], [a, or, b], [a, and, b, or, a], [b, or, a, and, b], [a, or, b, or, a]]) {
          const text = ParseUtils.advanceConds2Rule(rows);
          expect(ParseUtils.advanceConds2Rule(ParseUtils.rule2AdvanceConds(text) ?? [])).toBe(text);
        }
      }
    }
    expect(log).not.toHaveBeenCalled();
  });

  test('groups its first two conditions when its words differ', () => {
    const priority = row(FilterEditType.TYPE_PRIORITY, OR, 'priority:3');
    const rows = [tag('home'), and, priority, or, due('overdue', NOT)];
    const text =
      '{"or":[{"and":[{"or":["home"],"conditionName":"tag","conditionType":1},{"or":[3],"conditionName":"priority","conditionType":1}]},' +
      '{"not":["overdue"],"conditionName":"dueDate","conditionType":1}],"type":1,"version":2}';
    expect(ParseUtils.advanceConds2Rule(rows)).toBe(text);
    expect(ParseUtils.rule2AdvanceConds(text)?.map(describeRow)).toEqual(rows.map(describeRow));
  });

  test('with more than three conditions keeps all of them', () => {
    const condition = '{"or":["a"],"conditionName":"tag","conditionType":1}';
    const text = `{"and":[${Array(4).fill(condition)}],"type":1,"version":1}`;
    const rows = ParseUtils.rule2AdvanceConds(text) ?? [];
    expect(rows.map(String)).toEqual(['[a]', 'and', '[a]', '[a]', '[a]']);
    expect(ParseUtils.advanceConds2Rule(rows)).toBe(text);
  });

  test('reads priorities of older clients and passes over conditions of newer ones', () => {
    const rows = ParseUtils.rule2AdvanceConds(
      '{"and":[{"conditionName":"priority","or":["3","priority5","x1"]},{"conditionName":"mood","or":["good"]}]}',
    );
    expect(rows?.map(String)).toEqual(['[3, 5]']);
  });

  test('with a condition still to be chosen is not written', () => {
    const open = FilterConditionModel.buildInitExpression();
    expect(() => ParseUtils.advanceConds2Rule([tag('a'), and, open, or, tag('b')])).toThrow('not chosen');
    expect(ParseUtils.advanceConds2Rule([open])).toBe('{"and":"","type":1,"version":1}');
  });
});

describe('a normal rule', () => {
  test('is written back as it was, whatever stands in it', () => {
    const positive = conditions.filter(({ entity }) => entity?.logicType === OR);
    for (const a of positive) {
      for (const b of positive) {
        const text = ParseUtils.normalConds2Rule([a, b]);
        expect(ParseUtils.normalConds2Rule(ParseUtils.rule2NormalConds(text || null))).toBe(text);
      }
    }
    expect(log).not.toHaveBeenCalled();
  });

  test('keeps the values of any logic under "or", where its readers look', () => {
    const text = ParseUtils.normalConds2Rule([tag('a,b', NOT)]);
    expect(text).toBe(
      '{"and":[{"or":["a","b"],"not":["a","b"],"conditionName":"tag","conditionType":1}],"type":0,"version":2}',
    );
    expect(entities(ParseUtils.rule2NormalConds(text)).map(({ logicType }) => logicType)).toEqual([OR]);
  });

  test('shows a date condition as the two conditions in it', () => {
    const rows = ParseUtils.rule2NormalConds(ParseUtils.normalConds2Rule([date('today')]));
    expect(names(entities(rows))).toEqual(['FilterDateEntity', 'FilterDuedateEntity', 'FilterCompletedTimeEntity']);
    expect(rows?.map(String)).toEqual(['[]', '[today]', '[today]']);
  });

  test('without any value is no rule', () => {
    const empty = [tag(''), row(FilterEditType.TYPE_LIST, NOT), date(''), and];
    expect([ParseUtils.normalConds2Rule(empty), ParseUtils.normalConds2Rule(null)]).toEqual(['', '']);
  });
});

test.each([
  ['a text that is no JSON', '', null, null],
  ['no text', null, [], []],
  ['a rule without conditions', '{"type":0}', [], null],
  ['a rule of a later version', '{"and":[{"or":["a"],"conditionName":"tag"}],"version":7}', [], null],
  ['a condition of a later version', '{"and":[{"or":["a"],"conditionName":"mood"}]}', null, null],
])('%s gives no rows', (_, rule, normal, advanced) => {
  expect(ParseUtils.rule2NormalConds(rule)).toEqual(normal);
  expect(ParseUtils.rule2AdvanceConds(rule)).toEqual(advanced);
});

describe('the version says what a reader must know', () => {
  const list = (...parts: string[]) => row(FilterEditType.TYPE_LIST, OR, ...parts);
  const keywords = row(FilterEditType.TYPE_KEYWORDS, OR, 'x');
  const status = row(FilterEditType.TYPE_STATUS, OR, 'status:completed');
  const assignee = (value: string) => row(FilterEditType.TYPE_ASSIGN, OR, `assignee:${value}`);

  // The advanced writer stamps what its first deciding condition needs.
  test.each([
    [[tag('a')], 1, 1],
    [[tag('a', NOT)], 2, 2],
    [[assignee('me,other,noassignee')], 1, 1],
    [[assignee('me,anyone')], 3, 3],
    [[due('today,recurring')], 3, 3],
    [[due('-3daysfromtoday,span(~1)')], 4, 3],
    [[due('offset(1M)')], 6, 6],
    [[status, or, list('team:t')], 6, 5],
    [[keywords, or, due('offset(1M)', NOT)], 6, 3],
    [[date('offset(1M)')], 1, 1],
    [[list('list:p'), and, status], 6, 1],
  ])('%s needs version %d', (rows, normal, advanced) => {
    expect(JSON.parse(ParseUtils.normalConds2Rule(rows)).version).toBe(normal);
    expect(JSON.parse(ParseUtils.advanceConds2Rule(rows)).version).toBe(advanced);
  });

  test('is 0 for rows without a condition, and takes no notice of NOT', () => {
    expect([[and], [tag('a', NOT)], [keywords, and, status]].map(ParseUtils.getUpgradeVersion)).toEqual([0, 1, 6]);
  });
});

test('the editor gives a condition its values as texts', () => {
  const list = row(FilterEditType.TYPE_LIST, NOT, ' list:a, b', 'group:g', 'other:x').entity as FilterListOrGroupEntity;
  expect([list.mValue, list.groupSids, list.teamSids, list.logicType]).toEqual([['a', 'b'], ['g'], null, NOT]);
  expect(row(FilterEditType.TYPE_KEYWORDS, NOT, 'a: b, c').entity?.mValue).toEqual(['a: b, c']);
  expect(row(FilterEditType.TYPE_SHOW_ITEM, NOT, 'x').entity?.getValue()).toEqual([]);
  expect(() => row(FilterEditType.TYPE_PRIORITY, OR, 'priority:high')).toThrow('Invalid number format');
});
