/*
 * Draws one task of a list from nothing but its id. The row looks the task up in the workspace's
 * state and shows a checkbox, a button that opens the task and a delete button. Opening writes the
 * id to the shared `selectedTaskId`, which the row also reads to highlight itself, while deletion
 * is handed to the caller through `onDelete`. `RowDate` sets the task's day against the
 * workspace's current day to choose its styling.
 */
import type { Task, TaskDate } from '../../../shell/messages.ts';
import { Icon } from '../components/Icon.tsx';
import { IconButton } from '../components/IconButton.tsx';
import { localDay } from '../dates/days.ts';
import { formatTaskDate } from '../dates/format.ts';
import { useCell, useSelection, useTask, useWorkspace } from '../state/hooks.ts';
import { RowTags } from './RowTags.tsx';
import { TaskCheckbox } from './TaskCheckbox.tsx';
import { texts, titleOf } from './texts.ts';

interface Props {
  id: number;
  /** Whether the row's controls are tab stops. */
  isActive: boolean;
  onDelete: (task: Task) => void;
}

export function TaskRow({ id, isActive, onDelete }: Props) {
  const { selectedTaskId } = useWorkspace();
  const task = useTask(id);
  // With task 7 selected, row 7 gets true here and row 8 false.
  const isSelected = useSelection(selectedTaskId, (selected) => selected === id);
  // Must stay below the hooks, which have to run in the same order on each render, whether or not
  // the task exists.
  if (!task) return null;
  const t = texts();
  const title = titleOf(task);
  const tabIndex = isActive ? 0 : -1;
  const isCompleted = task.completedTime !== null;
  return (
    <div class={`row ${isSelected ? 'is-selected' : ''} ${isCompleted ? 'is-completed' : ''}`}>
      <TaskCheckbox task={task} label={title} tabIndex={tabIndex} />
      <button
        type="button"
        class="row-main"
        data-control="open"
        tabIndex={tabIndex}
        onClick={() => (selectedTaskId.value = id)}
      >
        <span class="row-title" dir="auto">
          {title}
        </span>
        {task.tags.length > 0 && <RowTags tags={task.tags} />}
        {task.repeatRule && <Icon name="repeat" label={t.repeats} />}
        {task.reminder !== 'off' && <Icon name="bell" label={t.hasReminder} />}
        {task.date && <RowDate date={task.date} isDue={!isCompleted && !task.isNote} />}
      </button>
      <IconButton
        class="row-delete"
        icon="trash"
        label={t.deleteNamed(title)}
        tabIndex={tabIndex}
        onClick={() => onDelete(task)}
      />
    </div>
  );
}

/** `isDue`: the date still calls for action, so it stands out when it is today or has passed. */
export function RowDate({ date, isDue }: { date: TaskDate; isDue: boolean }) {
  const today = useCell(useWorkspace().today);
  const day = localDay(date);
  // Strictly before: a task due today gets `is-today` instead, and a completed task or a note gets
  // neither class.
  const isOverdue = isDue && day < today;
  return (
    <span class={`row-date ${isOverdue ? 'is-overdue' : ''} ${isDue && day === today ? 'is-today' : ''}`}>
      {isOverdue && <span class="visually-hidden">{texts().overdue} </span>}
      {formatTaskDate(date, today)}
    </span>
  );
}
