/*
 * Shows one smart list: its header, the rows that its rule selects, and the dialogs for editing
 * and deleting it. The stored rule is parsed into either a filter or the name of a problem, and
 * that name picks the message shown instead of the rows. With a filter, tasks and checklist items
 * come from one query and feed events from another, and the answers are joined into the sections
 * of a single task list.
 */
import { useMemo, useState } from 'preact/hooks';
import type { Filter } from '#task/filter/entity/index.ts';
import type { SmartList } from '../../../shell/messages.ts';
import { DeleteDialog } from '../components/Dialog.tsx';
import { IconButton } from '../components/IconButton.tsx';
import { EmptyState, ViewHeader } from '../components/View.tsx';
import { currentZone } from '../dates/days.ts';
import { EventRow } from '../feeds/EventRow.tsx';
import type { Occurrence } from '../feeds/events.ts';
import { texts as listTexts } from '../lists/texts.ts';
import { reportLoadFailure } from '../state/failures.ts';
import { useAnswer, useCell, useQuery, useWorkspace } from '../state/hooks.ts';
import { preloadFirstRows, type Section, TaskList, taskSections } from '../tasks/TaskList.tsx';
import { deleteSmartList, explainIfNotShown } from './actions.ts';
import { ItemRow } from './ItemRow.tsx';
import { newTaskDefaults, parseRule, selectEvents, selectTasksAndItems } from './rule.ts';
import { SmartListDialog } from './SmartListDialog.tsx';
import { texts } from './texts.ts';

export function SmartListView({ smartList }: { smartList: SmartList }) {
  const workspace = useWorkspace();
  // One state for both dialogs, so they can't be open together; undefined means neither is.
  const [dialog, setDialog] = useState<'edit' | 'delete'>();
  const lists = useCell(workspace.lists);
  // Whether a rule is valid depends on the lists that exist.
  const filter = useMemo(() => parseRule(smartList.rule), [smartList.rule, lists]);
  const closeDialog = () => setDialog(undefined);
  const t = texts();
  return (
    <>
      <ViewHeader title={smartList.name}>
        <IconButton icon="edit" label={t.editSmartList} onClick={() => setDialog('edit')} />
        <IconButton icon="trash" label={t.deleteSmartList} onClick={() => setDialog('delete')} />
      </ViewHeader>
      {typeof filter === 'string' ? (
        <EmptyState icon="alert" text={t.problems[filter]}>
          <button type="button" class="button" onClick={() => setDialog('edit')}>
            {t.editConditions}
          </button>
        </EmptyState>
      ) : (
        <Matches name={smartList.name} filter={filter} />
      )}
      {dialog === 'edit' && <SmartListDialog smartList={smartList} onClose={closeDialog} />}
      {dialog === 'delete' && (
        <DeleteDialog
          title={listTexts().deleteQuestion(smartList.name)}
          text={t.deleteWarning}
          onDelete={() => deleteSmartList(workspace, smartList.id)}
          onClose={closeDialog}
        />
      )}
    </>
  );
}

/**
 * The filter must keep its identity between renders, since both queries compare it as an input: a
 * new object would run them again.
 */
function Matches({ name, filter }: { name: string; filter: Filter }) {
  const workspace = useWorkspace();
  // Edits of typed fields arrive through textRevision after a pause; useQuery itself adds the
  // revision that other edits change.
  const tasksAndItems = useQuery(async () => {
    const { tasks, items } = await selectTasksAndItems(workspace, filter);
    return preloadFirstRows(workspace, [...taskSections(tasks), itemSection(items)]);
  }, [filter, useCell(workspace.textRevision)]);
  // Asked for separately, so that the tasks don't wait for the events and editing a task doesn't expand them again.
  const eventInputs = [filter, useCell(workspace.feeds.all), useCell(workspace.today), currentZone()];
  // The time zone isn't a cell. It is compared whenever this component renders, for example when
  // useQuery sees a new revision.
  const events = useAnswer(() => selectEvents(workspace, filter), eventInputs);
  // Undefined until the tasks have answered. Events that are still on their way count as an empty
  // section, so they don't hold the tasks back.
  const sections = useMemo(
    () => tasksAndItems && [...tasksAndItems, eventSection(events ?? [])],
    [tasksAndItems, events],
  );
  // The empty state is withheld until the events have answered, so that a list without tasks isn't
  // called empty too early.
  return (
    <TaskList
      label={name}
      sections={sections}
      newTaskDefaults={() => newTaskDefaults(workspace, filter)}
      onTaskAdded={(task) =>
        explainIfNotShown(workspace, filter, task).catch((error) => reportLoadFailure(workspace, error))
      }
      empty={events && <EmptyState icon="filter" text={texts().empty} />}
    />
  );
}

const itemSection = (items: [taskId: number, position: number][]): Section => ({
  heading: texts().items,
  taskIds: items.map(([taskId]) => taskId),
  custom: {
    // Several items of one task can match, so the task id alone wouldn't be unique. The pair [12,
    // 3] gives "item 12,3".
    keyAt: (index) => `item ${items[index]}`,
    render: (index, isActive) => <ItemRow taskId={items[index][0]} position={items[index][1]} isActive={isActive} />,
  },
});

/**
 * Events have no task id, but taskIds still needs one entry for each, because the callbacks look
 * events up by row index.
 */
const eventSection = (events: Occurrence[]): Section => ({
  heading: texts().events,
  taskIds: events.map(() => null),
  custom: {
    keyAt: (index) => events[index].key,
    render: (index, isActive) => <EventRow occurrence={events[index]} isActive={isActive} />,
  },
});
