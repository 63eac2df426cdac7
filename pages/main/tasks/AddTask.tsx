import type { Task, TaskChanges } from '../../../shell/messages.ts';
import { Icon } from '../components/Icon.tsx';
import { onEnter } from '../components/keys.ts';
import { reportIfNotSaved, showNotSaved } from '../state/failures.ts';
import { useSelection, useWorkspace } from '../state/hooks.ts';
import { addTask } from './actions.ts';
import { texts } from './texts.ts';

export const focusAddTask = () => document.querySelector<HTMLElement>('.add-task input')?.focus();

/** The box for a new task. Its text is kept as a preference, so it survives a change of view and a restart. */
export function AddTask({ defaults, onAdded }: { defaults: () => TaskChanges; onAdded: (task: Task) => void }) {
  const workspace = useWorkspace();
  const draft = useSelection(workspace.preferences, ({ draftTitle = '' }) => draftTitle);
  const currentDraft = () => workspace.preferences.value.draftTitle ?? '';
  const setDraft = async (text: string) => {
    if (!(await workspace.setPreference('draftTitle', text))) showNotSaved(workspace);
  };

  const submit = async () => {
    const title = currentDraft().trim();
    if (title === '') return;
    const adding = addTask(workspace, { ...defaults(), title }).then(onAdded);
    // Emptied without waiting, because a fast typist has already begun the next task.
    void setDraft('');
    if (!(await reportIfNotSaved(workspace, adding))) await setDraft(`${title} ${currentDraft()}`.trim());
  };

  return (
    <label class="add-task">
      <Icon name="plus" />
      <input
        aria-label={texts().addTask}
        placeholder={texts().addTask}
        autocomplete="off"
        dir="auto"
        value={draft}
        onInput={({ currentTarget }) => setDraft(currentTarget.value)}
        onKeyDown={onEnter(submit)}
      />
    </label>
  );
}
