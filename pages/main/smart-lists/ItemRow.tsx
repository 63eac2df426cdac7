import { useSelection, useTask, useWorkspace } from '../state/hooks.ts';
import { announceTick, editItem } from '../tasks/actions.ts';
import { RowDate } from '../tasks/TaskRow.tsx';
import { titleOf } from '../tasks/texts.ts';

interface Props {
  taskId: number;
  position: number;
  /** Whether the row's controls are tab stops. */
  isActive: boolean;
}

/** A checklist item with the title of its task. Choosing it opens the task. */
export function ItemRow({ taskId, position, isActive }: Props) {
  const workspace = useWorkspace();
  const task = useTask(taskId);
  const isSelected = useSelection(workspace.selectedTaskId, (selected) => selected === taskId);
  // A removed item leaves the task before the smart list's query has run again.
  const item = task?.items[position];
  if (!task || !item) return null;
  const tabIndex = isActive ? 0 : -1;
  const toggle = () => {
    // Not read from the box: the list has moved the focus first, which can render this row again.
    const isChecked = !item.isChecked;
    announceTick(workspace, item, isChecked);
    void editItem(workspace, taskId, position, { isChecked });
  };
  return (
    <div class={`row item-row ${isSelected ? 'is-selected' : ''} ${item.isChecked ? 'is-completed' : ''}`}>
      <label class="checkbox-slot">
        <input
          type="checkbox"
          class="checkbox"
          data-control="checkbox"
          aria-label={titleOf(item)}
          tabIndex={tabIndex}
          checked={item.isChecked}
          onChange={toggle}
        />
      </label>
      <button
        type="button"
        class="row-main"
        data-control="open"
        tabIndex={tabIndex}
        onClick={() => (workspace.selectedTaskId.value = taskId)}
      >
        <span class="row-title" dir="auto">
          {titleOf(item)}
        </span>
        <span class="row-note" dir="auto">
          {titleOf(task)}
        </span>
        {item.date && <RowDate date={item.date} isDue={!item.isChecked} />}
      </button>
    </div>
  );
}
