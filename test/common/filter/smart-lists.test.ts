/*
 * Checks that smart-list rules give the expected SQL and pick the expected entries, both in a
 * SQLite-backed store and in plain in-memory filtering. Rules are built with the helpers from
 * conditions.ts and passed to the query classes, to TaskDatabase or to QueryFilterDataHelper, and
 * the result is compared with literal text, titles or sids. Before each test the host clock is set
 * to noon on the first epoch day in UTC, so "today" is the range from 0 up to, but not including,
 * 86400000. The query service is a stub that reads its table aliases from a shared mutable object,
 * which a test may change before it generates SQL.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { EntityIdentify } from '#task/constant/records.ts';
import { FilterData } from '#task/filter/filterInterface/data/FilterData.ts';
import { QueryFilterDataHelper } from '#task/filter/filterInterface/QueryFilterDataHelper.ts';
import { QueryFilterHelper } from '#task/filter/filterInterface/QueryFilterHelper.ts';
import type { QueryFilterService } from '#task/filter/filterInterface/QueryFilterService.ts';
import { QueryTaskHelper } from '#task/filter/query/QueryTaskHelper.ts';
import { SubtaskFilterQuery } from '#task/filter/query/SubtaskFilterQuery.ts';
import { TaskFilterQuery } from '#task/filter/query/TaskFilterQuery.ts';
import { FilterEditType } from '#task/filter/vocabulary.ts';
import { ToolsManager } from '#task/platform/ToolsManager.ts';
import { Log } from '#task/util/Log.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { advanced, and, date, due, keywords, list, normal, OR, or, row, tag, taskType } from './conditions.ts';
import { TaskDatabase } from './taskDatabase.ts';

const DAY = 86_400_000;
/**
 * The stubbed query service reads these aliases whenever it is called, so assigning to a field
 * here changes the SQL generated afterwards.
 */
const tables = { task: 'T', item: 'T' };

beforeEach(() => {
  installHost({ timeZone: 'UTC', now: DAY / 2, userId: '7' });
  Log.logArray = [];
  // Some tests overwrite an alias. Without this reset, the changed value would leak into later
  // tests.
  Object.assign(tables, { task: 'T', item: 'T' });
  QueryFilterHelper.queryFilterService = {
    getTagByName: () => null,
    getTagsByParent: () => null,
    isShowChecklist: () => true,
    getTaskQueryTablePrefix: () => tables.task,
    getChecklistQueryChecklistTablePrefix: () => tables.item,
  } as Partial<QueryFilterService> as QueryFilterService;
});

const assignee = (values: string) => row(FilterEditType.TYPE_ASSIGN, OR, `assignee:${values}`);
const status = (values: string) => row(FilterEditType.TYPE_STATUS, OR, `status:${values}`);

describe('the SQL of a query', () => {
  test('uses the host’s table aliases, and is the same on every call', () => {
    tables.task = 'tasks';
    const rule = normal(list('a1'), due('today'));
    const query = new TaskFilterQuery(rule);
    // An entry is due today if it starts within the day, or if it began earlier and its due date
    // is after 0. The last part removes notes that started before today: a start of -1 with a due
    // date at noon matches for a task but not for a note. The list clause also asks for groups and
    // teams; none are named here, so those IN lists stay empty, which SQLite accepts and treats as
    // no match.
    const text =
      `(J1."SID" IN ('a1') OR J1."PROJECT_GROUP_SID" IN () OR J1."TEAM_ID" IN ()) AND ` +
      `(((tasks."START_DATE">='0' AND tasks."START_DATE"<'86400000') OR ` +
      `(tasks."DUE_DATE">'0' AND tasks."START_DATE"<'86400000')) AND (tasks."START_DATE">='0' OR tasks."KIND"<>'NOTE'))`;
    // Generating twice shows that the first call leaves nothing behind that changes the second,
    // such as extra joins or conditions.
    expect([query.generateSql(), query.generateSql()]).toEqual([text, text]);
    expect(new QueryTaskHelper().getFilterTask(rule, true)).toEqual([text]);
  });

  test('reads a checklist item’s inherited properties from the joined task', () => {
    const query = new SubtaskFilterQuery(normal(due('today'), row(FilterEditType.TYPE_PRIORITY, OR, 'priority:5')));
    // T is the checklist item and J1 its parent task, so the date is checked on the item's own row
    // while the priority comes from the parent.
    const text = `(T."START_DATE" IS NOT NULL AND T."START_DATE">='0' AND T."START_DATE"<'86400000') AND J1."PRIORITY" IN ('5')`;
    expect([query.getSubtasks(), query.generateSql()]).toEqual([text, text]);
  });

  // Empty SQL means that the rule adds no condition. Selecting both task types restricts nothing,
  // so it ends up the same as having no rule. The newer-version case edits the text that the
  // helper produced, so it depends on the helper writing "version":1 without spaces.
  test.each([
    ['no rule', null],
    ['unknown conditions', '{"and":[{"conditionName":"mood","or":["good"]}],"type":1,"version":1}'],
    ['a rule from a newer version', normal(tag('a')).replace('"version":1', '"version":7')],
    ['both task types', normal(taskType('task,note'))],
  ])('is empty for %s', (_, rule) => expect(new TaskFilterQuery(rule).generateSql()).toBe(''));

  test('rejects an alias that could inject SQL', () => {
    tables.task = 'T; DROP TABLE T; --';
    // The query is created inside the callback, so the error is caught whether the constructor or
    // generateSql throws it.
    expect(() => new TaskFilterQuery(normal(due('today'))).generateSql()).toThrow('Illegal table alias');
  });
});

/** In-memory items have no status, so these rules are only tested against the database. */
describe('filtering in SQL only', () => {
  // All five tasks share this one list object. TaskDatabase tells lists apart by object identity,
  // so separate literals would create one list row per task.
  const inList = { list: { sid: 'p' } };
  // This runs while the tests are being collected, before any beforeEach hook, so building the
  // data must not depend on the installed host. The progress of 0 on "begun" counts as in
  // progress, whereas "open" leaves progress out and does not.
  const tasks = new TaskDatabase([
    { title: 'open', ...inList, status: 0 },
    { title: 'begun', ...inList, status: 0, progress: 0, tags: ['a'] },
    { title: 'done', ...inList, status: 2, start: 0 },
    { title: 'archived', ...inList, status: 1 },
    { title: 'dropped', ...inList, status: -1 },
  ]);
  const completed = row(FilterEditType.TYPE_COMPLETED_TIME, OR, 'completedTime:today');

  // In the completion time case, "begun" matches through its tag although it has no completion
  // time, and "done" matches because its start of 0 falls on today.
  test.each([
    ['a status', normal(status('uncompleted')), ['open', 'begun']],
    ['several statuses', normal(status('inProgress,wontDo')), ['begun', 'dropped']],
    ['archived tasks count as completed', normal(status('completed')), ['done', 'archived']],
    ['a completion time condition is ignored', advanced(tag('a'), and, completed, or, due('today')), ['begun', 'done']],
    ['a date condition only checks the due date', advanced(tag('a'), or, date('today')), ['begun', 'done']],
  ])('%s', (_, rule, titles) => expect(tasks.selectTasks(rule)).toEqual(titles));
});

describe('filtering in memory', () => {
  const task = FilterData.createTask('task', 'p', null, null, DAY / 3, DAY / 3, null, ['a'], '7');
  const note = FilterData.createNote('note', 'p', null, null, 0, ['b'], '8', 'Milk', 'and BREAD');
  const item = FilterData.createChecklist('item', 'p', null, null, 0, null, ['a'], '7', 3, 'milk');
  const undated = FilterData.createChecklist('undated', 'p', null, null, null, null, ['a'], '7', 3, 'milk');
  const event = FilterData.createCalendarEvent('event', 'feed', -DAY, DAY, null, 'Fair', 'Bread from İzmir');
  // Deliberately not in result order: events and checklist items come before the note and the
  // task, so the tests can see when the filter regroups them.
  const all = [event, undated, item, note, task];
  const filter = (...rules: (string | null)[]) =>
    QueryFilterDataHelper.filterData(all, rules).map((found) => found.map(({ sid }) => sid));

  test('returns one array per rule, with tasks and notes before checklist items and events', () => {
    const everything = ['event', 'undated', 'item', 'note', 'task'];
    // Blank and null rules keep everything in input order, including the undated item. A real rule
    // regroups the matches, and due today drops "undated" because it has no start date.
    expect(filter(' ', normal(due('today')), null, normal(tag('none')))).toEqual([
      everything,
      ['note', 'task', 'item', 'event'],
      everything,
      [],
    ]);
    expect(filter()).toEqual([]);
  });

  test('clears a due date that equals the start date', () => {
    // The filter changes the objects it is given, even when the rule is null. The task starts and
    // ends at a third of the day, so its due date becomes null; the event runs from -DAY to DAY
    // and keeps its own. The entries are shared by the tests in this group, so the change stays.
    filter(null);
    expect([task.dueDate, event.dueDate]).toEqual([null, DAY]);
  });

  // Some cases differ from a blank rule on purpose: an unrecognized legacy rule or a newer version
  // finds nothing here, whereas a blank rule finds everything. The legacy priority3 matches both
  // checklist items, but only "item" has a date. The Turkish case matters because the default
  // lowercase of İ is an i followed by a combining dot, so a plain lowercase comparison would miss
  // "izmir".
  test.each([
    ['calendars', normal(list(EntityIdentify.FILTER_CALENDAR_ID), due('today')), []],
    ['all lists', normal(list(EntityIdentify.PROJECT_ALL_SID), due('today')), ['note', 'task', 'item']],
    ['an unknown due value next to a known one', normal(due('someday,today')), ['note', 'task', 'item', 'event']],
    ['keywords in any case and any field', normal(keywords('bread')), ['note', 'event']],
    ['a Turkish word in any case', normal(keywords('izmir')), ['event']],
    [
      'legacy priorities',
      '{"and":[{"conditionName":"priority","or":["priority3"]},{"conditionName":"dueDate","or":["today"]}],"version":1}',
      ['item'],
    ],
    ['a legacy rule with no recognized parts', 'keywords:x', []],
    ['a newer version', '{"and":[],"version":7}', []],
  ])('handles %s', (_, rule, found) => expect(filter(rule)).toEqual([found]));

  test('requests the current user once, and only if a rule needs it', () => {
    const getCurrentRemoteUserId = vi.fn(() => '7');
    // If the manager had no tools object, the mock would land on a throwaway object and the call
    // count below would fail.
    Object.assign(ToolsManager.getInstance().tools ?? {}, { getCurrentRemoteUserId });
    filter(normal(due('today')));
    expect(getCurrentRemoteUserId).not.toHaveBeenCalled();
    // The mocked user is 7, which is the task's assignee, while the note belongs to 8. Both rules
    // need the user, yet the id is fetched once for the whole call.
    expect(filter(normal(assignee('me')), normal(assignee('other')))).toEqual([['task'], ['note']]);
    expect(getCurrentRemoteUserId).toHaveBeenCalledTimes(1);
  });

  test('throws on a malformed rule, even if the other rules are valid', () => {
    // One bad rule fails the whole call, so the valid rule next to it yields no partial result.
    expect(() => filter(normal(due('today')), '{"and":[,"version":1}')).toThrow('Malformed JSON');
    expect(() => filter(normal(due('xdays')))).toThrow("Invalid number format: 'x'");
  });

  test('FilterData.toString lists the fields', () => {
    expect(String(note)).toBe(
      "FilterData(sid='note', projectSid='p', projectGroupSid=null, teamSid=null, startDate=0, dueDate=null, " +
        'repeatFlag=null, tags=[b], assignSid=8, priority=null, title=Milk, content=and BREAD, type=2)',
    );
  });
});
