// What a user can do with a task. Edits go through the task cache, which reports a failed write and retries it; adding
// and deleting reject instead.
import type { Item, Task, TaskChanges, TaskDate } from '../../../shell/messages.ts';
import { now, taskDate } from '../dates/days.ts';
import { formatTaskDate } from '../dates/format.ts';
import { reminderFor } from '../reminders/schedule.ts';
import { advanceRepeat, ruleForNewDate } from '../repeat/series.ts';
import type { Workspace } from '../state/Workspace.ts';
import { texts } from './texts.ts';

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

/** Completes the task, or moves a repeating one on to its next date. */
export async function completeTask(workspace: Workspace, id: number): Promise<void> {
  const task = workspace.tasks.get(id);
  if (!task || task.completedTime !== null) return;
  const next = advanceRepeat(task, now());
  if (next === 'failed') {
    workspace.message.value = { text: texts().noNextDate, isError: true };
  } else if (next === 'ended') {
    await workspace.tasks.edit(id, { completedTime: now() });
  } else if (await workspace.tasks.edit(id, next)) {
    workspace.message.value = { text: texts().nextDate(formatTaskDate(next.date, workspace.today.value)) };
  }
}

export const reopenTask = (workspace: Workspace, id: number) =>
  change(workspace, id, ({ reminder, date }) => ({
    completedTime: null,
    reminder: reminderFor(reminder !== 'off', date),
  }));

/**
 * The repeat rule follows a new day. Without a date there is neither a reminder nor a repeat. If this move is one step
 * of several, `original` is the task before the first, so that the steps in between leave no trace.
 */
export const moveTask = (workspace: Workspace, id: number, date: TaskDate | null, original?: Task) =>
  change(workspace, id, (current) => {
    const task = original ?? current;
    const reminder = reminderFor(task.reminder !== 'off', date);
    if (!date || !task.repeatRule) return { date, reminder, repeatRule: null };
    const repeatRule = date.day === task.date?.day ? task.repeatRule : ruleForNewDate(task.repeatRule, date);
    return { date, reminder, repeatRule };
  });

/** A task without a date gets today's. */
export const setReminder = (workspace: Workspace, id: number, isOn: boolean) =>
  change(workspace, id, (task) => {
    const date = task.date ?? taskDate(workspace.today.value);
    return { date, reminder: reminderFor(isOn, date) };
  });

/** A note has no checkbox, so it can't stay completed. */
export const setIsNote = (workspace: Workspace, id: number, isNote: boolean) =>
  change(workspace, id, () => (isNote ? { isNote, completedTime: null } : { isNote }));

/** Changes the item at a position. The position after the last one adds an item. */
export const editItem = (workspace: Workspace, id: number, position: number, changes: Partial<Item>) =>
  change(workspace, id, ({ items }) => {
    const item = { ...(items[position] ?? { title: '', isChecked: false, date: null }), ...changes };
    return { items: items.toSpliced(position, 1, item) };
  });

export const removeItem = (workspace: Workspace, id: number, position: number) =>
  change(workspace, id, ({ items }) => ({ items: items.toSpliced(position, 1) }));
