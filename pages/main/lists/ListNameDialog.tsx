import { useLayoutEffect, useRef, useState } from 'preact/hooks';
import type { List } from '../../../shell/messages.ts';
import { Dialog } from '../components/Dialog.tsx';
import { useWorkspace } from '../state/hooks.ts';
import { focusAddTask } from '../tasks/AddTask.tsx';
import { addList, renameList } from './actions.ts';
import { texts } from './texts.ts';

/** Renames the list, or adds one if none is given. */
export function ListNameDialog({ list, onClose }: { list?: List; onClose: () => void }) {
  const workspace = useWorkspace();
  const [name, setName] = useState(list?.name ?? '');
  const input = useRef<HTMLInputElement>(null);
  // Not on focus, which the box also gets when the user comes back from another window.
  useLayoutEffect(() => input.current?.select(), []);
  const t = texts();
  return (
    <Dialog
      title={list ? t.renameList : t.addList}
      submitLabel={list ? t.rename : t.add}
      canSubmit={name.trim() !== ''}
      onSubmit={() => (list ? renameList(workspace, list.id, name) : addList(workspace, name))}
      onSubmitted={list ? undefined : focusAddTask}
      onClose={onClose}
    >
      <label class="labelled">
        {t.name}
        <input ref={input} class="field" value={name} onInput={({ currentTarget }) => setName(currentTarget.value)} />
      </label>
    </Dialog>
  );
}
