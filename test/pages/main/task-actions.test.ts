/*
 * Checks the actions on tasks and lists, and the reminders that depend on them, against a
 * workspace and its store. Results are read back with stored or from recorded events. The store
 * can hold back an answer or refuse writes, which puts edits, fetches and failures in a chosen
 * order. Reminders talk to a host that records what it is asked to show or close, under a clock
 * that the tests set.
 */
import { describe, expect, test } from 'vitest';
import { moveAllDayDatesToCurrentZone } from '../../../pages/main/dates/clock.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { deleteList } from '../../../pages/main/lists/actions.ts';
import { Reminders } from '../../../pages/main/reminders/Reminders.ts';
import { setSchedule } from '../../../pages/main/repeat/actions.ts';
import type { Workspace } from '../../../pages/main/state/Workspace.ts';
import {
  addTask,
  completeTask,
  deleteTask,
  moveTask,
  reopenTask,
  setIsNote,
  setReminder,
} from '../../../pages/main/tasks/actions.ts';
import { parseTags } from '../../../pages/main/tasks/tags.ts';
import type { Task, TaskChanges } from '../../../shell/messages.ts';
import { date, dayText, openWorkspace } from './openWorkspace.ts';

describe('completing a repeating task', () => {
  // With repeatFrom "0" the next date follows the due date, even into the past: 9 December after
  // the 2nd. "2" goes on until the date isn't overdue, which gives Monday, 20 January. "1" counts
  // a week from the completion on Wednesday the 15th and gives the 22nd. A 31st falls on 28
  // February but returns to the 31st in March. The forgetting curve gives 1, 2, 4 and 7 days after
  // its start.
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
    // The same task is completed each time: it moves to its next date, and gets a completedTime
    // once the rule has no date left. The start counts too, so COUNT=3 ends with the third
    // completion.
    for (const next of expected) {
      await completeTask(workspace, id);
      const task = await stored(id);
      expect(task.completedTime === null ? dayText(task.date?.day ?? 0) : 'completed').toBe(next);
    }
  });

  // On 9 March there is no 02:30 in New York, so the task lands on 03:30 (07:30Z) and is back at
  // 02:30 (06:30Z) the day after. In Nuuk the gap reaches midnight: 23:30 on the 29th becomes
  // 00:30 on the 30th, and the next date is 23:30 on that same day. Counting on from the shifted
  // date would miss it.
  test.each([
    ['America/New_York', '2025-03-08 02:30', ['2025-03-09T07:30Z', '2025-03-10T06:30Z']],
    ['America/Nuuk', '2025-03-28 23:30', ['2025-03-30T01:30Z', '2025-03-31T00:30Z']],
  ])('in %s returns to its own time after a DST gap', async (zone, start, instants) => {
    // The workspace is in a third zone, because the zone of the task decides and not that of the
    // user.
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
    // The task moves 7 days to the 22nd, and its item by the same 7 days, from the 14th to the
    // 21st.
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

test('a new day updates the rule but a new time doesn’t, and removing the date removes the rule', async () => {
  const { workspace, stored } = await openWorkspace();
  const { id } = await addTask(workspace, {
    repeatRule: 'RRULE:FREQ=MONTHLY;BYMONTHDAY=31',
    date: date('2025-02-28'),
    reminder: 'fired',
  });
  // The 28th stands in for a 31st that February doesn't have. A new time on that day must not turn
  // the rule into BYMONTHDAY=28, or later months would lose their 31st.
  await moveTask(workspace, id, date('2025-02-28 08:00'));
  expect(await stored(id)).toMatchObject({ repeatRule: 'RRULE:FREQ=MONTHLY;BYMONTHDAY=31', reminder: 'armed' });
  // The 10th is before today, so the reminder counts as fired instead of coming for a time that
  // has passed.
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

  // Midnight of 1 February in Tokyo is 10:00 on 31 January in New York, so an all-day date that
  // isn't moved would show a day early.
  const { workspace, stored } = await openWorkspace({ timeZone: 'America/New_York', store: tokyo.store });
  await moveAllDayDatesToCurrentZone(workspace);
  expect(await stored(allDay.id)).toMatchObject({
    date: { instant: Date.parse('2025-02-01T00:00-05:00') },
    items: [{ date: { instant: Date.parse('2025-02-02T00:00-05:00') } }],
  });
  expect(await stored(timed.id)).toEqual(timed);
});

test('a fetch that was answered before an edit doesn’t undo it, and a saved tag is offered', async () => {
  const { workspace, store } = await openWorkspace();
  const { id } = await addTask(workspace, {});
  const confirm = store.hold('updateTask');
  // The fetch starts before the edit, so its answer lacks the tag. While the save is held back,
  // the edit must win over that answer.
  const [fetching, saving] = [workspace.tasks.reload(), workspace.tasks.edit(id, { tags: ['home'] })];
  await fetching;
  expect(workspace.tasks.get(id)?.tags).toEqual(['home']);
  confirm();
  await saving;
  await expect.poll(() => workspace.tags.value).toEqual(['home']);
});

test('an edit that fails is saved later, even if its answer comes before that of an earlier edit', async () => {
  const { workspace, store, stored } = await openWorkspace();
  const { tasks } = workspace;
  const { id } = await addTask(workspace, {});
  // This holds back one answer: the second edit fails while the first still waits. The late
  // success of the first must not clear that failure, since the newer title isn't stored yet.
  const confirm = store.hold('updateTask');
  const first = tasks.edit(id, { title: 'Call' });
  store.setWritable(false);
  expect(await tasks.edit(id, { title: 'Call Jo' })).toBe(false);
  confirm();
  expect(await first).toBe(true);
  expect(tasks.hasFailedWrites.value).toBe(true);
  store.setWritable(true);
  await workspace.retryFailedWrites();
  expect([(await stored(id)).title, tasks.hasFailedWrites.value]).toEqual(['Call Jo', false]);
});

test('a list isn’t deleted while a task’s move out of it is not saved', async () => {
  const { workspace, store, stored } = await openWorkspace();
  const listId = await store.call('addList', 'Old');
  const { id } = await addTask(workspace, { listId });
  const { database } = store.store;
  // The trigger refuses updates of tasks but not the deletion of a list, which would happen while
  // the store still has the task in it. Once the trigger is gone, deleteList saves the waiting
  // move itself.
  database.run("CREATE TRIGGER refuse BEFORE UPDATE ON task BEGIN SELECT RAISE(FAIL, 'full'); END");
  await workspace.tasks.edit(id, { listId: 1 });
  await expect(deleteList(workspace, listId)).rejects.toThrow('not saved');
  database.run('DROP TRIGGER refuse');
  await deleteList(workspace, listId);
  expect((await stored(id)).listId).toBe(1);
});

describe('reminders', () => {
  // Adds an armed task for each text, with ids from 1 and the text as title. eventsAt sets the
  // clock, runs the check and empties the array, so events holds what came after the last call.
  // The returned reminders is the first instance even after a restart, while eventsAt uses the
  // current one.
  async function setUp(...dates: string[]) {
    const opened = await openWorkspace({ now: '2025-01-15T08:00Z' });
    for (const text of dates) await addTask(opened.workspace, { title: text, date: date(text), reminder: 'armed' });
    const events: string[] = [];
    /** `answer` tells whether the desktop has shown a notification. */
    const service = { answer: Promise.resolve(true) };
    const start = () =>
      new Reminders(opened.workspace, {
        showNotification({ tag, body }) {
          events.push(`show ${tag}: ${body}`);
          return service.answer;
        },
        closeNotification: (tag) => events.push(`close ${tag}`),
      });
    let reminders = start();
    const restart = () => void (reminders = start());
    const eventsAt = async (time: string) => {
      opened.clock.now = Date.parse(time);
      await reminders.showDue();
      return events.splice(0);
    };
    return { ...opened, reminders, restart, service, events, eventsAt };
  }

  test('come once, at the time or at 09:00, also when the disk is full', async () => {
    const { eventsAt, store } = await setUp('2025-01-15', '2025-01-15 08:30');
    expect(await eventsAt('2025-01-15T08:29Z')).toEqual([]);
    expect(await eventsAt('2025-01-15T08:30Z')).toEqual(['show 2: 2025-01-15 08:30']);
    // The store can't record that the reminder has fired, so the running instance has to remember
    // it, or it would come again at 09:01.
    store.setWritable(false);
    expect(await eventsAt('2025-01-15T09:00Z')).toEqual(['show 1: 2025-01-15']);
    expect(await eventsAt('2025-01-15T09:01Z')).toEqual([]);
  });

  test('stay armed until the desktop has shown them, without running a query of the views', async () => {
    const { workspace, service, eventsAt, stored } = await setUp('2025-01-15');
    const revisions = () => [workspace.revision.value, workspace.textRevision.value];
    const before = revisions();
    service.answer = Promise.resolve(false);
    await eventsAt('2025-01-15T09:00Z');
    expect((await stored(1)).reminder).toBe('armed');
    service.answer = Promise.resolve(true);
    expect(await eventsAt('2025-01-15T09:01Z')).toEqual(['show 1: 2025-01-15']);
    expect([(await stored(1)).reminder, revisions()]).toEqual(['fired', before]);
  });

  test('that came early because the clock was ahead come again at their time', async () => {
    const { workspace, eventsAt, restart } = await setUp('2025-01-15', '2025-01-15 10:00', '2025-01-15 11:00');
    await eventsAt('2025-01-15T12:00Z');
    await completeTask(workspace, 3);
    // At 08:00 the two open ones aren't due yet, so they are closed and will come again. "close 3"
    // is left in the array from completing that task.
    expect(await eventsAt('2025-01-15T08:00Z')).toEqual(['close 3', 'close 1', 'close 2']);
    expect(await eventsAt('2025-01-15T09:00Z')).toEqual(['show 1: 2025-01-15']);
    expect(await eventsAt('2025-01-15T10:00Z')).toEqual(['show 2: 2025-01-15 10:00']);

    // A correction by some seconds repeats nothing, also while the program isn't running.
    expect(await eventsAt('2025-01-15T09:59:50Z')).toEqual([]);
    restart();
    expect(await eventsAt('2025-01-15T09:59:55Z')).toEqual([]);
    expect(await eventsAt('2025-01-15T10:01Z')).toEqual([]);
    restart();
    // Half an hour back is more than a small correction, so the reminder of 10:00 becomes due
    // again. The new instance hasn't shown it and closes nothing.
    expect(await eventsAt('2025-01-15T09:30Z')).toEqual([]);
    expect(await eventsAt('2025-01-15T10:00Z')).toEqual(['show 2: 2025-01-15 10:00']);
  });

  test('are sent once to a slow desktop, and one whose task has moved meanwhile stays armed', async () => {
    const { workspace, service, events, eventsAt, stored } = await setUp('2025-01-15');
    let answer = (_: boolean) => {};
    service.answer = new Promise((resolve) => (answer = resolve));
    const first = eventsAt('2025-01-15T09:00Z');
    await expect.poll(() => events).toHaveLength(1);
    // The first call still waits for the desktop. The second takes the event of the first out of
    // the shared array, so a single "show" proves that nothing was sent twice.
    expect(await eventsAt('2025-01-15T09:01Z')).toEqual(['show 1: 2025-01-15']);
    await moveTask(workspace, 1, date('2025-01-16'));
    // The late answer must not mark the task as fired, since its new day is still to come.
    answer(true);
    expect([await first, (await stored(1)).reminder]).toEqual([['close 1'], 'armed']);
  });

  const daily = { repeatRule: 'RRULE:FREQ=DAILY', repeatFrom: '2' } as const;
  const complete = (workspace: Workspace) => completeTask(workspace, 1);

  // The clock says 15 January, 10:00.
  // biome-ignore format: one case per line
  test.each<[string, string, TaskChanges, (workspace: Workspace) => Promise<void>, Task['reminder']]>([
    ['a repeat moves on to earlier today', '2025-01-14 09:55', { ...daily, reminder: 'fired' }, complete, 'armed'],
    ['a repeat moves on to yesterday', '2025-01-13 09:55', { ...daily, repeatFrom: '0', reminder: 'fired' }, complete, 'fired'],
    ['it is switched on too late', '2025-01-15', {}, (workspace) => setReminder(workspace, 1, true), 'fired'],
    ['an old task is reopened', '2024-10-01', { reminder: 'armed', completedTime: 1 }, (workspace) => reopenTask(workspace, 1), 'fired'],
    ['an old task becomes a note', '2024-10-01', { reminder: 'armed', completedTime: 1 }, (workspace) => setIsNote(workspace, 1, true), 'fired'],
    ['an open task with a waiting one becomes a note', '2025-01-15', { reminder: 'armed' }, (workspace) => setIsNote(workspace, 1, true), 'armed'],
    ['a new rule moves the date', '2025-01-15', { reminder: 'fired' }, (workspace) => setSchedule(workspace, 1, { ...daily, date: date('2025-01-20') }), 'armed'],
  ])('have the right state after %s', async (_, start, fields, act, expected) => {
    // At 10:00, a repeat that lands on 09:55 today is armed and comes a little late, but one that
    // lands on yesterday counts as fired. An all-day reminder is due at 09:00, so switching it on
    // now is too late, while one that was already waiting stays armed when its task becomes a
    // note.
    const { workspace, stored } = await openWorkspace();
    await addTask(workspace, { date: date(start), ...fields });
    await act(workspace);
    expect((await stored(1)).reminder).toBe(expected);
  });

  test('close when their list is deleted', async () => {
    const { workspace, store, events, eventsAt } = await setUp('2025-01-15');
    const listId = await store.call('addList', 'Home');
    await workspace.tasks.edit(1, { listId });
    await eventsAt('2025-01-15T09:00Z');
    await deleteList(workspace, listId);
    expect(events).toEqual(['close 1']);
  });

  test('close when their task is moved, deleted or completed; "Complete" needs exactly one', async () => {
    const { workspace, reminders, events, eventsAt, stored } = await setUp('2025-01-15', '2025-01-15', '2025-01-15');
    await eventsAt('2025-01-15T09:00Z');
    await moveTask(workspace, 1, date('2025-01-16'));
    // Two notifications are showing, so this completes nothing. Once task 2 is deleted, the same
    // call completes task 3.
    await reminders.completeTheOneShowing();
    await deleteTask(workspace, 2);
    expect((await stored(3)).completedTime).toBeNull();
    await reminders.completeTheOneShowing();
    expect((await stored(3)).completedTime).not.toBeNull();
    expect(events).toEqual(['close 1', 'close 2', 'close 3']);
  });

  test('stay on the screen in a new time zone, and close when their task is moved or completed there', async () => {
    const { workspace, clock, events, eventsAt } = await setUp('2025-01-15', '2025-01-15', '2025-01-15 08:30');
    await eventsAt('2025-01-15T09:00Z');
    // All-day reminders come at 09:00 as well, so the time stays the same and nothing is closed.
    await moveTask(workspace, 2, date('2025-01-15 09:00'));
    // In New York 09:00 is 14:00Z, so the all-day reminders lie ahead again, yet they must be
    // neither closed nor repeated.
    installHost({ timeZone: 'America/New_York', now: () => clock.now });
    await moveAllDayDatesToCurrentZone(workspace);
    expect(await eventsAt('2025-01-15T09:01Z')).toEqual([]);
    await moveTask(workspace, 1, date('2025-01-16'));
    await completeTask(workspace, 2);
    // The same text names another instant in the new zone, 13:30Z instead of 08:30Z, so this
    // counts as a move.
    await moveTask(workspace, 3, date('2025-01-15 08:30'));
    expect(events).toEqual(['close 1', 'close 2', 'close 3']);
  });

  test('that were missed in numbers come as one, which stays until the last is dealt with', async () => {
    const { workspace, events, eventsAt } = await setUp('2025-01-16', '2025-01-17', '2025-01-18', '2025-01-19');
    expect(await eventsAt('2025-02-01T00:00Z')).toEqual([
      'show summary-1: 4 reminders: 2025-01-16, 2025-01-17, 2025-01-18, …',
    ]);
    // The notification names three of its four tasks, but it stands for the fourth too and must
    // outlast these completions.
    for (const id of [1, 2, 3]) await completeTask(workspace, id);
    expect(events).toEqual([]);
    await completeTask(workspace, 4);
    expect(events).toEqual(['close summary-1']);
  });
});

// Commas, also the Chinese ones, separate tags, and a tag that starts with "#" can contain spaces
// up to the next "#". The "#" in "c#" stays. A leading "!" is dropped, which keeps the "!tag" of a
// rule from being a tag's name. The spellings of "İ" become one plain "i"; toLowerCase alone would
// leave a combining dot and make two tags.
test.each([
  ['Home, WORK ,home', ['home', 'work']],
  ['#home #deep work', ['home', 'deep work']],
  ['家，工作、#购物', ['家', '工作', '购物']],
  ['C#, #', ['c#']],
  ['!tag', ['tag']],
  ['new  york', ['new york']],
  ['İş, iş, I\u0307ş', ['iş']],
])('the tags in "%s"', (text, tags) => expect(parseTags(text)).toEqual(tags));
