import { dayAt, midnightOf } from '../dates/days.ts';
import { eventsBetween, type Occurrence } from '../feeds/events.ts';
import { repeatsBetween } from '../repeat/series.ts';
import type { Workspace } from '../state/Workspace.ts';

/** A task on its stored date ("open" or "completed"), or on one of the dates that will follow it ("repeat"). */
export interface TaskEntry {
  kind: 'open' | 'completed' | 'repeat';
  taskId: number;
  /** Epoch milliseconds. */
  start: number;
}

export type Entry = TaskEntry | Occurrence;

/** The entries of each day, by day number: in the order of their times, completed tasks last. */
export type EntriesByDay = ReadonlyMap<number, readonly Entry[]>;

export const isEvent = (entry: Entry): entry is Occurrence => 'event' in entry;

/** Unique within a day, and the same after a task is completed. */
export const keyOf = (entry: Entry): string | number =>
  isEvent(entry) ? entry.key : entry.kind === 'repeat' ? `repeat ${entry.taskId} ${entry.start}` : entry.taskId;

export const taskIdsOf = (entries: readonly Entry[]): number[] =>
  entries.flatMap((entry) => (isEvent(entry) ? [] : entry.taskId));

/** The tasks, repeats and events from `firstDay` to `lastDay`. Loads no task records. */
export async function entriesBetween(workspace: Workspace, firstDay: number, lastDay: number): Promise<EntriesByDay> {
  const [begin, end] = [midnightOf(firstDay), midnightOf(lastDay + 1) - 1];
  const [events, dates, allSeries] = await Promise.all([
    eventsBetween(workspace, firstDay, lastDay, { withContent: false }),
    workspace.call('getTaskDates', begin, end),
    workspace.call('getTaskSeries', end),
  ]);
  const days = new Map<number, Entry[]>();
  for (let day = firstDay; day <= lastDay; day++) days.set(day, []);
  const addTask = (entry: TaskEntry) => days.get(dayAt(entry.start))?.push(entry);

  for (const event of events) {
    const last = Math.min(event.lastDay, lastDay);
    for (let day = Math.max(event.firstDay, firstDay); day <= last; day++) days.get(day)?.push(event);
  }
  for (const [taskId, start, isOpen] of dates) if (isOpen) addTask({ kind: 'open', taskId, start });
  for (const series of allSeries) {
    for (const start of repeatsBetween(series, begin, end)) addTask({ kind: 'repeat', taskId: series.id, start });
  }
  // The sort is stable: at the same time, events come before tasks, and tasks before repeats.
  for (const entries of days.values()) entries.sort((a, b) => a.start - b.start);
  for (const [taskId, start, isOpen] of dates) if (!isOpen) addTask({ kind: 'completed', taskId, start });
  return days;
}

/** Loads the tasks among the first `count` entries of each day. */
export const loadFirstTasks = (workspace: Workspace, days: EntriesByDay, count: number): Promise<void> =>
  workspace.tasks.load([...new Set([...days.values()].flatMap((entries) => taskIdsOf(entries.slice(0, count))))]);
