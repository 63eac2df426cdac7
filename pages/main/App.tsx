/*
 * Lays out the main window and picks the view for its middle column. The workspace's cells hold
 * the shared state: the current view, the selected task and whether the side bar is open. The
 * components read these cells, and Escape writes to them, which closes a pane.
 */
import { useEffect } from 'preact/hooks';
import { CalendarView } from './calendar/CalendarView.tsx';
import { isComposing } from './components/keys.ts';
import { Messages } from './components/Messages.tsx';
import { CountdownsView } from './countdowns/CountdownsView.tsx';
import { ListView } from './lists/ListView.tsx';
import type { AccountApi } from './sidebar/AccountMenu.tsx';
import { Sidebar } from './sidebar/Sidebar.tsx';
import { SmartListView } from './smart-lists/SmartListView.tsx';
import { useCell, useSelection, useView, useWorkspace } from './state/hooks.ts';
import type { ViewKey, Workspace } from './state/Workspace.ts';
import { DetailPane } from './tasks/TaskDetail.tsx';

/** The three columns. `data-pane` tells the stylesheet which one to show when the window has no room for all. */
export function App({ desktop }: { desktop: AccountApi }) {
  const workspace = useWorkspace();
  const view = useView();
  const isSidebarOpen = useCell(workspace.isSidebarOpen);
  // Reduced to a boolean, because the layout depends on whether a task is selected and not on
  // which one. A selection takes precedence over an open side bar in `data-pane`.
  const hasSelection = useSelection(workspace.selectedTaskId, (id) => id !== null);
  useEffect(() => {
    const onKeyDown = (event: KeyboardEvent) => closeOnEscape(workspace, event);
    addEventListener('keydown', onKeyDown);
    // Without this, a new workspace or a remount would leave the old listener acting on the old
    // workspace.
    return () => removeEventListener('keydown', onKeyDown);
  }, [workspace]);
  return (
    <div
      class="app"
      data-view={view.split(':')[0]}
      data-pane={hasSelection ? 'detail' : isSidebarOpen ? 'sidebar' : 'view'}
    >
      <Sidebar desktop={desktop} />
      <main class="view" tabIndex={-1}>
        <CurrentView key={view} view={view} />
      </main>
      <DetailPane />
      <Messages />
    </div>
  );
}

function CurrentView({ view }: { view: ViewKey }) {
  const workspace = useWorkspace();
  const lists = useCell(workspace.lists);
  const smartList = useCell(workspace.smartLists).find(({ id }) => view === `smart:${id}`);
  if (smartList) return <SmartListView smartList={smartList} />;
  if (view === 'calendar') return <CalendarView />;
  if (view === 'countdowns') return <CountdownsView />;
  // Any other key ends here. A `list:` key whose list no longer exists shows the inbox instead of
  // an empty column.
  return <ListView list={lists.find(({ id }) => view === `list:${id}`) ?? workspace.inbox} />;
}

/** Dialogs and popovers close by themselves; otherwise Escape closes the detail pane or the side bar. */
function closeOnEscape(workspace: Workspace, event: KeyboardEvent): void {
  // While an input method is composing, Escape belongs to it and must not close a pane.
  if (event.key !== 'Escape' || isComposing(event) || document.querySelector(':modal, :popover-open')) return;
  workspace.selectedTaskId.value = null;
  workspace.isSidebarOpen.value = false;
}
