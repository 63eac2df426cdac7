/*
 * Checks how legacy text rules such as "tag:a AND priority:3" are upgraded to the JSON format, and
 * how their parts and values are split. Most cases parse the upgraded JSON back into rows, which
 * keeps the expectations short.
 */
import { expect, test } from 'vitest';
import { FilterUpgradeHelper } from '#task/filter/FilterUpgradeHelper.ts';
import { ParseUtils } from '#task/filter/ParseUtils.ts';

test('a legacy rule is upgraded to JSON, with its lists first', () => {
  // The group comes last here but ends up beside the lists in the first condition. Priorities turn
  // into numbers, while the other values stay text.
  const old = 'list:p1,p2 AND tag:home AND priority:3,5 AND dueDate:today,overdue AND group:g7';
  expect(FilterUpgradeHelper.upgrade(old)).toBe(
    '{"and":[{"or":[{"or":["p1","p2"],"conditionName":"list"},{"or":["g7"],"conditionName":"group"}],"conditionName":"listOrGroup","conditionType":1},' +
      '{"or":["home"],"conditionName":"tag","conditionType":1},{"or":[3,5],"conditionName":"priority","conditionType":1},' +
      '{"or":["today","overdue"],"conditionName":"dueDate","conditionType":1}],"type":0,"version":1}',
  );
});

// Each bracketed group is one condition. "BRAND,x" must survive although it contains AND, because
// a separator counts only before another part.
test.each([
  ['every tag part is kept', 'tag:a AND tag:b', '[a] [b]'],
  ['the last list part wins', 'list:a AND list:b', '[b]'],
  ['a word may end in AND', 'tag:BRAND,x AND priority:3', '[BRAND, x] [3]'],
  ['a value may be AND', 'tag:AND', '[AND]'],
  ['the spaces around AND are optional', 'tag:aANDpriority:3AND dueDate:today', '[a] [3] [today]'],
  ['a lowercase "and" is not a separator', 'tag:sand and more', '[sand and more]'],
  ['unknown parts are dropped', 'keywords:x AND tag:a AND ', '[a]'],
  ['spaces and empty values are dropped', ' priority: 3 , 5 ,', '[3, 5]'],
])('%s', (_, old, rows) => {
  expect(ParseUtils.rule2NormalConds(FilterUpgradeHelper.upgrade(old))?.join(' ')).toBe(rows);
});

test.each([null, '', 'tag:', 'keywords:x'])('%j upgrades to an empty string', (old) => {
  expect(FilterUpgradeHelper.upgrade(old)).toBe('');
});

// Priorities are parsed as numbers, so a word fails instead of being dropped.
test('a non-numeric priority throws', () => {
  expect(() => FilterUpgradeHelper.upgrade('priority:high')).toThrow('Invalid number format');
});
