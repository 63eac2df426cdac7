/*
 * Shows one list with its header, its tasks and at most one dialog, for renaming or deleting it.
 * The store answers with the ids of open and completed tasks, which become the sections of the
 * task list. A task that has just been completed changes section before the store's new answer
 * arrives. The inbox can be neither renamed nor deleted here; it is also the view that
 * `deleteList` switches to.
 */
import { useMemo, useState } from 'preact/hooks';
import type { List } from '../../../shell/messages.ts';
import { DeleteDialog } from '../components/Dialog.tsx';
import { IconButton } from '../components/IconButton.tsx';
import { EmptyState, ViewHeader } from '../components/View.tsx';
import { reportLoadFailure } from '../state/failures.ts';
import { useCell, useQuery, useWorkspace } from '../state/hooks.ts';
import { preloadFirstRows, type Section, TaskList, taskSections } from '../tasks/TaskList.tsx';
import { deleteList } from './actions.ts';
import { ListNameDialog } from './ListNameDialog.tsx';
import { listName, texts } from './texts.ts';

/**
 * One state holds both kinds, so two dialogs can't be open together. The count belongs to the
 * delete dialog, which therefore can't open before the count is known.
 */
type OpenDialog = { kind: 'rename' } | { kind: 'delete'; taskCount: number };

export function ListView({ list }: { list: List }) {
  const workspace = useWorkspace();
  const [dialog, setDialog] = useState<OpenDialog>();
  const sections = useSections(list.id);
  // Counts at the time of the click, so that the warning can state how many tasks would be lost.
  // If the count fails, the failure is reported and no dialog opens.
  const askToDelete = () =>
    workspace.call('countTasksInList', list.id).then(
      // By now the user may be typing in the other dialog.
      (taskCount) => setDialog((open) => open ?? { kind: 'delete', taskCount }),
      (error) => reportLoadFailure(workspace, error),
    );
  const closeDialog = () => setDialog(undefined);
  const t = texts();
  return (
    <>
      <ViewHeader title={listName(list)}>
        {!list.isInbox && (
          <>
            <IconButton icon="edit" label={t.renameList} onClick={() => setDialog({ kind: 'rename' })} />
            <IconButton icon="trash" label={t.deleteList} onClick={askToDelete} />
          </>
        )}
      </ViewHeader>
      <TaskList
        label={listName(list)}
        sections={sections}
        newTaskDefaults={() => ({ listId: list.id })}
        empty={<EmptyState icon={list.isInbox ? 'inbox' : 'list'} text={list.isInbox ? t.emptyInbox : t.emptyList} />}
      />
      {dialog?.kind === 'rename' && <ListNameDialog list={list} onClose={closeDialog} />}
      {dialog?.kind === 'delete' && (
        <DeleteDialog
          title={t.deleteQuestion(list.name)}
          text={t.deleteWarning(dialog.taskCount)}
          onDelete={() => deleteList(workspace, list.id)}
          onClose={closeDialog}
        />
      )}
    </>
  );
}

/**
 * Returns undefined until the first answer has arrived.
 */
function useSections(listId: number): Section[] | undefined {
  const workspace = useWorkspace();
  const ids = useQuery(async () => {
    const answer = await workspace.call('getTaskIdsInList', listId);
    // The ids are held back until the preload has finished.
    await preloadFirstRows(workspace, taskSections(answer));
    return answer;
  }, [listId]);
  // A long list's new order takes a few frames to arrive, so a completed task moves without waiting for it.
  const completedId = useCell(workspace.justCompletedId);
  return useMemo(() => {
    // As soon as a new answer no longer lists the task as open, it is used unchanged. The override
    // thus ends by itself, and the task can't appear twice.
    if (!ids || completedId === null || !ids.open.includes(completedId)) return ids && taskSections(ids);
    // With open tasks 4, 7 and 9, completed task 2 and 7 just completed, this gives 4 and 9 as
    // open, and 7 before 2 as completed.
    return taskSections({
      open: ids.open.filter((id) => id !== completedId),
      completed: [completedId, ...ids.completed],
    });
  }, [ids, completedId]);
}
