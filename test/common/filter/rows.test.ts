/*
 * Checks the conversion between the rows of the rule editor and the JSON text of a rule, in both
 * directions. Advanced rules keep the operators between rows and the logic type of each condition,
 * while normal rules are a plain list whose values are read back as OR. The round-trip tests go
 * from rows to text, to rows and to text again, and compare the two texts. They also require that
 * nothing was logged, so that a failure which the parser catches and logs doesn't go unnoticed.
 */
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
// The mock is shared by the whole module, so calls left over from one test would break a later
// check that nothing was logged.
afterEach(() => log.mockClear());

/** Every condition type that the editor can create, covering one value, several values and none. */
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

/**
 * An operator row has no entity and is described by its type. Entities without groups or teams get
 * null for them, so that the descriptions have the same shape.
 */
const describeRow = ({ type, entity }: FilterConditionModel) => {
  const { groupSids = null, teamSids = null } = (entity ?? {}) as Partial<FilterListOrGroupEntity>;
  return entity ? [entity.constructor.name, entity.logicType, entity.mValue, groupSids, teamSids] : type;
};
const entities = (rows: FilterConditionModel[] | null) => (rows ?? []).flatMap(({ entity }) => entity ?? []);
const names = (list: FilterItemBaseEntity[]) => list.map((entity) => entity.constructor.name);

describe('an advanced rule', () => {
  test('round-trips for every pair of conditions', () => {
    for (const a of conditions) {
      for (const b of conditions) {
        // The shapes cover one, two and three conditions, with equal and with mixed operators.
        // Fourteen conditions give 196 pairs and 1176 rules.
        for (const rows of [[a], [a, and, b], [a, or, b], [a, and, b, or, a], [b, or, a, and, b], [a, or, b, or, a]]) {
          const text = ParseUtils.advanceConds2Rule(rows);
          expect(ParseUtils.advanceConds2Rule(ParseUtils.rule2AdvanceConds(text) ?? [])).toBe(text);
        }
      }
    }
    expect(log).not.toHaveBeenCalled();
  });

  // The operators apply from the left: home and priority 3 form an inner "and", which becomes the
  // first operand of "or". The priority is stored as a number, the tag and the date as strings.
  test('groups its first two conditions if its operators differ', () => {
    const priority = row(FilterEditType.TYPE_PRIORITY, OR, 'priority:3');
    const rows = [tag('home'), and, priority, or, due('overdue', NOT)];
    const text =
      '{"or":[{"and":[{"or":["home"],"conditionName":"tag","conditionType":1},{"or":[3],"conditionName":"priority","conditionType":1}]},' +
      '{"not":["overdue"],"conditionName":"dueDate","conditionType":1}],"type":1,"version":2}';
    expect(ParseUtils.advanceConds2Rule(rows)).toBe(text);
    expect(ParseUtils.rule2AdvanceConds(text)?.map(describeRow)).toEqual(rows.map(describeRow));
  });

  // Only the first operator gets a row, so four conditions give five rows. That one operator is
  // enough to write the same text again.
  test('with more than three conditions keeps all of them', () => {
    const condition = '{"or":["a"],"conditionName":"tag","conditionType":1}';
    const text = `{"and":[${Array(4).fill(condition)}],"type":1,"version":1}`;
    const rows = ParseUtils.rule2AdvanceConds(text) ?? [];
    expect(rows.map(String)).toEqual(['[a]', 'and', '[a]', '[a]', '[a]']);
    expect(ParseUtils.advanceConds2Rule(rows)).toBe(text);
  });

  // Plain digits and a priority prefix are accepted, so "3" and "priority5" give 3 and 5, whereas
  // "x1" is dropped. The unknown condition leaves neither a row nor an operator behind.
  test('parses legacy priorities and skips unknown conditions', () => {
    const rows = ParseUtils.rule2AdvanceConds(
      '{"and":[{"conditionName":"priority","or":["3","priority5","x1"]},{"conditionName":"mood","or":["good"]}]}',
    );
    expect(rows?.map(String)).toEqual(['[3, 5]']);
  });

  test('with a placeholder throws if it has three conditions, and otherwise omits it', () => {
    const placeholder = FilterConditionModel.buildInitExpression();
    expect(() => ParseUtils.advanceConds2Rule([tag('a'), and, placeholder, or, tag('b')])).toThrow('not chosen');
    expect(ParseUtils.advanceConds2Rule([placeholder])).toBe('{"and":"","type":1,"version":1}');
  });
});

describe('a normal rule', () => {
  test('round-trips for every pair of conditions', () => {
    // Rows with NOT or AND would not keep their logic type, because a normal rule reads its values
    // back as OR.
    const positive = conditions.filter(({ entity }) => entity?.logicType === OR);
    for (const a of positive) {
      for (const b of positive) {
        const text = ParseUtils.normalConds2Rule([a, b]);
        // Two conditions without values give an empty text, which is not valid JSON. Null stands
        // for no rule instead and gives no rows.
        expect(ParseUtils.normalConds2Rule(ParseUtils.rule2NormalConds(text || null))).toBe(text);
      }
    }
    expect(log).not.toHaveBeenCalled();
  });

  test('stores values under "or" whatever their logic type', () => {
    const text = ParseUtils.normalConds2Rule([tag('a,b', NOT)]);
    expect(text).toBe(
      '{"and":[{"or":["a","b"],"not":["a","b"],"conditionName":"tag","conditionType":1}],"type":0,"version":2}',
    );
    expect(entities(ParseUtils.rule2NormalConds(text)).map(({ logicType }) => logicType)).toEqual([OR]);
  });

  // The date row itself comes back empty, and its value moves to a due date row and a completed
  // time row.
  test('parses a date condition as three rows', () => {
    const rows = ParseUtils.rule2NormalConds(ParseUtils.normalConds2Rule([date('today')]));
    expect(names(entities(rows))).toEqual(['FilterDateEntity', 'FilterDuedateEntity', 'FilterCompletedTimeEntity']);
    expect(rows?.map(String)).toEqual(['[]', '[today]', '[today]']);
  });

  test('without any values serializes to an empty string', () => {
    const empty = [tag(''), row(FilterEditType.TYPE_LIST, NOT), date(''), and];
    expect([ParseUtils.normalConds2Rule(empty), ParseUtils.normalConds2Rule(null)]).toEqual(['', '']);
  });
});

// The last two columns are the results for a normal and an advanced rule, which can differ:
// {"type":0} gives an empty list for one and null for the other.
test.each([
  ['invalid JSON', '', null, null],
  ['null', null, [], []],
  ['a rule without conditions', '{"type":0}', [], null],
  ['a rule from a newer version', '{"and":[{"or":["a"],"conditionName":"tag"}],"version":7}', [], null],
  ['a condition from a newer version', '{"and":[{"or":["a"],"conditionName":"mood"}]}', null, null],
])('%s yields no rows', (_, rule, normal, advanced) => {
  expect(ParseUtils.rule2NormalConds(rule)).toEqual(normal);
  expect(ParseUtils.rule2AdvanceConds(rule)).toEqual(advanced);
});

describe('the rule version', () => {
  const list = (...parts: string[]) => row(FilterEditType.TYPE_LIST, OR, ...parts);
  const keywords = row(FilterEditType.TYPE_KEYWORDS, OR, 'x');
  const status = row(FilterEditType.TYPE_STATUS, OR, 'status:completed');
  const assignee = (value: string) => row(FilterEditType.TYPE_ASSIGN, OR, `assignee:${value}`);

  // An advanced rule takes its version from the first value that needs one.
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
    // A later value can raise the version of a normal rule: "-3daysfromtoday,span(~1)" needs 4
    // there, but 3 in an advanced rule.
    expect(JSON.parse(ParseUtils.normalConds2Rule(rows)).version).toBe(normal);
    expect(JSON.parse(ParseUtils.advanceConds2Rule(rows)).version).toBe(advanced);
  });

  // A tag with NOT counts as 1 here, although a rule written from it has version 2.
  test('from getUpgradeVersion is 0 without conditions, and ignores NOT', () => {
    expect([[and], [tag('a', NOT)], [keywords, and, status]].map(ParseUtils.getUpgradeVersion)).toEqual([0, 1, 6]);
  });
});

// Spaces around list values are trimmed and the unknown prefix is ignored, while keywords stay one
// value even with a colon and a comma in them.
test('buildValidExpression parses values from the editor’s strings', () => {
  const list = row(FilterEditType.TYPE_LIST, NOT, ' list:a, b', 'group:g', 'other:x').entity as FilterListOrGroupEntity;
  expect([list.mValue, list.groupSids, list.teamSids, list.logicType]).toEqual([['a', 'b'], ['g'], null, NOT]);
  expect(row(FilterEditType.TYPE_KEYWORDS, NOT, 'a: b, c').entity?.mValue).toEqual(['a: b, c']);
  expect(row(FilterEditType.TYPE_SHOW_ITEM, NOT, 'x').entity?.getValue()).toEqual([]);
  expect(() => row(FilterEditType.TYPE_PRIORITY, OR, 'priority:high')).toThrow('Invalid number format');
});
