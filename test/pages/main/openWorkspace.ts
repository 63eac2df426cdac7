/*
 * Sets up the page's state for tests that need no browser, and turns short date texts into the day
 * numbers and task dates that the code works with.
 */
import { dayOf } from '#core/gregorian.ts';
import { MS_PER_DAY, taskDate } from '../../../pages/main/dates/days.ts';
import { installHost } from '../../../pages/main/host/index.ts';
import { Workspace } from '../../../pages/main/state/Workspace.ts';
import type { Task, TaskDate } from '../../../shell/messages.ts';
import { TestStore } from './TestStore.ts';

/** The page's state on a real store, without a DOM. `clock.now` can be moved. */
export async function openWorkspace({
  now = '2025-01-15T10:00Z',
  timeZone = 'UTC',
  userId = '',
  store = new TestStore(),
} = {}) {
  const clock = { now: Date.parse(now) };
  const workspace = new Workspace(store.call);
  // The host reads the clock through a function, so moving `clock.now` later takes effect without
  // a new host.
  installHost({ timeZone, now: () => clock.now, locale: 'en-US', userId, listsAndTags: workspace });
  await workspace.load();
  /** A task as it is in the database. */
  const stored = async (id: number): Promise<Task> => (await store.call('getTasks', [id]))[0];
  return { workspace, store, clock, stored };
}

/** "2025-01-31" as a day number. */
export function day(text: string): number {
  const [year, month, dayOfMonth] = text.split('-').map(Number);
  return dayOf(year, month, dayOfMonth);
}

/**
 * Day 0 is 1970-01-01. UTC on both ways keeps the machine's time zone out of the result.
 */
export const dayText = (dayNumber: number): string => new Date(dayNumber * MS_PER_DAY).toISOString().slice(0, 10);

/** "2025-01-31" or "2025-01-31 09:30". */
export function date(text: string, timeZone?: string): TaskDate {
  const [dayPart, time] = text.split(' ');
  // "09:30" becomes minute 570. A missing time gives null, but "00:00" gives 0.
  return taskDate(day(dayPart), time ? Number(time.slice(0, 2)) * 60 + Number(time.slice(3)) : null, timeZone);
}
