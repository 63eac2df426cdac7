/*
 * Asks the user to confirm the deletion of a task, with a separate warning when the task has a
 * repeat rule, and hands the task's id to `deleteTask` on confirmation.
 */
import type { Task } from '../../../shell/messages.ts';
import { DeleteDialog } from '../components/Dialog.tsx';
import { useWorkspace } from '../state/hooks.ts';
import { deleteTask } from './actions.ts';
import { texts, titleOf } from './texts.ts';

export function DeleteTaskDialog({ task, onClose }: { task: Task; onClose: () => void }) {
  const workspace = useWorkspace();
  const t = texts();
  return (
    <DeleteDialog
      title={t.deleteQuestion(titleOf(task))}
      text={task.repeatRule ? t.deleteRepeatsWarning : t.deleteWarning}
      onDelete={() => deleteTask(workspace, task.id)}
      onClose={onClose}
    />
  );
}
