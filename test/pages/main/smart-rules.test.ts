/*
 * Checks what a stored rule selects, without a browser. A rule is built from editor rows, parsed
 * into a filter and run against a workspace, and is also opened as rows again to show that nothing
 * was lost. Results are compared as strings of titles, so their order counts too. Further tests
 * cover events, the defaults of a task added in a smart list, and conditions that the store itself
 * refuses to run.
 */
import { describe, expect, test } from 'vitest';
import type { Filter } from '#task/filter/entity/index.ts';
import { Constants } from '#task/index.ts';
import { addList, deleteList } from '../../../pages/main/lists/actions.ts';
import { explainIfNotShown } from '../../../pages/main/smart-lists/actions.ts';
import { conditionOf, joinOf, rowsOfRule, ruleOfRows } from '../../../pages/main/smart-lists/rows.ts';
import { newTaskDefaults, parseRule, selectEvents, selectTasksAndItems } from '../../../pages/main/smart-lists/rule.ts';
import { addTask } from '../../../pages/main/tasks/actions.ts';
import { date, openWorkspace } from './openWorkspace.ts';
import { addEvents, all, any, none, type Part, rowsOf, ruleOf } from './smartRule.ts';

/**
 * For a rule that can't be run, parseRule gives a word such as "newer" instead of a filter, so the
 * cast holds just for rules that can.
 */
const filterOf = (...parts: Part[]) => parseRule(ruleOf(...parts)) as Filter;

/** Today is Wednesday, 15 January. The list "Work" has the sid "work". */
async function setUp(userId?: string) {
  const opened = await openWorkspace({ timeZone: 'Asia/Shanghai', userId });
  const { workspace, store } = opened;
  await addList(workspace, 'Work');
  // A fixed SID lets the conditions name this list. The change goes past the workspace, which has
  // to load its lists again to see it.
  store.store.database.run("UPDATE list SET SID = 'work' WHERE _id = 2");
  await workspace.loadLists();
  const item = (title: string, day: string, isChecked = false) => ({ title, isChecked, date: date(day) });
  // The positions differ from the order of the dates, and results must follow the dates. "checked"
  // is due today but must not show up, and neither may the items of the completed task "done".
  const items = [item('checked', '2025-01-15', true), item('second', '2025-01-16'), item('first', '2025-01-15')];
  for (const fields of [
    { title: 'Молоко 100%', tags: ["mei's: ?"], items },
    { title: 'report', listId: 2, date: date('2025-01-15 23:30'), priority: 5, tags: ['a', 'b'] },
    { title: 'late', date: date('2025-01-02'), tags: ['a'] },
    { title: 'rent', date: date('2025-02-01'), repeatRule: 'RRULE:FREQ=MONTHLY' },
    { title: 'note', isNote: true },
    { title: 'done', date: date('2025-01-15'), completedTime: 1, items },
  ] satisfies Parameters<typeof addTask>[1][]) {
    await addTask(workspace, fields);
  }
  const shown = async (filter: Filter) => {
    const { tasks, items } = await selectTasksAndItems(workspace, filter);
    return [
      ...[...tasks.open, ...tasks.completed].map((id) => workspace.tasks.get(id)?.title.split(' ')[0]),
      ...items.map(([id, position]) => `item:${workspace.tasks.get(id)?.items[position].title}`),
    ].join(' ');
  };
  return { ...opened, shown };
}

// Joined conditions are read from the top. In "(A or B) and C" the note falls out because it isn't
// in Work; read as A or (B and C), it would stay. Keywords are split at spaces and found in any
// order and letter case, so "0% молоко" finds "Молоко 100%". "!tag" stands for having no tags,
// which is why "rent" is missing from its case.
test.each<[string, Part[], string]>([
  ['a list', [any('list', 'work')], 'report'],
  ['other lists', [none('list', 'inbox')], 'report'],
  ['any tag of several', [any('tag', 'a', "mei's: ?")], 'late report Молоко'],
  ['all tags', [all('tag', 'a', 'b')], 'report'],
  ['no tag of several', [none('tag', 'a', '!tag')], 'Молоко'],
  ['today', [any('date', 'today')], 'report item:first'],
  ['the next days', [any('date', 'overdue', '2days')], 'late report item:first item:second'],
  ['next month', [any('date', 'offset(1M)')], 'rent'],
  ['other dates', [none('date', 'thisweek', 'nodue', 'recurring')], 'late'],
  ['a priority', [any('priority', '5', '3')], 'report'],
  ['keywords', [any('keywords', '0% молоко')], 'Молоко'],
  ['keywords with a full-width space', [any('keywords', '0%\u3000молоко')], 'Молоко'],
  ['notes', [any('type', 'note')], 'note'],
  ['both types', [any('type', 'task', 'note')], 'late report rent Молоко note'],
  ['both types, today', [any('type', 'task', 'note'), 'and', any('date', 'today')], 'report item:first'],
  ['completed tasks', [any('status', 'completed'), 'and', any('date', 'today')], 'done'],
  ['any status', [any('status', 'completed', 'uncompleted'), 'and', any('date', 'today')], 'report done item:first'],
  ['completed or due', [any('status', 'completed'), 'or', any('date', 'today')], 'report done item:first'],
  ['(A or B) and C', [any('type', 'note'), 'or', any('tag', 'a'), 'and', any('list', 'work')], 'report'],
  ['(A and B) or C', [any('list', 'work'), 'and', any('tag', 'a'), 'or', any('type', 'note')], 'report note'],
  ['a number as a tag', [any('tag', '2025'), 'or', any('keywords', '5')], ''],
])('a rule for %s selects what it says, and opens again as it was made', async (_, parts, expected) => {
  const { shown } = await setUp();
  expect(await shown(filterOf(...parts))).toBe(expected);
  // Rows alternate between conditions and joins, so odd positions hold joins. Values must come
  // back as strings, also "2025".
  expect(rowsOfRule(ruleOf(...parts)).map((row, index) => (index % 2 ? joinOf(row) : conditionOf(row)))).toEqual(parts);
});

/** The editor doesn't offer this condition, but a stored rule can have it. */
test.each([
  ['the signed-in user', '7', 'report item:first'],
  ['nobody, without an account', '', ''],
])('"assigned to me" means %s', async (_, userId, expected) => {
  const { shown, store } = await setUp(userId);
  store.store.database.run('UPDATE task SET ASSIGNEE = 7');
  const conditions = '{"conditionName":"assignee","or":["me"]},{"conditionName":"dueDate","or":["today"]}';
  const filter = parseRule(`{"and":[${conditions}],"type":1,"version":1}`) as Filter;
  expect(await shown(filter)).toBe(expected);
});

const CALENDARS = Constants.EntityIdentify.FILTER_CALENDAR_ID;

test.each<[string, Part[], string]>([
  ['today', [any('date', 'today')], 'trip call'],
  ['tomorrow', [any('date', 'tomorrow')], 'trip yoga'],
  ['days with a gap between them', [any('date', 'today'), 'or', any('date', 'nextweek')], 'trip call yoga'],
  ['the calendars', [any('list', CALENDARS)], 'trip call yoga yoga'],
  ['all but the calendars', [none('list', CALENDARS), 'and', any('date', 'today')], ''],
  ['a list of tasks', [any('list', 'inbox')], ''],
  ['a word in the description', [any('keywords', 'PASSPORT')], 'trip'],
  ['repeats', [any('date', 'recurring')], 'yoga yoga'],
  ['a status', [any('date', 'today'), 'and', any('status', 'uncompleted')], ''],
])('the events of a rule for %s', async (_, parts, expected) => {
  const { workspace, store } = await openWorkspace({ timeZone: 'Asia/Shanghai' });
  const during = (start: string, end = start) => ({ start: Date.parse(start), end: Date.parse(end) });
  // A date without a time is parsed as midnight UTC, which is 08:00 in Shanghai. With a null time
  // zone it must be read as a day, or "yesterday" would reach into the 15th. Ends are exclusive:
  // "call" ends at midnight and isn't an event of the 16th. "yoga" falls on the 16th and the 23rd,
  // so "today or next week" finds just the second, and "trip" comes once though it touches both.
  await addEvents(store, [
    { title: 'yesterday', ...during('2025-01-14', '2025-01-15'), timeZone: null },
    { title: 'trip', content: 'Bring a passport', ...during('2025-01-14', '2025-01-21'), timeZone: null },
    { title: 'call', ...during('2025-01-15T23:00+08:00', '2025-01-16T00:00+08:00') },
    { title: 'yoga', ...during('2025-01-16T00:00+08:00'), repeatRule: 'RRULE:FREQ=WEEKLY;COUNT=2' },
  ]);
  const events = await selectEvents(workspace, filterOf(...parts));
  expect(events.map(({ event }) => event.title).join(' ')).toBe(expected);
});

test('a parsed rule follows the clock past midnight', async () => {
  const { shown, clock } = await setUp();
  const filter = filterOf(any('date', 'today'));
  expect(await shown(filter)).toBe('report item:first');
  // The filter isn't parsed again, so it must keep "today" as a relative day and work out the date
  // when it runs.
  clock.now = Date.parse('2025-01-16T00:00+08:00');
  expect(await shown(filter)).toBe('item:second');
});

test('conditions without values are not saved, and the others keep their meaning', async () => {
  await openWorkspace();
  const [a, b, blank] = [any('tag', 'a'), any('tag', 'b'), any('keywords', ' ')];
  // A condition that stays keeps the join in front of it, unless it becomes the first. So "a and
  // (nothing) or b" turns into "a or b".
  expect(ruleOf(blank, 'and', a, 'or', b)).toBe(ruleOf(a, 'or', b));
  expect(ruleOf(a, 'and', any('list'), 'or', b)).toBe(ruleOf(a, 'or', b));
  expect(ruleOf(a, 'or', b, 'and', blank)).toBe(ruleOf(a, 'or', b));
  expect([ruleOfRows(rowsOf(blank)), ruleOfRows(rowsOfRule())]).toEqual([null, null]);
});

test('a rule that is broken, too new or without its lists is not run', async () => {
  const { workspace } = await setUp();
  const rule = ruleOf(any('list', 'work'));
  await deleteList(workspace, 2);
  // The second rule names the deleted list as well, so "newer" shows that the version takes
  // precedence over missing lists.
  const rules = [rule, rule.replace(/"version":\d+/, '"version":999'), '{"version":}', 'nonsense'];
  expect(rules.map(parseRule)).toEqual(['listsDeleted', 'newer', 'unreadable', 'unreadable']);
});

describe('a task added in a smart list', () => {
  test('takes its list, tags, date and priority from the conditions', async () => {
    const { workspace } = await setUp();
    const defaults = (...parts: Part[]) => newTaskDefaults(workspace, filterOf(...parts));
    // Without the Inbox, list 2 is left. Weeks start on Sunday here, so the next one begins on the
    // 19th, and of several priorities the highest is taken.
    expect(defaults(none('list', 'inbox'), 'and', any('date', 'nextweek'), 'and', any('priority', '1', '3'))).toEqual({
      listId: 2,
      date: date('2025-01-19'),
      priority: 3,
    });
    // One of the first two tags is enough, so the first is taken. "b" and "c" are both required,
    // and an excluded tag adds nothing.
    expect(defaults(any('tag', 'unused', 'a'), 'and', all('tag', 'b', 'c'), 'and', none('tag', 'd'))).toEqual({
      tags: ['unused', 'b', 'c'],
    });
  });

  test('is announced only if the smart list does not show it', async () => {
    const { workspace } = await setUp();
    const filter = filterOf(any('keywords', 'milk'), 'and', any('list', 'work'));
    const add = async (title: string) => {
      const task = await addTask(workspace, { ...newTaskDefaults(workspace, filter), title });
      await explainIfNotShown(workspace, filter, task);
      return workspace.message.value?.text;
    };
    expect(await add('Buy milk')).toBeUndefined();
    expect(await add('Buy tea')).toContain('Added to “Work”');
  });
});

test.each([
  '1); DELETE FROM task; --',
  '1) OR (1',
  '1 /*',
  "'a') UNION SELECT 1 WHERE ('a'",
  'T."_id" IN (SELECT _id FROM smart_list)',
  '1 IN pragma_optimize(65538)',
  '1 IN "pragma_optimize"',
  "load_extension('x')",
  "'",
])('the store refuses the condition %s', async (condition) => {
  const { store } = await openWorkspace();
  await expect(store.call('getTaskIdsWhere', condition, true)).rejects.toThrow('Invalid arguments');
  await expect(store.call('getItemsWhere', condition)).rejects.toThrow('Invalid arguments');
  await expect(store.call('taskMeetsCondition', 1, condition)).rejects.toThrow('Invalid arguments');
});

test('SQL in a keyword is only searched for', async () => {
  const { workspace, shown } = await setUp();
  // Comments take the place of spaces: a space would split the title into several keywords, and
  // shown cuts a title at its first space.
  const title = "');DELETE/**/FROM/**/task;--";
  await addTask(workspace, { title });
  expect(await shown(filterOf(any('keywords', title)))).toBe(title);
});
