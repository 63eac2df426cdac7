import { describe, expect, test } from 'vitest';
import { moveAllDayDatesToCurrentZone } from '../../../pages/main/dates/clock.ts';
import { Reminders } from '../../../pages/main/reminders/Reminders.ts';
import { addTask, completeTask, deleteTask, moveTask } from '../../../pages/main/tasks/actions.ts';
import { parseTags } from '../../../pages/main/tasks/tags.ts';
import type { Task } from '../../../shell/messages.ts';
import { date, dayText, openWorkspace } from './openWorkspace.ts';

describe('completing a repeating task', () => {
  test.each<[string, string, Task['repeatFrom'], string, string[]]>([
    ['on the 31st', 'RRULE:FREQ=MONTHLY;BYMONTHDAY=31', '2', '2025-01-31', ['2025-02-28', '2025-03-31']],
    ['with a count', 'RRULE:FREQ=DAILY;COUNT=3', '2', '2025-01-15', ['2025-01-16', '2025-01-17', 'completed']],
    ['with an end', 'RRULE:FREQ=DAILY;UNTIL=20250116', '2', '2025-01-15 23:30', ['2025-01-16', 'completed']],
    ['that is overdue', 'RRULE:FREQ=WEEKLY;BYDAY=MO', '2', '2024-12-02', ['2025-01-20']],
    ['from its due date', 'RRULE:FREQ=WEEKLY;BYDAY=MO', '0', '2024-12-02', ['2024-12-09']],
    ['from its completion', 'RRULE:FREQ=WEEKLY;BYDAY=MO', '1', '2024-12-02', ['2025-01-22']],
    ['on a lunar date', 'LUNAR:FREQ=YEARLY;BYMONTH=8;BYMONTHDAY=15', '2', '2025-10-06', ['2026-09-25', '2027-09-15']],
    ['on chosen dates', 'ERULE:NAME=CUSTOM;BYDATE=20250120,20250301', '2', '2025-01-20', ['2025-03-01', 'completed']],
    [
      'on the forgetting curve',
      'ERULE:NAME=FORGETTINGCURVE;CYCLE=0',
      '2',
      '2025-01-15',
      ['2025-01-16', '2025-01-17', '2025-01-19', '2025-01-22'],
    ],
  ])('%s', async (_, repeatRule, repeatFrom, start, expected) => {
    const { workspace, stored } = await openWorkspace({ timeZone: 'America/Los_Angeles' });
    const { id } = await addTask(workspace, { repeatRule, repeatFrom, date: date(start) });
    for (const next of expected) {
      await completeTask(workspace, id);
      const task = await stored(id);
      expect(task.completedTime === null ? dayText(task.date?.day ?? 0) : 'completed').toBe(next);
    }
  });

  test.each([
    ['America/New_York', '2025-03-08 02:30', ['2025-03-09T07:30Z', '2025-03-10T06:30Z']],
    ['America/Nuuk', '2025-03-28 23:30', ['2025-03-30T01:30Z', '2025-03-31T00:30Z']],
  ])('in %s returns to its own time after the clocks have skipped it', async (zone, start, instants) => {
    const { workspace, stored } = await openWorkspace({ timeZone: 'Asia/Tokyo' });
    const { id } = await addTask(workspace, { repeatRule: 'RRULE:FREQ=DAILY', date: date(start, zone) });
    for (const instant of instants) {
      await completeTask(workspace, id);
      expect((await stored(id)).date).toMatchObject({ instant: Date.parse(instant), timeZone: zone });
    }
  });

  test('moves and unchecks its items, re-arms its reminder and announces the new date', async () => {
    const { workspace, stored } = await openWorkspace();
    const items = [{ title: 'Pack', isChecked: true, date: date('2025-01-14') }];
    const { id } = await addTask(workspace, {
      repeatRule: 'RRULE:FREQ=WEEKLY',
      date: date('2025-01-15'),
      reminder: 'fired',
      items,
    });
    await completeTask(workspace, id);
    expect(await stored(id)).toMatchObject({
      reminder: 'armed',
      items: [{ isChecked: false, date: date('2025-01-21') }],
    });
    expect(workspace.message.value).toEqual({ text: 'Done. Next: Jan 22' });
  });

  test('changes nothing and says so when the next date cannot be calculated', async () => {
    const { workspace, stored } = await openWorkspace();
    const task = await addTask(workspace, {
      repeatRule: 'LUNAR:FREQ=YEARLY;BYMONTH=8;BYMONTHDAY=15',
      date: date('2150-09-01'),
    });
    await completeTask(workspace, task.id);
    expect(await stored(task.id)).toEqual(task);
    expect(workspace.message.value?.isError).toBe(true);
  });
});

test('a rule follows a new day but not a new time, and goes with the date', async () => {
  const { workspace, stored } = await openWorkspace();
  const { id } = await addTask(workspace, {
    repeatRule: 'RRULE:FREQ=MONTHLY;BYMONTHDAY=31',
    date: date('2025-02-28'),
    reminder: 'fired',
  });
  await moveTask(workspace, id, date('2025-02-28 08:00'));
  expect(await stored(id)).toMatchObject({ repeatRule: 'RRULE:FREQ=MONTHLY;BYMONTHDAY=31', reminder: 'armed' });
  await moveTask(workspace, id, date('2025-01-10'));
  expect(await stored(id)).toMatchObject({ repeatRule: 'RRULE:FREQ=MONTHLY;BYMONTHDAY=10', reminder: 'fired' });
  await moveTask(workspace, id, null);
  expect(await stored(id)).toMatchObject({ repeatRule: null, reminder: 'off' });
});

test('in a new time zone all-day dates keep their day, and timed ones their instant', async () => {
  const tokyo = await openWorkspace({ timeZone: 'Asia/Tokyo' });
  const items = [{ title: 'Item', isChecked: false, date: date('2025-02-02') }];
  const allDay = await addTask(tokyo.workspace, { date: date('2025-02-01'), items });
  const timed = await addTask(tokyo.workspace, { date: date('2025-02-01 08:00') });

  const { workspace, stored } = await openWorkspace({ timeZone: 'America/New_York', store: tokyo.store });
  await moveAllDayDatesToCurrentZone(workspace);
  expect(await stored(allDay.id)).toMatchObject({
    date: { instant: Date.parse('2025-02-01T00:00-05:00') },
    items: [{ date: { instant: Date.parse('2025-02-02T00:00-05:00') } }],
  });
  expect(await stored(timed.id)).toEqual(timed);
});

describe('reminders', () => {
  async function setUp(...dates: string[]) {
    const opened = await openWorkspace({ now: '2025-01-15T08:00Z' });
    for (const text of dates) await addTask(opened.workspace, { title: text, date: date(text), reminder: 'armed' });
    const events: string[] = [];
    const reminders = new Reminders(opened.workspace, {
      showNotification: ({ tag, body }) => events.push(`show ${tag}: ${body}`),
      closeNotification: (tag) => events.push(`close ${tag}`),
    });
    const eventsAt = async (time: string) => {
      opened.clock.now = Date.parse(time);
      await reminders.showDue();
      return events.splice(0);
    };
    return { ...opened, reminders, events, eventsAt };
  }

  test('come once, at the time or at 09:00, also when the disk is full', async () => {
    const { eventsAt, store } = await setUp('2025-01-15', '2025-01-15 08:30');
    expect(await eventsAt('2025-01-15T08:29Z')).toEqual([]);
    expect(await eventsAt('2025-01-15T08:30Z')).toEqual(['show 2: 2025-01-15 08:30']);
    store.setWritable(false);
    expect(await eventsAt('2025-01-15T09:00Z')).toEqual(['show 1: 2025-01-15']);
    expect(await eventsAt('2025-01-15T09:01Z')).toEqual([]);
  });

  test('close when their task is moved, deleted or completed; "Complete" needs exactly one', async () => {
    const { workspace, reminders, events, eventsAt, stored } = await setUp('2025-01-15', '2025-01-15', '2025-01-15');
    await eventsAt('2025-01-15T09:00Z');
    await moveTask(workspace, 1, date('2025-01-16'));
    await reminders.completeTheOneShowing();
    await deleteTask(workspace, 2);
    expect((await stored(3)).completedTime).toBeNull();
    await reminders.completeTheOneShowing();
    expect((await stored(3)).completedTime).not.toBeNull();
    expect(events).toEqual(['close 1', 'close 2', 'close 3']);
  });

  test('that were missed in numbers come as one, which stays until the last is dealt with', async () => {
    const { workspace, events, eventsAt } = await setUp('2025-01-16', '2025-01-17', '2025-01-18', '2025-01-19');
    expect(await eventsAt('2025-02-01T00:00Z')).toEqual([
      'show summary-1: 4 reminders: 2025-01-16, 2025-01-17, 2025-01-18, …',
    ]);
    for (const id of [1, 2, 3]) await completeTask(workspace, id);
    expect(events).toEqual([]);
    await completeTask(workspace, 4);
    expect(events).toEqual(['close summary-1']);
  });
});

test.each([
  ['Home, WORK ,home', ['home', 'work']],
  ['#home #deep work', ['home', 'deep work']],
  ['家，工作', ['家', '工作']],
  ['C#, #', ['c#']],
  ['!tag', ['tag']],
])('the tags in "%s"', (text, tags) => expect(parseTags(text)).toEqual(tags));
