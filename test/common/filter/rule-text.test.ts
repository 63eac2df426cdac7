/*
 * Checks how rule text is parsed into models and written back. Stored rules have to come back
 * character for character, and readable text with unexpected values falls back to null or a
 * default without an error. Text that can't be read as JSON is logged; toFilterModel then throws,
 * whereas toConditionModel returns an empty condition.
 */
import { describe, expect, test, vi } from 'vitest';
import { ConditionModel } from '#task/filter/data/model/ConditionModel.ts';
import { ListConditionModel, TagConditionModel } from '#task/filter/data/model/conditionKinds.ts';
import { FilterModel } from '#task/filter/data/model/FilterModel.ts';
import { toConditionModel, toFilterModel } from '#task/filter/ruleText.ts';
import { Log } from '#task/util/Log.ts';

const serialize = (model: FilterModel) => FilterModel.serializer().serialize(model);
/**
 * Puts the fields in a fixed order, the three lists and then the name and type, so that the tables
 * can compare plain arrays.
 */
const conditionOf = (text: string) => {
  const { conditionOrList, conditionAndList, conditionNotList, conditionName, conditionType } = toConditionModel(text);
  return [conditionOrList, conditionAndList, conditionNotList, conditionName, conditionType];
};

test.each([
  '{"and":[{"or":[{"or":["p1","p2"],"conditionName":"list"}],"conditionName":"listOrGroup","conditionType":1},{"or":[5],"conditionName":"priority","conditionType":1}],"type":0,"version":1}',
  '{"or":[{"and":[{"or":["work"],"conditionName":"tag","conditionType":1},{"not":["home"],"conditionName":"tag","conditionType":1}]},{"or":[{"or":["p1"],"conditionName":"list"}],"conditionName":"listOrGroup","conditionType":1}],"type":1,"version":2}',
  '{"or":{"or":["a"],"conditionName":"tag"},"type":1,"version":1}',
])('a stored rule round-trips: %s', (text) => {
  expect(serialize(toFilterModel(text))).toBe(text);
});

// The 11 pieces give 1331 keywords. The two surrogate halves form one character when they are
// adjacent in the right order and stay unpaired otherwise. The keyword is stored both in a list
// and as the name, so array elements and plain fields are both tested.
test('a keyword can contain any characters', () => {
  const pieces = ['"', '\\', ':null', ',', '}', '\n', '\u0001', '\ud83d', '\ude00', 'x', ''];
  for (const a of pieces) {
    for (const b of pieces) {
      for (const c of pieces) {
        const rule = new FilterModel();
        const keyword = a + b + c;
        rule.conditionAnd = [new ConditionModel(8 | 1, [keyword], null, null, keyword)];
        const [condition] = toFilterModel(serialize(rule)).conditionAnd as ConditionModel[];
        expect([condition?.conditionOrList, condition?.conditionName]).toEqual([[keyword], keyword]);
      }
    }
  }
});

describe('an empty array', () => {
  // The element 'text' is not a condition and is left out, which makes "and" empty as well.
  test('is serialized as an empty string and parsed as null', () => {
    const rule = new FilterModel();
    rule.conditionOr = [new ConditionModel(1, [])];
    rule.conditionAnd = ['text'];
    const text = serialize(rule);
    expect(text).toBe('{"or":[{"or":""}],"and":"","type":1,"version":1}');
    expect(toFilterModel(text).conditionAnd).toBeNull();
    expect((toFilterModel(text).conditionOr as ConditionModel[])[0]?.isEmpty()).toBe(true);
  });

  // Inside a condition an empty array is kept under "not" but becomes null under "or" and "and".
  test('is kept when parsing at the top level of a rule and under "not"', () => {
    expect(toFilterModel('{"or":[]}').conditionOr).toEqual([]);
    expect(conditionOf('{"or":[],"and":[],"not":[]}')).toEqual([null, null, [], null, null]);
  });
});

// Quotes may be missing around a key but not around a string value. 2147483648 is one more than a
// signed 32-bit integer holds and gives null. An array keeps elements of one kind, so "or" keeps
// "a" and "b", and "not" keeps 1 and 3.
test.each([
  ['{conditionName:"tag", or : ["work"]}', [['work'], null, null, 'tag', null]],
  ['{"conditionName":tag,"conditionType":"1"}', [null, null, null, null, null]],
  ['{"conditionType":+1,"conditionType":-2}', [null, null, null, null, -2]],
  ['{"conditionType":1.0}', [null, null, null, null, null]],
  ['{"conditionType":2147483648}', [null, null, null, null, null]],
  ['{"or":["a",1,"b"],"not":[null,1,"2",3,1e0]}', [['a', 'b'], null, [1, 3], null, null]],
  ['{"or":[a,b],"and":[[1]]}', [[], [], null, null, null]],
  ['[1]', [null, null, null, null, null]],
])('a condition is parsed leniently: %s', (text, expected) => {
  expect(conditionOf(text)).toEqual(expected);
});

test('a non-object in an array of conditions becomes an empty condition', () => {
  const [tag, other] = toConditionModel('{"or":[{"conditionName":"tag"},"x"]}').conditionOrList as ConditionModel[];
  expect([tag?.conditionName, other?.isEmpty()]).toEqual(['tag', true]);
});

// Neither a quoted number nor one with a decimal point is taken as an integer, so the defaults
// apply instead of 0 and 7.
test('a rule without a valid type or version defaults to advanced and version 1', () => {
  const rule = toFilterModel('{"type":"0","version":7.0}');
  expect([rule.type, rule.getVersionN()]).toEqual([1, 1]);
});

test.each([
  ['an empty string', ''],
  ['whitespace', ' \n'],
  ['trailing characters', '{} x'],
  ['a trailing comma', '{"or":["a",]}'],
  ['a missing value', '{"or":}'],
  ['an unterminated string', '{"or":"a\\"}'],
  ['an unterminated array', '{"or":["a"'],
  ['201 levels of nesting', `${'['.repeat(201)}${']'.repeat(201)}`],
])('parsing %s logs the input and throws', (_, text) => {
  const log = vi.fn();
  Log.logArray = [{ log, sendErrorToServer: vi.fn() }];
  expect(() => toFilterModel(text)).toThrow('Malformed JSON');
  expect(log.mock.lastCall?.[0]).toContain(`[toFilterModel] toFilterModel : ${text} `);
  expect(toConditionModel(text).isEmpty()).toBe(true);
});

// This is the accepted side of the limit that the 201-level case exceeds. The outermost value is
// an array, so the rule has no conditions, but nothing is thrown.
test('200 levels of nesting are accepted', () => {
  expect(toFilterModel(`${'['.repeat(200)}${']'.repeat(200)}`).conditionOr).toBeNull();
});

// Both get the same arguments. The tag condition replaces the name and also the type 5, while the
// list condition keeps the 5.
test('condition subclasses override the name, and standalone ones also the type', () => {
  const tag = new TagConditionModel(8 | 16, null, null, null, 'other', 5);
  const list = new ListConditionModel(8 | 16, null, null, null, 'other', 5);
  expect(`${tag} ${list}`).toBe(
    'ConditionModel(conditionOrList=null, conditionAndList=null, conditionNotList=null, conditionName=tag, conditionType=1) ' +
      'ConditionModel(conditionOrList=null, conditionAndList=null, conditionNotList=null, conditionName=list, conditionType=5)',
  );
});
