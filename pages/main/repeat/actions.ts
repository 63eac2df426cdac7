import type { Workspace } from '../state/Workspace.ts';
import { changeWithReminder } from '../tasks/actions.ts';
import type { Schedule } from './plan.ts';

/** Saves a rule together with the date that it starts on. */
export const setSchedule = (workspace: Workspace, id: number, schedule: Schedule) =>
  changeWithReminder(workspace, id, () => schedule);
