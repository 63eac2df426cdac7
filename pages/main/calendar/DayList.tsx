/*
 * Shows the chosen day as a heading followed by a virtual list of its events, tasks and repeats.
 * The heading renders at once, while the rows wait until the entries are defined. Entries carry
 * only task ids, so the list asks for records by index, and the rows look their tasks up by id in
 * the workspace. A delete request travels the other way, from a task row up to the state that
 * opens the dialog.
 */
import { useState } from 'preact/hooks';
import type { Task } from '../../../shell/messages.ts';
import { Icon } from '../components/Icon.tsx';
import { type Rows, VirtualList } from '../components/VirtualList.tsx';
import { formatDay, formatTime } from '../dates/format.ts';
import { EventRow } from '../feeds/EventRow.tsx';
import { reportLoadFailure } from '../state/failures.ts';
import { useTask, useWorkspace } from '../state/hooks.ts';
import { DeleteTaskDialog } from '../tasks/DeleteTaskDialog.tsx';
import { TaskRow } from '../tasks/TaskRow.tsx';
import { titleOf } from '../tasks/texts.ts';
import { dayLabel, type SecondCalendar } from './dayLabels.ts';
import { type Entry, isEvent, keyOf, type TaskEntry, taskIdsOf } from './entries.ts';
import { texts } from './texts.ts';

interface Props {
  day: number;
  /** Undefined while they are loading. */
  entries: readonly Entry[] | undefined;
  secondCalendar: SecondCalendar;
}

/** All entries of the chosen day. */
export function DayList({ day, entries, secondCalendar }: Props) {
  const title = formatDay(day, { weekday: 'long', month: 'long', day: 'numeric' });
  // Null when no second calendar is chosen or the day is outside its range; the heading then shows
  // the Gregorian date alone.
  const label = dayLabel(secondCalendar, day);
  return (
    <div class="chosen-day">
      <h2>
        {title} {label && <bdi>{label.full}</bdi>}
      </h2>
      {entries && <EntryRows label={title} day={day} entries={entries} />}
    </div>
  );
}

function EntryRows({ label, day, entries }: { label: string; day: number; entries: readonly Entry[] }) {
  const workspace = useWorkspace();
  // Kept here and not in the row, so the open dialog doesn't depend on that row staying mounted.
  const [taskToDelete, setTaskToDelete] = useState<Task>();
  const rows: Rows = {
    count: entries.length,
    isFocusable: () => true,
    keyAt: (index) => keyOf(entries[index]),
    render(index, isActive) {
      const entry = entries[index];
      // Events must be ruled out first, since only task entries have a kind. Open and completed
      // tasks both fall through to the last return.
      if (isEvent(entry)) return <EventRow occurrence={entry} isActive={isActive} day={day} />;
      if (entry.kind === 'repeat') return <RepeatRow entry={entry} isActive={isActive} />;
      return <TaskRow id={entry.taskId} isActive={isActive} onDelete={setTaskToDelete} />;
    },
    load(indexes) {
      // Events give no id: indexes of three events and two tasks load two ids.
      const ids = taskIdsOf(indexes.map((index) => entries[index]));
      workspace.tasks.load(ids).catch((error) => reportLoadFailure(workspace, error));
    },
  };
  return (
    <>
      <VirtualList label={label} rows={rows} empty={<p class="soft-text">{texts().emptyDay}</p>} />
      {taskToDelete && <DeleteTaskDialog task={taskToDelete} onClose={() => setTaskToDelete(undefined)} />}
    </>
  );
}

/** Opens its task. It has no checkbox, since only a task's current date can be completed. */
function RepeatRow({ entry, isActive }: { entry: TaskEntry; isActive: boolean }) {
  const { selectedTaskId } = useWorkspace();
  const task = useTask(entry.taskId);
  // The record can still be loading, so the row stays empty until then. This return has to follow
  // both hooks.
  if (!task) return null;
  // The task's own date decides whether a time shows, but the time shown is this repeat's start.
  return (
    <div class="row future-repeat">
      <span class="checkbox-slot" title={texts().futureRepeat}>
        <Icon name="repeat" label={texts().futureRepeat} />
      </span>
      <button
        type="button"
        class="row-main"
        data-control="open"
        tabIndex={isActive ? 0 : -1}
        onClick={() => (selectedTaskId.value = task.id)}
      >
        <span class="row-title" dir="auto">
          {titleOf(task)}
        </span>
        {typeof task.date?.minutes === 'number' && <span class="row-date">{formatTime(entry.start)}</span>}
      </button>
    </div>
  );
}
