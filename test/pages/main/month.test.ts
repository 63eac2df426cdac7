/*
 * Exercises the month calendar as plain functions and data, without a browser. The first tests pin
 * down the days of the grid, the keyboard moves and the labels of a second calendar, with the host
 * and the locale set by hand. The later ones put tasks into a store, let entriesBetween spread
 * them over a range of days, and compare the result with a fixed list or with the dates that
 * completing the task leads to.
 */
import { expect, onTestFinished, test } from 'vitest';
import { dayLabel, type SecondCalendar } from '../../../pages/main/calendar/dayLabels.ts';
import { entriesBetween, isEvent, loadFirstTasks } from '../../../pages/main/calendar/entries.ts';
import { gridOf, positionAfterKey } from '../../../pages/main/calendar/grid.ts';
import { formatDay } from '../../../pages/main/dates/format.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { setLocale } from '../../../pages/main/locale.ts';
import { completeTask } from '../../../pages/main/tasks/actions.ts';
import type { TaskChanges } from '../../../shell/messages.ts';
import { calendarText, serveFeed } from './FeedServer.ts';
import { date, day, dayText, openWorkspace } from './openWorkspace.ts';

// The number of weeks is not fixed. February 2026 starts on a Sunday and ends on a Saturday, so
// en-US needs four weeks; counted from Monday it needs five, and August 2025 counted from Saturday
// needs six.
test.each([
  ['en-US', '2026-02-01', '2026-02-01', '2026-02-28'],
  ['en-GB', '2026-02-01', '2026-01-26', '2026-03-01'],
  ['fa-IR', '2025-08-01', '2025-07-26', '2025-09-05'],
])('in %s the grid of %s runs from %s to %s', (locale, month, first, last) => {
  installHost({ locale });
  setLocale('en_US', locale);
  // The locale outlives a test, so its reset is registered before the assertions, which may throw.
  onTestFinished(() => setLocale('en_US', 'en-US'));
  expect(gridOf(day(month))).toEqual({ firstDay: day(first), lastDay: day(last) });
  // Persian and Buddhist years would be others.
  expect(formatDay(day(month), { year: 'numeric', numberingSystem: 'latn' })).toBe(month.slice(0, 4));
});

// January's grid runs from 2024-12-29 to 2025-02-01. An arrow or Home keeps the month while the
// new day is in that grid: ArrowRight to February 1 stays, ArrowDown to February 7 moves on.
// PageDown changes the month in any case and cuts the 31st to February 28.
test.each([
  ['2025-01-31', 'ArrowRight', '2025-01', '2025-02-01'],
  ['2025-01-31', 'ArrowDown', '2025-02', '2025-02-07'],
  ['2025-01-31', 'PageDown', '2025-02', '2025-02-28'],
  ['2025-01-31', 'PageUp', '2024-12', '2024-12-31'],
  ['2025-02-01', 'PageDown', '2025-02', '2025-02-01'],
  ['2025-01-01', 'Home', '2025-01', '2024-12-29'],
])('in January, on %s, %s leads to %s with %s chosen', (from, key, month, to) => {
  installHost({ locale: 'en-US' });
  const position = positionAfterKey({ month: day('2025-01-01'), day: day(from) }, key);
  expect(position).toEqual({ month: day(`${month}-01`), day: day(to) });
});

// The first day of a lunar month is shortened to the name of the month, unless a festival or solar
// term takes its place: 2025-08-23 is 七月初一 but shows 处暑. A date out of the calendar's range, such
// as 2101 in the lunar one, has no label.
test.each<[SecondCalendar, string, string, string | undefined, string | undefined]>([
  ['lunar', 'zh_CN', '2025-01-15', '十六', '腊月十六'],
  ['lunar', 'zh_CN', '2025-10-01', '国庆节', '八月初十 国庆节'],
  ['lunar', 'en_US', '2025-08-07', '立秋', '闰六月十四 立秋'],
  ['lunar', 'zh_CN', '2024-12-31', '腊月', '腊月初一'],
  ['lunar', 'zh_CN', '2025-07-25', '闰六月', '闰六月初一'],
  ['lunar', 'zh_CN', '2025-08-23', '处暑', '七月初一 处暑'],
  ['lunar', 'zh_CN', '2101-06-01', undefined, undefined],
  ['hebcal', 'en_US', '2025-01-30', 'She', '1 She 5785'],
  ['hebcal', 'zh_CN', '2024-02-10', '第一亚达月', '5784年第一亚达月1日'],
  ['hebcal', 'zh_CN', '2025-03-02', '2日', '5785年亚达月2日'],
  ['hijri', 'zh_CN', '2025-02-28', '29日', '1446年8月29日'],
  ['persian', 'zh_CN', '2025-05-23', '2日', '1404年3月2日'],
  ['korean-lunar', 'zh_CN', '2025-07-25', '闰六月', '闰六月初一'],
  ['korean-lunar', 'en_US', '2025-07-26', '2', 'leap 6/2'],
  ['vietnam', 'en_US', '2025-02-28', '1/2', '1/2'],
  ['hijri-saudi', 'en_US', '2200-01-01', undefined, undefined],
])('%s in %s labels %s as %s', (calendar, language, text, short, full) => {
  installHost();
  setLocale(language, 'en-US');
  onTestFinished(() => setLocale('en_US', 'en-US'));
  const label = dayLabel(calendar, day(text));
  expect([label?.short, label?.full]).toEqual([short, full]);
});

const timeZone = 'America/New_York';
const weekly = 'RRULE:FREQ=WEEKLY';

test.each<[string, string, TaskChanges, string[]]>([
  [
    'a series from before the window',
    '2025-02-01',
    { repeatRule: `${weekly};INTERVAL=2`, repeatFrom: '0' },
    ['01', '15', '29'],
  ],
  ['no missed repeats in the default mode', '2025-03-01', { repeatRule: weekly }, ['01', '15', '22', '29']],
  ['a COUNT without its start', '2025-02-22', { repeatRule: `${weekly};COUNT=3`, repeatFrom: '0' }, ['01', '08']],
  ['the last repetition', '2025-03-20', { repeatRule: `${weekly};COUNT=1` }, ['20']],
  ['only the stored date of a repeat from completion', '2025-03-12', { repeatRule: weekly, repeatFrom: '1' }, ['12']],
  ['no repeats of a completed task', '2025-03-12', { repeatRule: weekly, completedTime: 1 }, ['12']],
  ['the window’s last minute', '2025-03-24 23:59', { repeatRule: weekly }, ['24', '31']],
  ['nothing on the day after the window', '2025-03-25', { repeatRule: weekly }, ['25']],
])('March shows %s', async (_, start, fields, expected) => {
  // It is 11:00 on March 10 in New York. A weekly task of March 1 therefore lacks the 8th in the
  // default mode, but still shows its stored date, while repeatFrom '0' keeps missed dates.
  const { workspace, store } = await openWorkspace({ timeZone, now: '2025-03-10T15:00Z' });
  await store.call('addTask', 1, { date: date(start), ...fields });
  const days = await entriesBetween(workspace, day('2025-03-01'), day('2025-03-31'));
  // One item per entry, not per day, so a repeat that is listed twice on a day would fail.
  expect([...days].flatMap(([each, entries]) => entries.map(() => dayText(each).slice(8)))).toEqual(expected);
});

test.each([
  ['the 31st', '2025-01-31', timeZone, 'RRULE:FREQ=MONTHLY;BYMONTHDAY=31'],
  ['a time that falls in a DST gap', '2025-03-08 02:30', timeZone, 'RRULE:FREQ=DAILY;COUNT=4'],
  ['a start in a DST gap', '2025-03-09 02:30', timeZone, 'RRULE:FREQ=DAILY;COUNT=4'],
  ['a task of another zone', '2025-02-01 08:00', 'Asia/Tokyo', 'RRULE:FREQ=MONTHLY;BYMONTHDAY=1'],
  ['a forgetting curve', '2025-02-01', timeZone, 'ERULE:NAME=FORGETTINGCURVE;CYCLE=1'],
  ['a lunar birthday with a leap month', '2025-07-05', timeZone, 'LUNAR:FREQ=YEARLY;BYMONTH=6;BYMONTHDAY=11'],
  ['a festival in a year with its leap month', '2028-05-28', timeZone, 'LUNAR:FREQ=YEARLY;BYMONTH=5;BYMONTHDAY=5'],
])('the repeats of %s are the dates that completing leads to', async (_, start, zone, repeatRule) => {
  const { workspace, store, clock } = await openWorkspace({ timeZone });
  const task = await store.call('addTask', 1, { date: date(start, zone), repeatRule });
  // The window opens a day early because 08:00 on February 1 in Tokyo is 18:00 on January 31 in
  // New York.
  const firstDay = day(start.slice(0, 10)) - 1;
  // A lunar year with a leap month has about 384 days, so 365 would not be enough to show a second
  // yearly date.
  const shown = [...(await entriesBetween(workspace, firstDay, firstDay + 400)).values()].flat().slice(0, 4);
  // With the stored date alone, the loop below would compare no repeat at all.
  expect(shown.length).toBeGreaterThan(1);
  await workspace.tasks.load([task.id]);
  for (const entry of shown) {
    // Instants are compared, not days, so a wrong shift around a DST gap is noticed too.
    expect(entry.start).toBe(workspace.tasks.get(task.id)?.date?.instant);
    // Each task is completed at the moment it is due. A later clock could make the default mode
    // skip dates that the calendar shows.
    clock.now = entry.start;
    await completeTask(workspace, task.id);
  }
});

test('a day is ordered by time with completed tasks last, and only the tasks that fit are loaded', async () => {
  const { workspace, store } = await openWorkspace();
  // The trip lasts 30 days from January 10 and so covers both days of the window.
  const events = ['SUMMARY:Lunch | DTSTART:20250120T120000Z', 'SUMMARY:Trip | DTSTART:20250110 | DURATION:P30D'];
  await workspace.feeds.add((await serveFeed(calendarText(events))).url);
  await store.call('addTask', 1, { date: date('2025-01-20'), completedTime: 1 });
  await store.call('addTask', 1, { date: date('2025-01-20 18:00') });
  // Its stored date is the day before the window, so both days show it as a repeat and not as
  // open.
  await store.call('addTask', 1, { date: date('2025-01-19 09:00'), repeatRule: 'RRULE:FREQ=DAILY' });
  await store.call('addTask', 1, { date: date('2025-01-20') });
  const days = await entriesBetween(workspace, day('2025-01-20'), day('2025-01-21'));
  const names = [...days.values()].map((entries) =>
    entries.map((entry) => (isEvent(entry) ? entry.event.title : `${entry.kind} ${entry.taskId}`)),
  );
  expect(names).toEqual([
    ['Trip', 'open 4', 'repeat 3', 'Lunch', 'open 2', 'completed 1'],
    ['Trip', 'repeat 3'],
  ]);
  // The limit holds for each day: tasks 2 and 1 are the fifth and sixth entries of the 20th and
  // stay unloaded, while 4 and 3 are near the top of a day.
  await loadFirstTasks(workspace, days, 2);
  expect([1, 2, 3, 4].filter((id) => workspace.tasks.get(id))).toEqual([3, 4]);
});
