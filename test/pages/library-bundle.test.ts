// Calls the library's entry points as a host does: through the global `common` of the minified bundle, in Chromium.
// The other tests import the sources, so only these notice an export or a name that the build has lost.
import { expect, test } from 'vitest';
import type * as library from '../../common/index.ts';
import { useMainPage } from './main/openMain.ts';
import { date } from './main/openWorkspace.ts';

/**
 * Exists only for the type checker. The type import is erased, so a call can't fall back on the
 * sources when the bundle lacks a name.
 */
declare const common: typeof library;

// The main page loads the bundle and installs the host services. Its clock shows 15 January 2025 in Shanghai.
const openMain = useMainPage();

// Runs one rule through three evaluators. "Move" has no date of its own, only its checklist item
// has, so the task queries must skip it and the item query must find it.
test('a smart list is parsed, evaluated in memory and translated to SQL', async () => {
  const { page, store } = await openMain();
  const today = date('2025-01-15');
  await store.call('addTask', 1, { title: 'Buy milk', date: today });
  await store.call('addTask', 1, { title: 'Move', items: [{ title: 'Pack', isChecked: false, date: today }] });
  // The callback runs inside the page and can't see the test's variables. The instant is therefore
  // passed as an argument, and the results are reduced to plain strings and arrays that can be
  // sent back.
  const result = await page.evaluate((midnight) => {
    const { FilterParseUtils, entity, filterInterface, query } = common.com.orvane.task.filter;
    const rule = '{"and":[{"or":["today"],"conditionName":"dueDate","conditionType":1}],"type":1,"version":1}';
    const task = (title: string, start: number | null) =>
      filterInterface.data.FilterData.createTask(title, 'inbox', null, null, start, null, null, [], null, 0, title, '');
    // One rule is passed, so only the first list of the result is taken.
    const [selected] = filterInterface.QueryFilterDataHelper.filterData(
      [task('Buy milk', midnight), task('Move', null)],
      [rule],
    );
    return {
      dates: FilterParseUtils.parse(new entity.Filter('sid', rule)).duedateRules.map(({ rule }) => rule),
      inMemory: selected.map(({ title }) => title),
      taskSql: new query.TaskFilterQuery(rule).generateSql(),
      itemSql: new query.SubtaskFilterQuery(rule, '').generateSql(),
    };
  }, today.instant);
  expect(result).toMatchObject({ dates: ['today'], inMemory: ['Buy milk'] });
  // The generated SQL is judged by the rows it selects from the store, not by its text, so its
  // wording can change freely.
  expect((await store.call('getTaskIdsWhere', result.taskSql, false)).open).toEqual([1]);
  expect(await store.call('getItemsWhere', result.itemSql)).toEqual([[2, 0]]);
});

test('a yearly rule finds the next New Year in each calendar', async () => {
  // Each year is one in which the calendar differs from its closest relative, where it has one.
  const newYears = {
    RRULE: 20260101,
    LUNAR: 20270206,
    KOREAN: 20270207,
    VIETNAM: 20070217,
    HEBCAL: 20250923,
    SHAKA: 20250322,
    PERSIAN: 20250321,
    HIJRI: 20250627,
    KUWAITI: 20250626,
    SAUDI: 20240707,
  };
  const { page } = await openMain();
  const found = await page.evaluate((expected) => {
    const { core, recurrence, task } = common.com.orvane;
    return Object.entries(expected).map(([name, date]) => {
      // The name before the colon selects the calendar in which month 1 and day 1 are counted.
      const rule = new core.date.recurrence.OrvRRule(`${name}:FREQ=YEARLY;COUNT=9;BYMONTH=1;BYMONTHDAY=1`);
      // The search starts on 1 December of the Gregorian year before the expected one. For
      // 20260101 that is 1 December 2025, so a rule that finds no date, or a later New Year,
      // fails.
      const next = recurrence.RecurrenceGenerator.getInstance().occurrenceDateOfRecurrentObject({
        repeatFlag: recurrence.RepeatUtils.setRepeatCount(rule.toOrvaneIcal(), 2),
        startDate: new task.OVCalendar(Math.floor(date / 10_000) - 1, 11, 1, 9, 0, 0),
        timeZoneId: null,
      });
      return [name, next?.dateInt];
    });
  }, newYears);
  expect(Object.fromEntries(found)).toEqual(newYears);
});

test('festivals, solar terms, day labels, feeds and patches', async () => {
  const { page } = await openMain();
  const result = await page.evaluate(() => {
    const { holiday, recurrence, task } = common.com.orvane;
    const { OtherCalendar } = common.net.ridi4z.custom;
    // OVCalendar counts months from 0, so this is 6 October 2025. The solar term and Persian calls
    // below take months from 1.
    const lunar = recurrence.lunar.LunarUtil.solar2Lunar(new task.OVCalendar(2025, 9, 6, 0, 0, 0));
    const event = ['BEGIN:VEVENT', 'UID:1', 'SUMMARY:Tea', 'DTSTART;TZID=Europe/Berlin:20250701T160000', 'END:VEVENT'];
    // iCalendar lines end in CRLF, and the empty last element adds the final one.
    const feed = ['BEGIN:VCALENDAR', 'VERSION:2.0', ...event, 'END:VCALENDAR', ''].join('\r\n');
    const [tea] = common.net.pellago.icalendar.util.CalendarUtils.parseStringToCalendar(feed);
    // The patch is made from a text without the "Please: " prefix, so applying it requires finding
    // the passage at a shifted position.
    const engine = new task.diff.TextDiffEngine();
    return {
      thanksgiving: holiday.HolidayRRules.getModernHolidays()
        .find(({ key }) => key === 'countdown_thanksgiving')
        ?.getDateByYear(2025)?.dateInt,
      solarTerm: recurrence.lunar.SolarTerms.tryGetSolarTerm(2025, 12, 21),
      lunarDate: [lunar.month, lunar.day],
      persianLabel: OtherCalendar.formatCalendar(
        'persian',
        ...OtherCalendar.gregorianToCalendar('persian', 2025, 3, 21),
        'en',
      ),
      event: [tea.title, tea.dueStart?.getTimeInMillis()],
      patched: engine.patchApply(engine.patchMake('Buy milk today', 'Buy oat milk today'), 'Please: Buy milk today'),
    };
  });
  // Tea at 16:00 in Berlin is 14:00 UTC in July. The single true reports that the one patch could
  // be applied.
  expect(result).toEqual({
    thanksgiving: 20251127,
    solarTerm: '冬至',
    lunarDate: [8, 15],
    persianLabel: ['1404', 'Far', '1'],
    event: ['Tea', Date.parse('2025-07-01T14:00Z')],
    patched: ['Please: Buy oat milk today', [true]],
  });
});

test('type names survive minifying', async () => {
  const { page } = await openMain();
  const result = await page.evaluate(() => {
    const { PlainDate, calendar } = common.net.ridi4z;
    try {
      return PlainDate.of(2025, 1, 1).get(calendar.HebrewCalendar.MONTH_OF_YEAR);
    } catch (error) {
      // Converting the error inside the page keeps its own name and message, without what
      // Playwright adds to a rejected evaluation.
      return String(error);
    }
  });
  // Both class names in the message must be the source names, so a build that shortens either one
  // fails here. So does a lookup that returns a value instead of throwing.
  expect(result).toMatch(/^RuleNotFoundException: .* class PlainDate$/);
});
