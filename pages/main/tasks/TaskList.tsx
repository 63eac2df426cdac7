import type { ComponentChildren } from 'preact';
import { useMemo, useState } from 'preact/hooks';
import type { Task, TaskChanges } from '../../../shell/messages.ts';
import { type Rows, VirtualList } from '../components/VirtualList.tsx';
import { reportLoadFailure } from '../state/failures.ts';
import { useWorkspace } from '../state/hooks.ts';
import type { Workspace } from '../state/Workspace.ts';
import { AddTask } from './AddTask.tsx';
import { DeleteTaskDialog } from './DeleteTaskDialog.tsx';
import { TaskRow } from './TaskRow.tsx';
import { texts } from './texts.ts';

/** Consecutive rows of one kind. A section without rows isn't shown. */
export interface Section {
  heading?: string;
  /** One entry per row: the task that has to be loaded to show it, or null. */
  taskIds: readonly (number | null)[];
  /** For rows that aren't tasks. Keys must be unique in the whole list. */
  custom?: Pick<Rows, 'keyAt' | 'render'>;
}

/** Enough to fill a large screen. */
const FIRST_ROWS = 40;

export const taskSections = ({ open, completed }: { open: number[]; completed: number[] }): Section[] => [
  { taskIds: open },
  { heading: texts().completed, taskIds: completed },
];

/** Loads the tasks of the first screen, so that a view never opens with blank rows. Returns the sections. */
export async function preloadFirstRows(workspace: Workspace, sections: Section[]): Promise<Section[]> {
  const ids = sections.flatMap(({ taskIds }) => taskIds.slice(0, FIRST_ROWS)).slice(0, FIRST_ROWS);
  await workspace.tasks.load(ids.filter((id) => id !== null));
  return sections;
}

interface Props {
  label: string;
  /** Undefined while they are loading. */
  sections: Section[] | undefined;
  newTaskDefaults: () => TaskChanges;
  onTaskAdded?: (task: Task) => void;
  /** Shown instead of a list without rows. */
  empty: ComponentChildren;
}

/** The box for a new task and the rows below it. */
export function TaskList({ label, sections, newTaskDefaults, onTaskAdded, empty }: Props) {
  const workspace = useWorkspace();
  const [taskToDelete, setTaskToDelete] = useState<Task>();
  const [addedId, setAddedId] = useState<number>();
  const layout = useMemo(() => new Layout(sections ?? []), [sections]);
  const addedIndex = useMemo(() => (addedId === undefined ? -1 : layout.indexOfTask(addedId)), [layout, addedId]);

  const rows: Rows = {
    count: layout.count,
    isFocusable: (index) => layout.locate(index).offset >= 0,
    keyAt(index) {
      const { section, offset } = layout.locate(index);
      if (offset < 0) return `heading ${section.heading}`;
      return section.custom?.keyAt(offset) ?? (section.taskIds[offset] as number);
    },
    render(index, isActive) {
      const { section, offset } = layout.locate(index);
      if (offset < 0) return <SectionHeading section={section} />;
      if (section.custom) return section.custom.render(offset, isActive);
      return <TaskRow id={section.taskIds[offset] as number} isActive={isActive} onDelete={setTaskToDelete} />;
    },
    load(indexes) {
      const ids = indexes
        .map((index) => layout.locate(index))
        .flatMap(({ section, offset }) => section.taskIds[offset] ?? []);
      workspace.tasks.load(ids).catch((error) => reportLoadFailure(workspace, error));
    },
  };
  const onAdded = (task: Task) => {
    setAddedId(task.id);
    onTaskAdded?.(task);
  };

  return (
    <>
      <AddTask defaults={newTaskDefaults} onAdded={onAdded} />
      {sections && (
        <VirtualList
          label={label}
          rows={rows}
          reveal={addedIndex < 0 ? undefined : { index: addedIndex, token: addedId }}
          empty={empty}
        />
      )}
      {taskToDelete && <DeleteTaskDialog task={taskToDelete} onClose={() => setTaskToDelete(undefined)} />}
    </>
  );
}

const SectionHeading = ({ section }: { section: Section }) => (
  <h2 class="section-heading">
    {section.heading} <span>{section.taskIds.length}</span>
  </h2>
);

/** Maps the list's row indexes to sections, without an object for each of its rows. */
class Layout {
  readonly count: number = 0;
  /** `start` is the index of the section's first row after its heading. */
  readonly #parts: { section: Section; start: number }[] = [];

  constructor(sections: Section[]) {
    for (const section of sections.filter(({ taskIds }) => taskIds.length > 0)) {
      const start = this.count + (section.heading ? 1 : 0);
      this.#parts.push({ section, start });
      this.count = start + section.taskIds.length;
    }
  }

  /** The offset is -1 for the section's heading. */
  locate(index: number): { section: Section; offset: number } {
    const part = this.#parts.find(({ section, start }) => index < start + section.taskIds.length);
    if (!part) throw new RangeError(`There is no row ${index}.`);
    return { section: part.section, offset: index - part.start };
  }

  indexOfTask(id: number): number {
    const part = this.#parts.find(({ section }) => !section.custom && section.taskIds.includes(id));
    return part ? part.start + part.section.taskIds.indexOf(id) : -1;
  }
}
