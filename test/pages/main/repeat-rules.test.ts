/*
 * Tests the rules for repeating tasks from the editor's model to the task in the store. A Repeat
 * is normalized, written as a rule text, put into words, and planned into a first date with a
 * preview. The tests check these steps one by one with tables, and then together with random rules
 * whose previews must match what completing the task does. Countdowns use the same rules, so their
 * festivals are compared with the dates that the rules give. Most tests fix the host's clock
 * first, because plans depend on today.
 */
import { afterEach, describe, expect, test } from 'vitest';
import { addFestivalTask, countdownsFrom } from '../../../pages/main/countdowns/countdowns.ts';
import { festivalName } from '../../../pages/main/countdowns/texts.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { setLocale } from '../../../pages/main/locale.ts';
import { setSchedule } from '../../../pages/main/repeat/actions.ts';
import { planRepeat } from '../../../pages/main/repeat/plan.ts';
import { PRESETS, presetOf, presetOn } from '../../../pages/main/repeat/presets.ts';
import {
  type Calendar,
  daysOfMonthOf,
  fromRule,
  inCalendar,
  monthsOf,
  normalize,
  type Repeat,
  repeatOn,
  toRule,
} from '../../../pages/main/repeat/Repeat.ts';
import { describeRepeat } from '../../../pages/main/repeat/sentence.ts';
import { advanceRepeat, ruleForNewDate } from '../../../pages/main/repeat/series.ts';
import { texts } from '../../../pages/main/repeat/texts.ts';
import { addTask, completeTask } from '../../../pages/main/tasks/actions.ts';
import { randomNumbers } from '../../random.ts';
import { date, day, dayText, openWorkspace } from './openWorkspace.ts';

const WEDNESDAY = '2025-01-15';
const useClock = (today = WEDNESDAY) =>
  installHost({ timeZone: 'UTC', now: Date.parse(`${today}T10:00Z`), locale: 'en-US' });
/**
 * The start date supplies what a case leaves out, by default a weekly rule on its weekday.
 * Normalizing comes last, so that it sees the combined values: April with day 31 becomes
 * BYMONTHDAY=30.
 */
const repeatWith = (changes: Partial<Repeat>, start = WEDNESDAY) =>
  normalize({ ...repeatOn(day(start), changes.calendar), ...changes });

/**
 * A plan that cannot be made is a string with the reason. Returning it as it is lets one table
 * hold both dates and refusals.
 */
function previewOf(changes: Partial<Repeat>, start = WEDNESDAY): string {
  const plan = planRepeat(repeatWith(changes, start), date(start));
  return typeof plan === 'string' ? plan : plan.preview.map(({ day }) => dayText(day)).join(' ');
}

// Some tests switch to Chinese, and the locale would stay that way for the tests after them.
afterEach(() => setLocale('en_US', 'en-US'));

// biome-ignore format: one case per line
test.each<[Partial<Repeat>, string, string, string]>([
  [{ kind: 'day', interval: 3, from: '1', skip: 'weekends' }, 'RRULE:FREQ=DAILY;INTERVAL=3;OV_SKIP=WEEKEND', 'Every 3 days, skipping weekends, counted from completion', '每3天，跳过周末，从完成日算起'],
  [{ kind: 'day', skip: 'daysOff', end: 'count', count: 5 }, 'RRULE:FREQ=DAILY;COUNT=5;INTERVAL=1;OV_SKIP=HOLIDAY,WEEKEND', 'Every working day, 5 times left', '每个法定工作日，还剩5次'],
  [{ interval: 2, weekdays: [1, 4], from: '0' }, 'RRULE:FREQ=WEEKLY;WKST=SU;INTERVAL=2;BYDAY=MO,TH', 'Every 2 weeks on Monday and Thursday, including missed dates', '每2周的周一和周四，不跳过错过的日期'],
  [{ weekdays: [1, 2, 3, 4, 5], end: 'until', until: day('2025-06-30') }, 'RRULE:FREQ=WEEKLY;UNTIL=20250630;INTERVAL=1;BYDAY=MO,TU,WE,TH,FR', 'Every weekday, until Jun 30, 2025', '每周一至周五，直到2025年6月30日'],
  [{ kind: 'month', monthDays: [2, 12, 23, -1] }, 'RRULE:FREQ=MONTHLY;INTERVAL=1;BYMONTHDAY=2,12,23,-1', 'Every month on the 2nd, 12th, 23rd, and last day', '每月2日、12日、23日和最后一天'],
  [{ kind: 'month', interval: 3, dayKind: 'lastWorkday', skip: 'weekends' }, 'RRULE:FREQ=MONTHLY;INTERVAL=3;OV_WORKDAY=-1', 'Every 3 months on the last working day', '每3个月的最后一个工作日'],
  [{ kind: 'month', calendar: 'LUNAR', monthDay: 1 }, 'LUNAR:FREQ=MONTHLY;INTERVAL=1;BYMONTHDAY=1', 'Every lunar month on the 1st', '农历每月初一'],
  [{ kind: 'year', month: 5, dayKind: 'weekday', ordinal: 2, weekday: 0 }, 'RRULE:FREQ=YEARLY;INTERVAL=1;BYMONTH=5;BYDAY=2SU', 'Every year on the second Sunday of May', '每年5月第二个周日'],
  [{ kind: 'year', month: 4, monthDay: 31 }, 'RRULE:FREQ=YEARLY;INTERVAL=1;BYMONTH=4;BYMONTHDAY=30', 'Every year on April 30', '每年4月30日'],
  [{ kind: 'year', calendar: 'LUNAR', month: 8, monthDay: 15 }, 'LUNAR:FREQ=YEARLY;INTERVAL=1;BYMONTH=8;BYMONTHDAY=15', 'Every year on lunar 8/15', '每年农历八月十五'],
  [{ kind: 'year', calendar: 'HEBCAL', month: 8, monthDay: 15 }, 'HEBCAL:FREQ=YEARLY;INTERVAL=1;BYMONTH=8;BYMONTHDAY=15', 'Every year on 15 Nisan (Hebrew)', '每年希伯来历尼散月15日'],
  [{ kind: 'year', calendar: 'HIJRI', month: 9, monthDay: -1 }, 'HIJRI:FREQ=YEARLY;INTERVAL=1;BYMONTH=9;BYMONTHDAY=-1', 'Every year on the last day of Ramadan (Islamic)', '每年伊斯兰历9月最后一天'],
  [{ kind: 'dates', dates: [day(WEDNESDAY), day('2025-03-01')], skip: 'holidays', from: '1' }, 'ERULE:NAME=CUSTOM;BYDATE=20250115,20250301;OV_SKIP=HOLIDAY', 'On Jan 15, 2025 and Mar 1, 2025, skipping holidays', '2025年1月15日和2025年3月1日，跳过法定节假日'],
  [{ kind: 'dates', dates: [0, 1, 2, 3].map((offset) => day(WEDNESDAY) + offset) }, 'ERULE:NAME=CUSTOM;BYDATE=20250115,20250116,20250117,20250118', 'On 4 chosen dates, until Jan 18, 2025', '共4个选定日期，至2025年1月18日'],
  [{ kind: 'curve', cycle: 2, skip: 'holidays' }, 'ERULE:NAME=FORGETTINGCURVE;CYCLE=2', 'Along the forgetting curve', '按遗忘曲线'],
])('%j is written and described', (changes, rule, english, chinese) => {
  useClock();
  // Settings that do not fit together vanish from rule and sentence alike: the forgetting curve
  // and the last working day both drop their `skip`.
  const repeat = repeatWith(changes);
  // The English text has to be read before the locale changes, since describeRepeat uses the
  // current one.
  expect([toRule(repeat), describeRepeat(repeat)]).toEqual([rule, english]);
  setLocale('zh_CN', 'zh-CN');
  expect(describeRepeat(repeat)).toBe(chinese);
});

// biome-ignore format: one case per line
test.each<[string, Partial<Repeat>, string, string]>([
  ['keeps a date of the rule, even an overdue one', {}, '2024-12-02', '2024-12-02 2025-01-20 2025-01-27'],
  ['counts the interval from the first date', { interval: 2, weekdays: [1] }, WEDNESDAY, '2025-01-20 2025-02-03 2025-02-17'],
  ['moves an overdue task no earlier than today', { weekdays: [5] }, '2024-12-02', '2025-01-17 2025-01-24 2025-01-31'],
  ['moves back within the month', { kind: 'month', monthDays: [20] }, '2025-03-31', '2025-03-20 2025-04-20 2025-05-20'],
  ['moves on from a skipped date', { kind: 'month', monthDays: [15, 31], skip: 'holidays' }, '2025-01-31', '2025-02-15 2025-02-28 2025-03-15'],
  ['finds a lunar day in the current month', { kind: 'month', calendar: 'LUNAR', monthDay: 20 }, WEDNESDAY, '2025-01-19 2025-02-17 2025-03-19'],
  ['finds the coming birthday after a correction', { kind: 'year', calendar: 'LUNAR', month: 3, monthDay: 3 }, '2025-10-06', '2025-03-31 2026-04-19 2027-04-09'],
  ['keeps a birthday in a leap month', { kind: 'year', calendar: 'LUNAR' }, '2025-07-25', '2025-07-25 2026-07-14 2027-07-04'],
  ['has Passover in Nisan', { kind: 'year', calendar: 'HEBCAL', month: 8, monthDay: 15 }, WEDNESDAY, '2025-04-13 2026-04-02 2027-04-22'],
  ['knows the make-up working days', { kind: 'day', skip: 'daysOff' }, '2025-01-25', '2025-01-26 2025-01-27 2025-02-05'],
  ['starts on the earliest chosen date', { kind: 'dates', dates: [day('2025-01-20'), day('2025-02-05')] }, '2025-01-30', '2025-01-20 2025-02-05'],
  ['counts the first date', { kind: 'day', end: 'count', count: 2 }, WEDNESDAY, '2025-01-15 2025-01-16'],
  ['refuses an empty interval', { interval: Number.NaN }, WEDNESDAY, 'interval'],
  ['refuses a week without days', { weekdays: [] }, WEDNESDAY, 'noDays'],
  ['refuses a count of 0', { end: 'count', count: 0 }, WEDNESDAY, 'count'],
  ['refuses a missing end date', { end: 'until' }, WEDNESDAY, 'noUntil'],
  ['refuses an end before the first date', { weekdays: [5], end: 'until', until: day('2025-01-16') }, WEDNESDAY, 'endsBeforeStart'],
  ['refuses dates that are all skipped', { kind: 'dates', dates: [day('2025-05-01')], skip: 'holidays' }, WEDNESDAY, 'noDates'],
  ['refuses a rule that leaves its calendar', { kind: 'year', calendar: 'SAUDI', interval: 60, end: 'count' }, WEDNESDAY, 'noDates'],
])('the preview %s', (_, changes, start, expected) => {
  // Today is January 15, 2025 in every case. A Monday task of 2024-12-02 keeps its overdue date
  // and goes on with January 20, but if its rule changes to Fridays, it moves to January 17 and
  // not to a Friday in the past.
  useClock();
  expect(previewOf(changes, start)).toBe(expected);
});

test('any rule of the editor opens again as it was made, and completing it gives its preview', async () => {
  const { workspace, stored, clock } = await openWorkspace({ timeZone: 'America/New_York' });
  const random = randomNumbers(14);
  const pick = <Value>(values: readonly Value[]) => values[random(values.length)];
  // Gives one or two values, as both picks may be the same, in ascending order.
  const some = (values: number[]) => [...new Set([pick(values), pick(values)])].sort((a, b) => a - b);
  const keysOf = <Table extends object>(table: Table) => Object.keys(table) as (keyof Table)[];
  // The keys of the text tables serve as the lists of possible values, so a kind or calendar added
  // there is drawn here without a change to the test.
  const [t, now] = [texts(), clock.now];
  for (let round = 0; round < 250; round++) {
    // The walk at the end of a round moves the clock, and each round has to plan from the same
    // today.
    clock.now = now;
    // The starts reach from past to future dates. In New York, 02:30 can fall in a DST gap, and
    // 23:00 is already the next day in UTC.
    const start = date(dayText(day('2024-11-01') + random(500)) + pick(['', ' 02:30', ' 23:00']));
    // RRULE is one of two choices, so it stays frequent however many other calendars there are.
    const calendar = pick<Calendar>(['RRULE', pick(keysOf(t.calendars))]);
    // All fields get values, also those that the drawn kind has no use for. The chosen dates lie
    // after the latest start and the end date is in 2040, so that a plan can be made.
    const draft: Repeat = {
      ...repeatOn(start.day),
      ...inCalendar(calendar, start.day),
      kind: pick([...keysOf(t.kinds), 'month', 'year']),
      interval: pick([1, 1, 2, 7]),
      dayKind: pick(keysOf(t.dayKinds)),
      month: pick(monthsOf(calendar)),
      weekdays: some([0, 1, 2, 3, 4, 5, 6]),
      monthDays: some([1, 15, 29, 30, 31]),
      ordinal: pick([1, 4, -1]),
      dates: some([10, 50, 200].map((offset) => day('2026-10-10') + offset)),
      skip: pick(keysOf(t.skips)),
      end: pick(keysOf(t.endKinds)),
      until: day('2040-01-01'),
      count: 1 + random(4),
      from: pick(['0', '1', '2'] as const),
    };
    // The day is drawn in a second step because the days to choose from depend on the calendar and
    // month of the draft. The last ones are taken, where the lengths of months matter.
    const repeat = normalize({ ...draft, monthDay: pick(daysOfMonthOf(draft).slice(-5)) });
    const rule = toRule(repeat);
    const plan = planRepeat(repeat, start);
    // No draw may be refused. The message names the rule, as the round alone would say little.
    if (typeof plan === 'string') throw new Error(`${rule}: ${plan}`);

    // The planned date is used, not the start, because planning may have moved the task and the
    // rule is read together with the task's date.
    const reopened = fromRule(rule, repeat.from, plan.schedule.date.day) as Repeat;
    // Planning a second time must change nothing: saving a reopened rule without edits keeps the
    // date and the preview.
    expect(planRepeat(reopened, plan.schedule.date), rule).toEqual(plan);
    // The sentences are compared and not the objects, since a rule does not carry the fields that
    // its kind ignores, such as the month of a weekly one.
    expect(describeRepeat(reopened)).toBe(describeRepeat(repeat));
    // Finds gaps in the texts: missing names, a raw -1 in place of "last", and double spaces left
    // by empty parts.
    expect(describeRepeat(repeat)).not.toMatch(/undefined|NaN|-1| {2}/);

    let task = await addTask(workspace, { date: start });
    await setSchedule(workspace, task.id, plan.schedule);
    const walked = [];
    // The task is read from the store before every step. The walk ends after three dates or once
    // the task is completed for good, so a rule with a COUNT of 2 gives two dates.
    while (walked.length < 3 && (task = await stored(task.id)).completedTime === null) {
      walked.push(task.date);
      // The clock moves on to the due time but never back, so an overdue task is completed today
      // and not in the past.
      clock.now = Math.max(clock.now, task.date?.instant ?? 0);
      await completeTask(workspace, task.id);
    }
    // Whole lists are compared, so a preview that goes on after the rule has ended fails as well.
    expect(walked, rule).toEqual(plan.preview);
  }
});

test('a preset is recognised on any date, and a rule that differs from it is not', () => {
  useClock();
  const read = (rule: string, from: Repeat['from'] = '2') =>
    presetOf(fromRule(rule, from, day('2025-02-28')) as Repeat);
  // The rules are made on January 31 but read with February 28, so a preset must not depend on the
  // date it was made for.
  expect(PRESETS.map((preset) => read(toRule(presetOn(preset, day('2025-01-31')))))).toEqual(PRESETS);
  // The same daily rule is no preset when it counts from completion.
  expect(read('RRULE:FREQ=DAILY', '1')).toBeUndefined();
  const others = [
    'DAILY;COUNT=2',
    'WEEKLY;BYDAY=MO,TU',
    'MONTHLY;BYDAY=1MO',
    'MONTHLY;BYMONTHDAY=-1',
    'YEARLY;INTERVAL=2',
  ];
  // Filtering keeps the rules that were wrongly taken for a preset, so a failure shows which ones
  // they are.
  expect(others.filter((body) => read(`RRULE:FREQ=${body}`))).toEqual([]);
});

// A rule stays as it is if the new date can still belong to it. February 28 is where day 31 falls
// in a short month, so 31 is kept, but March 28 is not and turns the rule into day 28. Likewise,
// February 28 is the last Friday, while the 21st is just the third.
test.each([
  ['RRULE:FREQ=MONTHLY;BYMONTHDAY=1,15', '2025-02-02', 'BYMONTHDAY=1,15'],
  ['RRULE:FREQ=MONTHLY;COUNT=1;INTERVAL=5;BYMONTHDAY=31', '2025-02-28', 'COUNT=1;INTERVAL=5;BYMONTHDAY=31'],
  ['RRULE:FREQ=MONTHLY;UNTIL=20250201;BYMONTHDAY=-1', '2025-02-28', 'BYMONTHDAY=-1'],
  ['RRULE:FREQ=MONTHLY;BYMONTHDAY=31;OV_SKIP=WEEKEND', '2026-02-28', 'BYMONTHDAY=31;OV_SKIP=WEEKEND'],
  ['RRULE:FREQ=MONTHLY;BYDAY=-1FR', '2025-02-28', 'BYDAY=-1FR'],
  ['RRULE:FREQ=YEARLY;BYMONTH=2;BYMONTHDAY=29', '2025-02-28', 'BYMONTHDAY=29'],
  ['LUNAR:FREQ=YEARLY;BYMONTH=12;BYMONTHDAY=30', '2025-01-28', 'BYMONTHDAY=30'],
  ['RRULE:FREQ=MONTHLY;BYMONTHDAY=31', '2025-03-28', 'BYMONTHDAY=28'],
  ['RRULE:FREQ=MONTHLY;BYDAY=-1FR', '2025-02-21', 'BYDAY=3FR'],
])('%s, moved to %s, ends with %s', (rule, movedTo, ending) => {
  useClock();
  // Cutting the result to the expected length shows the actual ending in a failure, and leaves the
  // parts before it unchecked.
  expect(ruleForNewDate(rule, date(movedTo)).slice(-ending.length)).toBe(ending);
});

test('a moved working-day rule stays one, and a rule that the editor lacks is not misread', () => {
  useClock();
  const moved = ruleForNewDate('RRULE:FREQ=MONTHLY;OV_WORKDAY=1', date('2025-02-10'));
  expect(fromRule(moved, '2', day('2025-02-10'))?.dayKind).toBe('firstWorkday');
  // An unknown rule gives null. The casts to Repeat in the other tests hold only because their
  // rules are known.
  expect(['RRULE:FREQ=HOURLY', 'nonsense'].map((rule) => fromRule(rule, '2', 0))).toEqual([null, null]);
});

describe('countdowns', () => {
  const listOn = (today: string) => {
    // Host and argument get the same day, so that nothing mixes two todays.
    useClock(today);
    return countdownsFrom(day(today)).map(({ festival, day }) => `${dayText(day)} ${festivalName(festival)}`);
  };

  test('list the 27 festivals from today on, with the end of the last lunar year', () => {
    const list = listOn('2025-01-28');
    expect(list).toHaveLength(27);
    // A festival of today is still listed. Both Little New Year days have just passed, so their
    // next dates come at the end of the list, in February 2026.
    expect(list.slice(0, 2)).toEqual(['2025-01-28 Chinese New Year’s Eve', '2025-01-29 Spring Festival']);
    expect(list.at(-1)).toBe('2026-02-11 Little New Year (south)');
  });

  test('leave out the festivals whose tables have ended', () => {
    // The other 11 of the 27 have no date to show and are dropped, not listed without one.
    expect(listOn('2101-06-01')).toHaveLength(16);
  });

  // The years have the leap months 5 (2028), 7 (2044) and 8 (2052), in which no festival takes place.
  test.each([2027, 2043, 2051])('a task made from a festival in %i lands on its days only', async (year) => {
    const { workspace } = await openWorkspace({ now: `${year}-01-01T10:00Z` });
    const tasks = await Promise.all(
      countdownsFrom(workspace.today.value).map(async (countdown) => ({
        festival: countdown.festival,
        task: await addFestivalTask(workspace, countdown),
      })),
    );
    // `task` is replaced in every step by an advanced copy, hence `let`.
    for (let { festival, task } of tasks) {
      const first = task.date?.day ?? 0;
      useClock(dayText(first));
      // The plan is made once, on the festival's first day, and its preview has to match both
      // later steps.
      const plan = planRepeat(fromRule(festival.rrule, '2', first) as Repeat, date(dayText(first)));
      // Step 0 of the preview is the first date itself, so the comparison starts with 1.
      for (let step = 1; step < 3; step++) {
        // One day later, the current date no longer counts as coming and countdownsFrom gives the
        // next one.
        const tomorrow = (task.date?.day ?? 0) + 1;
        useClock(dayText(tomorrow));
        const expected = countdownsFrom(tomorrow).find((countdown) => countdown.festival === festival)?.day;
        // The new values are laid over a copy and the store stays unchanged. If they held no date,
        // the old one would remain and fail the check below.
        task = { ...task, ...(advanceRepeat(task, Date.parse(dayText(tomorrow))) as object) };
        expect(task.date?.day, festival.key).toBe(expected);
        expect(plan).toHaveProperty(['preview', step, 'day'], expected);
      }
    }
  });

  test('a festival that ends before its next year is completed, despite a leap month in between', () => {
    // May 28, 2028 is the 5th day of the 5th lunar month, and a leap 5th month follows. That month
    // must not count as the next year, so no second date is left before the end of 2028.
    useClock('2028-05-28');
    expect(previewOf({ kind: 'year', calendar: 'LUNAR', end: 'until', until: day('2028-12-31') }, '2028-05-28')).toBe(
      '2028-05-28',
    );
  });
});
