/*
 * Shows the selected task and lets the user edit it in place. The selected id in the workspace
 * drives everything: it is loaded, read back as a task and handed to an editor that is mounted
 * anew for each id. The fields display the task itself and keep no draft, so each input goes
 * straight to the workspace's tasks or to an action, and there is no separate save step. Closing
 * the pane just sets the selected id to null.
 */
import { useLayoutEffect, useRef, useState } from 'preact/hooks';
import type { Task, TaskChanges } from '../../../shell/messages.ts';
import { isVisible } from '../components/focus.ts';
import { IconButton } from '../components/IconButton.tsx';
import { onEnter } from '../components/keys.ts';
import { Select } from '../components/Select.tsx';
import { toSingleLine } from '../components/singleLine.ts';
import { EmptyState } from '../components/View.tsx';
import { listName } from '../lists/texts.ts';
import { RepeatField } from '../repeat/RepeatField.tsx';
import { reportLoadFailure } from '../state/failures.ts';
import { useCell, useTask, useWorkspace } from '../state/hooks.ts';
import { setIsNote } from './actions.ts';
import { Checklist } from './Checklist.tsx';
import { DateFields, UnscheduleDialog } from './DateFields.tsx';
import { DeleteTaskDialog } from './DeleteTaskDialog.tsx';
import { Property } from './Property.tsx';
import { TagField } from './TagField.tsx';
import { TaskCheckbox } from './TaskCheckbox.tsx';
import { texts, titleOf } from './texts.ts';

/**
 * In the order in which the priority box offers them. Each value is also the key of its text, so 3
 * shows `priorities[3]`, not the third text. A value added here needs a text under the same key.
 */
export const PRIORITIES = [0, 1, 3, 5] as const;

/** The right-hand column: the selected task's editor, or a hint. */
export function DetailPane() {
  const workspace = useWorkspace();
  const id = useCell(workspace.selectedTaskId);
  // There may be no task although an id is selected, until it has loaded. That is why the hint
  // below depends on `id === null`: a selected task that is still loading leaves the pane blank
  // instead of claiming that nothing is selected.
  const task = useTask(id);
  // Kept here, because the click that leaves the date field may close the task's editor.
  const [taskToUnschedule, setTaskToUnschedule] = useState<Task>();
  // Runs again when another task is selected. Nothing awaits the promise, so a failed load has to
  // be caught and reported here.
  useLayoutEffect(() => {
    if (id !== null) workspace.tasks.load([id]).catch((error) => reportLoadFailure(workspace, error));
  }, [workspace, id]);
  // The key gives each task its own editor. Without it, an open delete dialog and the date fields'
  // remembered task would carry over to the next selection, and the effect on mounting wouldn't
  // run for it.
  return (
    <>
      {task ? (
        <TaskDetail key={task.id} task={task} onUnschedule={() => setTaskToUnschedule(task)} />
      ) : (
        <aside class="detail" aria-label={texts().details}>
          {id === null && <EmptyState icon="checklist" text={texts().nothingSelected} />}
        </aside>
      )}
      {taskToUnschedule && <UnscheduleDialog task={taskToUnschedule} onClose={() => setTaskToUnschedule(undefined)} />}
    </>
  );
}

/**
 * A note hides the repeat rule and the checklist only if it has none, so existing ones stay within
 * reach.
 */
function TaskDetail({ task, onUnschedule }: { task: Task; onUnschedule: () => void }) {
  const workspace = useWorkspace();
  const pane = useRef<HTMLElement>(null);
  const content = useRef<HTMLTextAreaElement>(null);
  const [isDeleting, setIsDeleting] = useState(false);
  const t = texts();
  const edit = (changes: TaskChanges) => workspace.tasks.edit(task.id, changes);
  // The empty dependencies matter: `task` changes with every edit, and listing it would announce
  // the title again at each key press.
  useLayoutEffect(() => {
    workspace.announcement.value = { text: `${t.details}: ${titleOf(task)}` };
    // In a narrow window this pane covers the row that has the focus.
    if (!isVisible(document.activeElement)) pane.current?.focus();
  }, []);

  return (
    <aside ref={pane} class="detail" aria-label={t.details} tabIndex={-1}>
      <div class="detail-heading">
        <TaskCheckbox task={task} label={t.completed} />
        <textarea
          class="detail-title"
          rows={1}
          dir="auto"
          aria-label={t.title}
          placeholder={t.untitled}
          value={task.title}
          onInput={({ currentTarget }) => edit({ title: toSingleLine(currentTarget) })}
          onKeyDown={onEnter(() => content.current?.focus())}
        />
        <IconButton icon="trash" label={t.delete} onClick={() => setIsDeleting(true)} />
        <IconButton icon="close" label={t.close} onClick={() => (workspace.selectedTaskId.value = null)} />
      </div>
      <div class="properties">
        <DateFields task={task} onUnschedule={onUnschedule} />
        {(!task.isNote || task.repeatRule) && <RepeatField task={task} />}
        <Classification task={task} edit={edit} />
      </div>
      <textarea
        ref={content}
        class="detail-text"
        dir="auto"
        aria-label={t.text}
        placeholder={t.textPlaceholder}
        value={task.content}
        onInput={({ currentTarget }) => edit({ content: currentTarget.value })}
      />
      {(!task.isNote || task.items.length > 0) && <Checklist task={task} />}
      {isDeleting && <DeleteTaskDialog task={task} onClose={() => setIsDeleting(false)} />}
    </aside>
  );
}

/** The list, the priority, the tags, and whether it is a task or a note. */
function Classification({ task, edit }: { task: Task; edit: (changes: TaskChanges) => void }) {
  const workspace = useWorkspace();
  const lists = useCell(workspace.lists);
  const t = texts();
  // The kind goes through `setIsNote`, while the list and the priority are plain edits. Hiding the
  // priority of a note doesn't change its value.
  return (
    <>
      <Property icon="list" label={t.list}>
        {(id) => (
          <Select
            id={id}
            value={task.listId}
            options={lists.map((list) => [list.id, listName(list)])}
            onChange={(listId) => edit({ listId })}
          />
        )}
      </Property>
      {!task.isNote && (
        <Property icon="flag" label={t.priority}>
          {(id) => (
            <Select
              id={id}
              value={task.priority}
              options={PRIORITIES.map((priority) => [priority, t.priorities[priority]])}
              onChange={(priority) => edit({ priority })}
            />
          )}
        </Property>
      )}
      <Property icon="tag" label={t.tags}>
        {(id) => <TagField id={id} task={task} />}
      </Property>
      <Property icon="note" label={t.kind}>
        {(id) => (
          <Select
            id={id}
            value={task.isNote ? 'note' : 'task'}
            options={[
              ['task', t.task],
              ['note', t.note],
            ]}
            onChange={(kind) => setIsNote(workspace, task.id, kind === 'note')}
          />
        )}
      </Property>
    </>
  );
}
