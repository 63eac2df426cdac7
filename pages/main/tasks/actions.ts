// What a user can do with a task. Edits go through the task cache, which reports a failed write and retries it; adding
// and deleting reject instead.
import type { Item, Task, TaskChanges, TaskDate } from '../../../shell/messages.ts';
import { now, taskDate } from '../dates/days.ts';
import { formatTaskDate } from '../dates/format.ts';
import { reminderAfter } from '../reminders/schedule.ts';
import { advanceRepeat, ruleForNewDate } from '../repeat/series.ts';
import { texts as smartListTexts } from '../smart-lists/texts.ts';
import type { Workspace } from '../state/Workspace.ts';
import { texts, titleOf } from './texts.ts';

/** Goes into the inbox unless the fields name a list. */
export async function addTask(workspace: Workspace, fields: TaskChanges): Promise<Task> {
  const task = await workspace.call('addTask', fields.listId ?? workspace.inbox.id, fields);
  workspace.tasks.put([task]);
  if (task.tags.length > 0) await workspace.loadTags();
  workspace.invalidate();
  return task;
}

export async function deleteTask(workspace: Workspace, id: number): Promise<void> {
  await workspace.call('deleteTask', id);
  if (workspace.selectedTaskId.value === id) workspace.selectedTaskId.value = null;
  workspace.tasks.removeWhere((task) => task.id === id);
  await workspace.loadTags();
  workspace.invalidate();
}

/** Applies changes that depend on the task's current state. */
async function change(workspace: Workspace, id: number, changesFor: (task: Task) => TaskChanges): Promise<void> {
  const task = workspace.tasks.get(id);
  if (task) await workspace.tasks.edit(id, changesFor(task));
}

/**
 * Like `change`, for edits of the date, the reminder or the completion: it adds the reminder's new state. If this is one
 * step of several, `original` is the task before the first, so that the steps in between have no effect.
 */
export const changeWithReminder = (
  workspace: Workspace,
  id: number,
  changesFor: (task: Task) => TaskChanges,
  original?: Task,
) =>
  change(workspace, id, (current) => {
    const task = original ?? current;
    const changes = changesFor(task);
    return { ...changes, reminder: reminderAfter(task, changes) };
  });

/** In a list a tick moves the focus on, so a screen reader names only the next row. */
export function announceTick(workspace: Workspace, ticked: { title: string }, isCompleted: boolean): void {
  const state = isCompleted ? texts().completed : smartListTexts().open;
  workspace.announcement.value = { text: `${state}: ${titleOf(ticked)}` };
}

/** Completes the task, or moves a repeating one on to its next date. */
export async function completeTask(workspace: Workspace, id: number): Promise<void> {
  const task = workspace.tasks.get(id);
  if (!task || task.completedTime !== null) return;
  const next = advanceRepeat(task, now());
  if (next === 'failed') {
    workspace.message.value = { text: texts().noNextDate, isError: true };
    return;
  }
  announceTick(workspace, task, true);
  if (next === 'ended') {
    await workspace.tasks.edit(id, { completedTime: now() });
  } else if (await workspace.tasks.edit(id, { ...next, reminder: reminderAfter(task, next, true) })) {
    workspace.message.value = { text: texts().nextDate(formatTaskDate(next.date, workspace.today.value)) };
  }
}

export async function reopenTask(workspace: Workspace, id: number): Promise<void> {
  const task = workspace.tasks.get(id);
  if (task) announceTick(workspace, task, false);
  await changeWithReminder(workspace, id, () => ({ completedTime: null }));
}

/** Moving to another day updates the repeat rule to match. Removing the date removes the rule and the reminder. */
export const moveTask = (workspace: Workspace, id: number, date: TaskDate | null, original?: Task) =>
  changeWithReminder(
    workspace,
    id,
    (task) => {
      if (!date || !task.repeatRule) return { date, repeatRule: null };
      const repeatRule = date.day === task.date?.day ? task.repeatRule : ruleForNewDate(task.repeatRule, date);
      return { date, repeatRule };
    },
    original,
  );

/** A task without a date gets today's. */
export const setReminder = (workspace: Workspace, id: number, isOn: boolean) =>
  changeWithReminder(workspace, id, ({ date }) => ({
    date: date ?? taskDate(workspace.today.value),
    reminder: isOn ? 'armed' : 'off',
  }));

/** A note has no checkbox, so it can't stay completed. */
export const setIsNote = (workspace: Workspace, id: number, isNote: boolean) =>
  changeWithReminder(workspace, id, () => (isNote ? { isNote, completedTime: null } : { isNote }));

const BLANK_ITEM: Item = { title: '', isChecked: false, date: null };

/** Changes the item at a position. The position after the last one adds an item. */
export const editItem = (workspace: Workspace, id: number, position: number, changes: Partial<Item>) =>
  change(workspace, id, ({ items }) => {
    const item = { ...(items[position] ?? BLANK_ITEM), ...changes };
    return { items: items.toSpliced(position, 1, item) };
  });

export const insertItem = (workspace: Workspace, id: number, position: number) =>
  change(workspace, id, ({ items }) => ({ items: items.toSpliced(position, 0, BLANK_ITEM) }));

export const removeItem = (workspace: Workspace, id: number, position: number) =>
  change(workspace, id, ({ items }) => ({ items: items.toSpliced(position, 1) }));
