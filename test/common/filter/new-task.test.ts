/*
 * Checks the values that a new task takes over from the filter it is created in: a date, a
 * priority, a list and tags. Tests build a condition row and read a default from its entity. Dates
 * depend on the host clock, whereas lists and tags are looked up through the static
 * QueryFilterHelper.queryFilterService, which two of the describe blocks fill with small fakes. A
 * test can install a variant of its own after the default one.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import { EntityIdentify } from '#task/constant/records.ts';
import type { FilterDuedateEntity } from '#task/filter/entity/FilterDuedateEntity.ts';
import type { FilterListOrGroupEntity } from '#task/filter/entity/FilterListOrGroupEntity.ts';
import type { FilterPriorityEntity } from '#task/filter/entity/FilterPriorityEntity.ts';
import type { FilterTagEntity } from '#task/filter/entity/FilterTagEntity.ts';
import { FilterProject } from '#task/filter/filterInterface/data/FilterProject.ts';
import { FilterTag } from '#task/filter/filterInterface/data/FilterTag.ts';
import { QueryFilterHelper } from '#task/filter/filterInterface/QueryFilterHelper.ts';
import type { QueryFilterService } from '#task/filter/filterInterface/QueryFilterService.ts';
import { isInbox } from '#task/filter/isInbox.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { AND, due, NOT, OR, row, tag } from './conditions.ts';

const { FILTER_CALENDAR_ID, FILTER_HABIT_ID, PROJECT_ALL_SID } = EntityIdentify;

// A Saturday afternoon; the Sunday after it has 23 hours, and the week begins on Monday.
beforeEach(() => installHost({ timeZone: 'Europe/Berlin', now: Date.UTC(2024, 2, 30, 14), firstDayOfWeek: 2 }));
// The service is static and would otherwise carry one test's fake over to the next.
afterEach(() => {
  QueryFilterHelper.queryFilterService = null;
});

// thisweek and span(-3~5) include today and give today, while a later range gives its first day,
// so nextweek is Monday, 4/1. A closed span in the past gives its last day: span(-5~-3) is 30 - 3,
// or 3/27. With no limit at the start, span(~2) gives day 30 + 2, which is 4/1.
describe('the date of a new task', () => {
  test.each([
    ['today', '3/30'],
    ['thisweek', '3/30'],
    ['overdue', '3/30'],
    ['-3daysfromtoday', '3/30'],
    ['tomorrow', '3/31'],
    ['nextweek', '4/1'],
    ['3dayslater', '4/2'],
    ['nodue', null],
    ['recurring', null],
    ['offset(1M)', '4/1'],
    ['offset(-1W)', '3/30'],
    ['span(~)', '3/30'],
    ['span(2~)', '4/1'],
    ['span(-2~)', '3/30'],
    ['span(~2)', '4/1'],
    ['span(~-2)', '3/30'],
    ['span(-3~5)', '3/30'],
    ['span(-5~-3)', '3/27'],
    // Among several values the highest priority wins, and on a tie the one that sorts later.
    ['tomorrow,today', '3/30'],
    ['tomorrow,span(2~3)', '4/1'],
    ['nextweek,span(~1)', '3/31'],
    ['nextweek,offset(-1D)', '3/29'],
    ['overdue,nodue', null],
  ])('for %s is %s', (values, expected) => {
    const day = (due(values).entity as FilterDuedateEntity).defaultStartDate;
    // Months count from zero, so month 2 prints as 3. An hour other than 0 is appended and makes
    // the comparison fail, and a null day stays null.
    expect(day && `${day.month + 1}/${day.day}${day.hour ? ` ${day.hour}:00` : ''}`).toBe(expected);
  });

  // The second installHost moves the clock on by one day for the same entity, so a stored result
  // would still say 30.
  test('is computed from the current day on each access', () => {
    const entity = due('today,overdue').entity as FilterDuedateEntity;
    expect(entity.defaultStartDate?.day).toBe(30);
    installHost({ timeZone: 'Europe/Berlin', now: Date.UTC(2024, 2, 31, 14) });
    expect(entity.defaultStartDate?.day).toBe(31);
  });

  test('is null for NOT', () => {
    expect((due('today', NOT).entity as FilterDuedateEntity).defaultStartDate).toBeNull();
  });
});

test('the priority of a new task is the highest selected one', () => {
  // The row uses NOT, and the highest value is expected all the same. An empty selection counts as
  // 0.
  const priority = (values: string) => row(3, NOT, `priority:${values}`).entity as FilterPriorityEntity;
  expect(['1,5', '0,3', '0', ''].map((values) => priority(values).defaultPriority)).toEqual([5, 3, 0, 0]);
});

describe('lists', () => {
  const inbox = new FilterProject('inbox1', 1, null, false, -1, true);
  const mine = new FilterProject('mine', 1, 'read', false, 2);
  const shared = new FilterProject('shared', 3, 'write', false, 1);
  const readOnly = new FilterProject('readOnly', 3, 'read', false, 0);
  const closed = new FilterProject('closed', 1, 'write', true, 5);
  const all = [inbox, mine, shared, readOnly, closed];
  // Overrides are spread last and replace single methods. By default an unknown list gives
  // undefined and an unknown group gives null, and the entity has to cope with both.
  const install = (more: Partial<QueryFilterService> = {}) => {
    QueryFilterHelper.queryFilterService = {
      getProjectBySid: (sid: string) => all.find((project) => project.sid === sid),
      getProjectsByProjectGroupSid: (sid: string) => (sid === 'g' ? [shared, mine] : null),
      getProjectsByTeamSid: () => null,
      getAllProjects: () => all,
      getInbox: () => inbox,
      getDefaultAddProject: () => null,
      isCalendarSubscriptionEnabled: () => true,
      ...more,
    } as Partial<QueryFilterService> as QueryFilterService;
  };
  const lists = (logic: number, ...parts: string[]) => row(0, logic, ...parts).entity as FilterListOrGroupEntity;
  beforeEach(() => install());

  // Closed and unknown lists are left out, but mine appears twice, once by its own sid and once
  // through group g. Calendar events come before habits although the condition names them the
  // other way round.
  test('are sorted, with calendar events and habits last', () => {
    const entity = lists(OR, `list:${FILTER_HABIT_ID},${FILTER_CALENDAR_ID},mine,closed,unknown`, 'group:g');
    const sids = entity.getValidProject().map(({ sid }) => sid);
    expect(sids).toEqual(['shared', 'mine', 'mine', FILTER_CALENDAR_ID, FILTER_HABIT_ID]);
  });

  // One usable list is enough for 0, so group g makes up for the closed list. Without one, the
  // status is 1 if a list is named and 2 if there is only the unknown group.
  test.each([
    [0, []],
    [0, ['list:mine,unknown']],
    [1, ['list:closed']],
    [0, ['list:closed', 'group:g']],
    [1, ['list:closed', 'group:x']],
    [2, ['group:x']],
    [0, [`list:${PROJECT_ALL_SID}`]],
    [0, [`list:${FILTER_CALENDAR_ID}`]],
  ])('have the status %d if the condition selects %j', (status, parts) => {
    expect(lists(OR, ...parts).getValidStatus()).toBe(status);
  });

  test('of calendar events are invalid if subscriptions are disabled', () => {
    install({ isCalendarSubscriptionEnabled: () => false });
    expect(lists(OR, `list:${FILTER_CALENDAR_ID}`).getValidStatus()).toBe(1);
  });

  // getDefaultAddProject returns null here, so the choice depends on the lists alone. Under NOT
  // the default has to be a list that the condition doesn't name.
  test.each([
    ['an unshared list in preference to a shared one', OR, ['list:mine,shared'], false, 'mine'],
    ['a writable list if shared lists are allowed', OR, ['list:mine,shared'], true, 'shared'],
    ['the inbox when none is writeable', OR, ['list:readOnly'], false, 'inbox1'],
    ['the inbox when all are closed', OR, ['list:closed'], true, 'inbox1'],
    ['any other list under NOT', NOT, ['list:inbox1'], false, 'mine'],
  ])('the default for a new task is %s', (_, logic, parts, withShare, sid) => {
    expect(lists(logic, ...parts).getDefaultProject(withShare)?.sid).toBe(sid);
  });

  test('the default for a new task is the user’s default list if it matches', () => {
    install({ getDefaultAddProject: () => shared });
    expect([lists(OR, 'list:mine,shared'), lists(OR, 'list:mine')].map((entity) => entity.defaultProject?.sid)).toEqual(
      ['shared', 'mine'],
    );
  });

  test('isInbox recognizes the inbox by its sid prefix', () => {
    expect(['inbox', 'inbox12', 'Inbox', null].map(isInbox)).toEqual([true, true, false, false]);
  });
});

describe('tags', () => {
  const tags = [new FilterTag('home', null, 3), new FilterTag('work', 'Work', 1), new FilterTag('w1', null, 2)];
  const install = (status: string, counts: [FilterTag, number][] = []) => {
    QueryFilterHelper.queryFilterService = {
      getTagByName: (name: string) => tags.find(({ tagName }) => tagName === name),
      getTagsByParent: (names: string[]) => (names.includes('work') ? [tags[2]] : []),
      getTagsByStrings: (names: string[]) => tags.filter(({ tagName }) => names.includes(tagName)),
      getTagsShowListStatus: () => status,
      getAllTags: () => tags,
      getTag2CountSimpleMap: () => new Map(counts),
    } as Partial<QueryFilterService> as QueryFilterService;
  };
  const entity = (values: string, logic: number = OR) => tag(values, logic).entity as FilterTagEntity;
  beforeEach(() => install('Show'));

  // With OR, !tag comes first and case is ignored among the others, so a is before B. With AND,
  // each selected tag keeps a group of its own that holds its children.
  test('include their children and use display names', () => {
    expect(entity('work,x').sortedTagList).toEqual(['Work', 'x', 'w1']);
    expect(entity('x,!tag,B,a').sortedTagList).toEqual(['!tag', 'a', 'B', 'x']);
    expect(entity('work,x', AND).joinedTags).toEqual([['Work', 'w1'], ['x']]);
  });

  // The order written in the condition doesn't decide: home is named first, but Work is expected.
  // NOT offers a tag only when !tag is among the excluded values.
  test.each([
    ['the first selected tag', OR, 'home,work', ['Work']],
    ['the first visible tag for "any tag"', OR, 'x,*withtags', ['Work']],
    ['none for "no tag"', OR, 'home,!tag', []],
    ['all selected tags, without their children', AND, 'work,home', ['Work', 'home']],
    ['none for "no tag" and another', AND, 'home,!tag', []],
    ['any but those excluded', NOT, '!tag,work', ['w1']],
    ['none for NOT', NOT, 'work', []],
  ])('of a new task: %s', (_, logic, values, expected) => {
    expect(entity(values, logic).defaultTagList).toEqual(expected);
  });

  // work has a count of 0 and is passed over, although it is the default in the cases above. The
  // map holds new FilterTag objects, so the result can't depend on their being the same instances
  // as in tags.
  test('of a new task must be in use if the tag list hides unused tags', () => {
    const home = new FilterTag('home', null, 3n);
    install('auto', [
      [new FilterTag('work', 'Work', 1), 0],
      [home, 2],
    ]);
    expect(entity('*withtags').defaultTagList).toEqual(['home']);
  });
});
