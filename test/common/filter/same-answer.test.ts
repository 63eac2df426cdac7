/*
 * Checks that a rule selects the same rows whether it runs as an SQL query or is applied in
 * memory. TaskDatabase holds one set of tasks and answers both ways, with filterInMemory on one
 * side and selectTasks or selectItems on the other. Tables compare both answers with expected
 * titles, which also catches an error that the two share; random tests only compare them with each
 * other. The host clock, the user id and the tag hierarchy are set before each test, because
 * values such as today, me and a parent tag depend on them.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import type { FilterItemBaseEntity } from '#task/filter/entity/FilterItemBaseEntity.ts';
import { FilterKeywordsEntity } from '#task/filter/entity/FilterKeywordsEntity.ts';
import { FilterListOrGroupEntity } from '#task/filter/entity/FilterListOrGroupEntity.ts';
import { FilterTagEntity } from '#task/filter/entity/FilterTagEntity.ts';
import { FilterConditionModel } from '#task/filter/FilterConditionModel.ts';
import { FilterTag } from '#task/filter/filterInterface/data/FilterTag.ts';
import { QueryFilterHelper } from '#task/filter/filterInterface/QueryFilterHelper.ts';
import type { QueryFilterService } from '#task/filter/filterInterface/QueryFilterService.ts';
import { FilterEditType } from '#task/filter/vocabulary.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { randomNumbers } from '../../random.ts';
import {
  AND,
  advanced,
  and,
  date,
  due,
  keywords,
  list,
  NOT,
  normal,
  OR,
  or,
  row,
  tag,
  taskType,
} from './conditions.ts';
import { type List, type Task, TaskDatabase } from './taskDatabase.ts';

const HOUR = 3_600_000;
/**
 * A fixed length is enough because Asia/Kolkata has no daylight saving time.
 */
const DAY = 24 * HOUR;
/** A Wednesday, in a week that begins on Monday. */
const TODAY = Date.parse('2024-05-15T00:00+05:30');
/**
 * A rule for home also selects tasks that are tagged only kitchen or garden.
 */
const CHILDREN = new Map([['home', ['kitchen', 'garden']]]);

beforeEach(() => {
  // User 7 ties the data together: assignee 7 is "me", and 8 is someone else.
  installHost({ timeZone: 'Asia/Kolkata', now: TODAY + 10 * HOUR, firstDayOfWeek: 2, userId: '7' });
  QueryFilterHelper.queryFilterService = {
    getTagByName: () => null,
    getTagsByParent: (names: string[]) =>
      names.flatMap((name) => CHILDREN.get(name) ?? []).map((name) => new FilterTag(name)),
    isShowChecklist: () => true,
    getTaskQueryTablePrefix: () => null,
    getChecklistQueryChecklistTablePrefix: () => null,
  } as Partial<QueryFilterService> as QueryFilterService;
});

const INBOX: List = { sid: 'inbox7' };
/**
 * The sid looks like a column name, so a query that took it for an identifier could select tasks
 * of other lists too.
 */
const OWN: List = { sid: 'SID', group: 'g1' };
const TEAM: List = { sid: 'p2', team: 't1' };
const OTHER: List = { sid: 'p3', group: 'g2', team: 't2' };

const priority = (values: string) => row(FilterEditType.TYPE_PRIORITY, OR, `priority:${values}`);
const assignee = (values: string) => row(FilterEditType.TYPE_ASSIGN, OR, `assignee:${values}`);
const lists = (logic: number, ...parts: string[]) => row(FilterEditType.TYPE_LIST, logic, ...parts);
/**
 * Used for keywords and task types, whose helpers are called without a logic type here. It changes
 * the given row itself and returns it.
 */
const withLogic = (condition: FilterConditionModel, logic: number) => {
  if (condition.entity) condition.entity.logicType = logic;
  return condition;
};

describe('SQL and in-memory filtering select the same tasks', () => {
  // The dates sit on boundaries. trip began yesterday and ends tomorrow, so it counts for today;
  // ended stops exactly at the midnight when today begins, so it is overdue and not today.
  // Expected titles follow the order of this list.
  const tasks = new TaskDatabase([
    { title: 'call', list: INBOX, start: TODAY + 9 * HOUR, priority: 5, assignee: 7, tags: ['kitchen'] },
    { title: 'trip', list: OWN, start: TODAY - DAY, end: TODAY + DAY, tags: ['home', 'a"b'], assignee: 8 },
    { title: 'ended', list: OWN, start: TODAY - DAY, end: TODAY, priority: 3, tags: ['50%'], content: "it's" },
    { title: 'rent', list: TEAM, start: TODAY + 20 * DAY, repeat: 'RRULE:FREQ=MONTHLY', tags: ['500'] },
    { title: 'dream', list: TEAM, repeat: '', assignee: -1, content: 'a_b 100%' },
    { title: 'old note', list: INBOX, kind: 'NOTE', start: TODAY - DAY, priority: 5 },
    { title: 'note', list: OWN, kind: 'NOTE', start: TODAY, content: 'axb' },
  ]);

  // Operators group from the left: (home and priority 5) or no date selects call and dream, while
  // home and (priority 5 or no date) would select call alone. call has only the tag kitchen and
  // matches home as its parent. A priority and overdue both leave out notes, so old note is
  // missing there although its priority is 5 and its date has passed.
  test.each<[string, string, string[]]>([
    ['a day', normal(due('today')), ['call', 'trip', 'note']],
    ['not that day', advanced(due('today', NOT)), ['ended', 'rent', 'dream']],
    ['overdue', normal(due('overdue')), ['ended']],
    ['not overdue', advanced(due('overdue', NOT)), ['call', 'trip', 'rent', 'dream', 'note']],
    ['an open-ended span', normal(due('span(1~)')), ['rent']],
    ['a negated open-ended span', advanced(due('span(1~)', NOT)), ['call', 'trip', 'ended', 'dream', 'note']],
    ['a span with no start', normal(due('span(~0)')), ['call', 'trip', 'ended', 'note']],
    ['a negated span with no start', advanced(due('span(~0)', NOT)), ['rent', 'dream']],
    ['no date', normal(due('nodue')), ['dream']],
    ['any date', normal(due('span(~)')), ['call', 'trip', 'ended', 'rent', 'note']],
    ['a day count beyond the Date range', normal(due('2147483647days')), ['call', 'trip', 'rent', 'note']],
    ['repeating', normal(due('recurring')), ['rent']],
    ['past notes, if the rule selects notes', normal(taskType('note'), due('offset(-1D)')), ['old note']],
    ['a list named like a column', normal(list('SID')), ['trip', 'ended', 'note']],
    ['personal lists', normal(lists(OR, 'team:personal')), ['trip', 'ended', 'note']],
    ['all but personal lists', advanced(lists(NOT, 'team:personal')), ['call', 'rent', 'dream', 'old note']],
    ['a group or a team', normal(lists(OR, 'group:g1', 'team:t1')), ['trip', 'ended', 'rent', 'dream', 'note']],
    ['a tag with its children', normal(tag('home')), ['call', 'trip']],
    ['all of the tags, each with its children', advanced(tag('home,a"b', AND)), ['trip']],
    ['none of the tags', advanced(tag('home,500', NOT)), ['ended', 'dream', 'old note', 'note']],
    ['a tag with a wildcard in it', normal(tag('50%')), ['ended']],
    ['no tag', normal(tag('!tag')), ['dream', 'old note', 'note']],
    ['a priority, which excludes notes', normal(priority('5,3')), ['call', 'ended']],
    ['assigned to me', normal(assignee('me')), ['call']],
    ['assigned to someone else', normal(assignee('other')), ['trip']],
    ['unassigned', normal(assignee('noassignee')), ['ended', 'rent', 'dream', 'old note', 'note']],
    ['a keyword containing a wildcard', normal(keywords('a_b')), ['dream']],
    ['a keyword with extra spaces', normal(keywords(" it's  ")), ['ended']],
    ['a negated keyword', advanced(withLogic(keywords('NOTE'), NOT)), ['call', 'trip', 'ended', 'rent', 'dream']],
    ['two conditions', normal(list('SID'), due('today')), ['trip', 'note']],
    [
      'mixed operators, grouped from the left',
      advanced(tag('home'), and, priority('5'), or, due('nodue')),
      ['call', 'dream'],
    ],
    ['a condition without values', advanced(list(''), and, priority('5'), or, due('nodue')), ['call', 'dream']],
    ['both task types or a tag', advanced(taskType('task,note'), or, tag('home'), and, list('p2')), ['rent', 'dream']],
    ['a legacy rule', 'tag:home AND dueDate:today', ['call', 'trip']],
    ['neither task type', advanced(withLogic(taskType('task,note'), NOT)), []],
  ])('%s', (_, rule, titles) => {
    expect(tasks.filterInMemory(rule)).toEqual(titles);
    expect(tasks.selectTasks(rule)).toEqual(titles);
  });

  test('special characters in user input are matched literally', () => {
    // Each pair of pieces becomes the title, list sid and tag of one task, 100 in all, so a value
    // taken as a wildcard or as part of the SQL can show up as a wrong selection.
    const pieces = ["'", '"', '\\', '%', '_', '?', '--', ')OR(1=1', 'T."TITLE"', '\n'];
    const texts = pieces.flatMap((a) => pieces.map((b) => a + b));
    const typed = new TaskDatabase(texts.map((text) => ({ title: text, list: { sid: text }, tags: [text] })));
    const find = (entity: FilterItemBaseEntity, text: string) => {
      // The value is set directly, so that it reaches the entity without being split or trimmed.
      entity.mValue = [text];
      const rule = advanced(new FilterConditionModel(FilterConditionModel.TYPE_VALID_EXPRESSION, entity));
      expect(typed.selectTasks(rule), rule).toEqual(typed.filterInMemory(rule));
      return typed.selectTasks(rule);
    };
    for (const text of texts) {
      expect(find(new FilterListOrGroupEntity(), text)).toEqual([text]);
      expect(find(new FilterTagEntity(), text)).toEqual([text]);
      // A keyword also matches inside longer titles, so more than one task may be found: two
      // double quotes are also the end of T."TITLE"".
      expect(find(new FilterKeywordsEntity(), text)).toContain(text);
    }
  });

  test('random tasks and rules', () => {
    const random = createRandom(11);
    // The index at the start makes each title unique, so equal titles mean equal tasks.
    const many = new TaskDatabase(Array.from({ length: 300 }, (_, i) => randomTask(random, `${i} `)));
    for (let i = 0; i < 600; i++) {
      const rule = randomRule(random, i % 3 > 0, DUE_VALUES);
      expect(many.selectTasks(rule), rule).toEqual(many.filterInMemory(rule));
    }
  });
});

/** A checklist item is only selected if it matches a date condition, whatever else it matches. */
describe('SQL and in-memory filtering select the same checklist items', () => {
  // The start is 8:00 on the given day. rest is spread last and could replace it.
  const item = (title: string, list: List, days: number, rest: Partial<Task> = {}): Task => ({
    ...{ title, list, isItem: true, start: TODAY + days * DAY + 8 * HOUR, ...rest },
  });
  // undated doesn't use the helper because it must have no start. It is expected in none of the
  // cases, not even for nodue.
  const items = new TaskDatabase([
    item('buy bread', OWN, 0, { tags: ['home'], priority: 5, assignee: 7 }),
    item('buy milk', TEAM, -1, { tags: ['work'] }),
    item('bake', INBOX, 3, { repeat: 'RRULE:FREQ=DAILY' }),
    { title: 'undated', list: OWN, isItem: true, tags: ['home'] },
  ]);

  // buy bread has the tag home, but in "home or overdue" the tag alone isn't enough, so only buy
  // milk is selected. nodue adds no item to a rule, and its negation selects the three that have a
  // date.
  test.each<[string, string, string[]]>([
    ['a day', normal(due('today,nodue')), ['buy bread']],
    ['not that day', advanced(due('today', NOT)), ['buy milk', 'bake']],
    ['a negated "2dayslater"', advanced(due('2dayslater', NOT)), ['buy bread', 'buy milk']],
    ['not without a date', advanced(due('nodue', NOT)), ['buy bread', 'buy milk', 'bake']],
    ['a tag or a day', advanced(tag('home'), or, due('overdue')), ['buy milk']],
    ['one day or another', advanced(due('today'), or, due('overdue')), ['buy bread', 'buy milk']],
    ['a day or no date', advanced(due('today'), or, due('nodue')), ['buy bread']],
    ['a tag, or due or completed on a day', advanced(tag('home'), or, date('overdue')), ['buy milk']],
    [
      'a date condition with two other conditions',
      advanced(tag('home'), and, priority('5'), and, date('today')),
      ['buy bread'],
    ],
    ['notes on a day', advanced(taskType('note'), and, due('today')), []],
    [
      "their task's tag, priority and assignee",
      normal(due('7days'), tag('home'), priority('5'), assignee('me')),
      ['buy bread'],
    ],
    ['any of the keywords', normal(due('span(~)'), keywords('milk bake')), ['buy milk', 'bake']],
    ['personal lists', normal(due('span(~)'), lists(OR, 'team:personal')), ['buy bread']],
    ['only a tag', normal(tag('home')), []],
    ['notes', normal(due('today'), taskType('note')), []],
  ])('%s', (_, rule, titles) => {
    expect(items.filterInMemory(rule)).toEqual(titles);
    expect(items.selectItems(rule, '7')).toEqual(titles);
  });

  test.each(['task', 'note', 'task,note', 'note,task'])('an item counts as a task for the type "%s"', (types) => {
    for (const logic of [OR, NOT]) {
      const type = withLogic(taskType(types), logic);
      // An item is expected if the types include task under OR, or leave it out under NOT. For
      // "note" with NOT both sides are false, so they are equal and the result is buy bread.
      const titles = types.includes('task') === (logic === OR) ? ['buy bread'] : [];
      for (const rule of [advanced(type, and, due('today')), advanced(due('today'), and, type)]) {
        expect(items.filterInMemory(rule), rule).toEqual(titles);
        expect(items.selectItems(rule, '7'), rule).toEqual(titles);
      }
    }
  });

  test('random items and normal rules', () => {
    const random = createRandom(5);
    // Content and end are cleared after randomTask has set them, but the kind stays, so an item
    // can carry the kind NOTE and must still be treated alike on both sides.
    const many = new TaskDatabase(
      Array.from({ length: 300 }, (_, i) => ({
        ...randomTask(random, `${i} `),
        content: undefined,
        end: undefined,
        isItem: true,
      })),
    );
    for (let i = 0; i < 300; i++) {
      const rule = randomRule(
        random,
        false,
        DUE_VALUES.filter((value) => !['nodue', 'recurring', 'someday'].includes(value)),
      );
      expect(many.selectItems(rule, '7'), rule).toEqual(many.filterInMemory(rule));
    }
  });
});

/** Random helpers with a fixed seed, so that failures are reproducible. */
function createRandom(seed: number) {
  // The helpers share one sequence of numbers, so a draw that is added, removed or moved changes
  // the tasks and rules generated after it.
  const below = randomNumbers(seed);
  const pick = <T>(values: readonly T[]): T => values[below(values.length)] as T;
  const some = (values: readonly string[]) => Array.from({ length: 1 + below(2) }, () => pick(values)).join();
  return { below, pick, some };
}
type Random = ReturnType<typeof createRandom>;

/**
 * As a LIKE pattern, a%b would also match a"b, a_b and a\b, so a missing escape shows up as an
 * extra task.
 */
const TAGS = ['home', 'kitchen', 'work', 'a%b', 'a"b', "it's", 'a_b', 'a\\b'];
/**
 * a_b and axb do the same for the single-character wildcard. $& has a special meaning in the
 * replacement text of String.replace.
 */
const WORDS = ['milk', '50%', 'a_b', "it's", 'C:\\dir', '"x"', 'axb', '?', '$&'];
const DUE_VALUES = [
  ...['today', 'tomorrow', 'thisweek', 'nextweek', 'thismonth', 'nodue', 'overdue', 'recurring', 'someday'],
  ...['3days', '2dayslater', '1daysfromtoday', '-2daysfromtoday', 'offset(-1D)', 'offset(1W)', 'offset(-1M)'],
  ...['span(-1~1)', 'span(1~)', 'span(-2~)', 'span(~1)', 'span(~-2)', 'span(~)'],
];

function randomTask({ below, pick }: Random, name: string): Task {
  const kind = pick(['TEXT', 'CHECKLIST', 'NOTE'] as const);
  // About one task in five has no date. The others start within eight days of today, and about two
  // in three of them at midnight, where the boundaries lie.
  const start = below(5) ? TODAY + (below(17) - 8) * DAY + pick([0, 0, 8 * HOUR]) : undefined;
  // Only a dated task that isn't a note can have an end, and about half of those get one.
  const hasDuration = start !== undefined && kind !== 'NOTE' && below(2) > 0;
  return {
    title: name + pick(WORDS),
    content: pick([undefined, ...WORDS]),
    list: pick([INBOX, OWN, TEAM, OTHER]),
    kind,
    start,
    end: hasDuration ? start + pick([8 * HOUR, DAY, 2 * DAY, 5 * DAY]) : undefined,
    repeat: pick([undefined, '', 'RRULE:FREQ=DAILY']),
    tags: below(3) ? [pick(TAGS), pick(TAGS)] : undefined,
    assignee: pick([undefined, -1, 7, 8]),
    priority: pick([0, 1, 3, 5]),
  };
}

/** Builds a rule of up to three conditions, with any logic type that the editor offers for them. */
function randomRule(random: Random, isAdvanced: boolean, dueValues: readonly string[]): string {
  const { below, pick, some } = random;
  const condition = (): FilterConditionModel => {
    const logic = isAdvanced ? pick([OR, NOT]) : OR;
    // The array holds functions and only the chosen one is called, so the others build nothing and
    // use up no random numbers.
    return pick([
      () => due(some(dueValues), logic),
      () => tag(some([...TAGS, '!tag', '*withtags']), isAdvanced ? pick([OR, AND, NOT]) : OR),
      () =>
        lists(logic, `list:${some(['SID', 'p3'])}`, `group:${pick(['g1', 'g2'])}`, `team:${some(['t1', 'personal'])}`),
      () => lists(logic, pick(['list:inbox7,p2', 'team:personal', 'group:g2,g3'])),
      () => priority(some(['0', '1', '3', '5'])),
      () => assignee(some(['me', 'other', 'noassignee', 'anyone', '8'])),
      () => withLogic(keywords(pick(WORDS)), logic),
      () => withLogic(taskType(pick(['task', 'note', 'task,note'])), logic),
    ])();
  };
  const first = condition();
  const more = Array.from({ length: below(3) }, condition);
  if (!isAdvanced) return normal(first, ...more);
  // An advanced rule needs an operator before each further condition, whereas a normal rule takes
  // the conditions alone.
  return advanced(first, ...more.flatMap((next) => [pick([and, or]), next]));
}
