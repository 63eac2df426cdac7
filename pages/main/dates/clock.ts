import type { Workspace } from '../state/Workspace.ts';
import { currentZone, midnightOf, today } from './days.ts';

/** Keeps all-day dates on their days after the computer's time zone has changed. */
export async function moveAllDayDatesToCurrentZone(workspace: Workspace): Promise<void> {
  const days = await workspace.call('getDaysOutsideZone', currentZone());
  if (days.length === 0) return;
  const midnights = days.map((day) => ({ day, midnight: midnightOf(day) }));
  await workspace.call('moveDaysToZone', currentZone(), midnights);
  await workspace.tasks.reload();
}

/** Moves the views on to a new day, if one has begun. */
export function followDay(workspace: Workspace): void {
  if (workspace.today.value === today()) return;
  workspace.today.value = today();
  workspace.invalidate();
}
