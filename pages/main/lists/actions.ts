import type { Workspace } from '../state/Workspace.ts';

/** Creates a list and shows it. */
export async function addList(workspace: Workspace, name: string): Promise<void> {
  const id = await workspace.call('addList', name.trim());
  await workspace.loadLists();
  workspace.showView(`list:${id}`);
}

export async function renameList(workspace: Workspace, id: number, name: string): Promise<void> {
  await workspace.call('renameList', id, name.trim());
  await workspace.loadLists();
}

/** Deletes a list with its tasks and shows the inbox. */
export async function deleteList(workspace: Workspace, id: number): Promise<void> {
  // A task whose move to another list hasn't been saved would otherwise be deleted with this one.
  await workspace.tasks.retryFailedWrites();
  if (workspace.tasks.hasUnsavedMoveToOtherList(id)) throw new Error('A task’s move to another list is not saved.');
  await workspace.call('deleteList', id);
  workspace.tasks.removeWhere(({ listId }) => listId === id);
  workspace.showView(`list:${workspace.inbox.id}`);
  await Promise.all([workspace.loadLists(), workspace.loadTags()]);
  workspace.invalidate();
}
