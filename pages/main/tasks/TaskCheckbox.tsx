import type { Task } from '../../../shell/messages.ts';
import { Icon } from '../components/Icon.tsx';
import { useWorkspace } from '../state/hooks.ts';
import { completeTask, reopenTask } from './actions.ts';
import { texts } from './texts.ts';

/** Completes or reopens the task, and shows its priority by colour. A note gets an icon instead. */
export function TaskCheckbox({ task, label, tabIndex }: { task: Task; label: string; tabIndex?: number }) {
  const workspace = useWorkspace();
  const isCompleted = task.completedTime !== null;
  const toggle = ({ currentTarget }: { currentTarget: HTMLInputElement }) => {
    // A repeating task stays open, and if its next date can't be calculated nothing renders again.
    currentTarget.checked = isCompleted;
    void (isCompleted ? reopenTask : completeTask)(workspace, task.id);
  };
  return task.isNote ? (
    <span class="checkbox-slot">
      <Icon name="note" label={texts().note} />
    </span>
  ) : (
    <label class="checkbox-slot">
      <input
        type="checkbox"
        class="checkbox"
        data-control="checkbox"
        data-priority={task.priority}
        aria-label={label}
        aria-description={task.priority > 0 ? `${texts().priority}: ${texts().priorities[task.priority]}` : undefined}
        tabIndex={tabIndex}
        checked={isCompleted}
        onChange={toggle}
      />
    </label>
  );
}
