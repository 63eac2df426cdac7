import type { Task } from '../../../shell/messages.ts';
import { reminderFor } from '../reminders/schedule.ts';
import type { Workspace } from '../state/Workspace.ts';
import type { Schedule } from './plan.ts';

/** Saves a rule together with the date that it starts on. */
export async function setSchedule(workspace: Workspace, task: Task, schedule: Schedule): Promise<void> {
  const hasMoved = schedule.date.instant !== task.date?.instant;
  const reminder = hasMoved ? { reminder: reminderFor(task.reminder !== 'off', schedule.date) } : {};
  await workspace.tasks.edit(task.id, { ...schedule, ...reminder });
}
