import type { Filter } from '#task/filter/entity/index.ts';
import type { Task } from '../../../shell/messages.ts';
import { listName } from '../lists/texts.ts';
import type { Workspace } from '../state/Workspace.ts';
import { taskCondition } from './rule.ts';
import { texts } from './texts.ts';

/** Creates a smart list and shows it. */
export async function addSmartList(workspace: Workspace, name: string, rule: string): Promise<void> {
  const id = await workspace.call('addSmartList', name.trim(), rule);
  await workspace.loadSmartLists();
  workspace.showView(`smart:${id}`);
}

export async function updateSmartList(workspace: Workspace, id: number, name: string, rule: string): Promise<void> {
  await workspace.call('updateSmartList', id, name.trim(), rule);
  await workspace.loadSmartLists();
}

/** Deletes a smart list, but none of its tasks, and shows the inbox. */
export async function deleteSmartList(workspace: Workspace, id: number): Promise<void> {
  await workspace.call('deleteSmartList', id);
  workspace.showView(`list:${workspace.inbox.id}`);
  await workspace.loadSmartLists();
}

/** Says where a new task went if the smart list doesn't show it, as with a keyword that isn't in its title. */
export async function explainIfNotShown(workspace: Workspace, filter: Filter, task: Task): Promise<void> {
  if (await workspace.call('taskMeetsCondition', task.id, taskCondition(filter))) return;
  const list = workspace.lists.value.find(({ id }) => id === task.listId) ?? workspace.inbox;
  workspace.message.value = { text: texts().addedElsewhere(listName(list)) };
}
