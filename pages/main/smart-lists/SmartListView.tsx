import { useMemo, useState } from 'preact/hooks';
import type { Filter } from '#task/filter/entity/index.ts';
import type { SmartList } from '../../../shell/messages.ts';
import { DeleteDialog } from '../components/Dialog.tsx';
import { IconButton } from '../components/IconButton.tsx';
import { EmptyState, ViewHeader } from '../components/View.tsx';
import { texts as listTexts } from '../lists/texts.ts';
import { reportLoadFailure } from '../state/failures.ts';
import { useCell, useQuery, useWorkspace } from '../state/hooks.ts';
import { preloadFirstRows, type Section, TaskList, taskSections } from '../tasks/TaskList.tsx';
import { deleteSmartList, explainIfNotShown } from './actions.ts';
import { ItemRow } from './ItemRow.tsx';
import { newTaskDefaults, parseRule, selectTasksAndItems } from './rule.ts';
import { SmartListDialog } from './SmartListDialog.tsx';
import { texts } from './texts.ts';

export function SmartListView({ smartList }: { smartList: SmartList }) {
  const workspace = useWorkspace();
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

function Matches({ name, filter }: { name: string; filter: Filter }) {
  const workspace = useWorkspace();
  const sections = useQuery(async () => {
    const { tasks, items } = await selectTasksAndItems(workspace, filter);
    return preloadFirstRows(workspace, [...taskSections(tasks), itemSection(items)]);
  }, [filter]);
  return (
    <TaskList
      label={name}
      sections={sections}
      newTaskDefaults={() => newTaskDefaults(workspace, filter)}
      onTaskAdded={(task) =>
        explainIfNotShown(workspace, filter, task).catch((error) => reportLoadFailure(workspace, error))
      }
      empty={<EmptyState icon="filter" text={texts().empty} />}
    />
  );
}

const itemSection = (items: [taskId: number, position: number][]): Section => ({
  heading: texts().items,
  taskIds: items.map(([taskId]) => taskId),
  custom: {
    keyAt: (index) => `item ${items[index]}`,
    render: (index, isActive) => <ItemRow taskId={items[index][0]} position={items[index][1]} isActive={isActive} />,
  },
});
