/*
 * Shows a link for each smart list and mounts the dialog for adding one only while it is open, so
 * that each opening starts with fresh state.
 */
import { useState } from 'preact/hooks';
import { SidebarGroup, ViewLink } from '../sidebar/links.tsx';
import { useCell, useWorkspace } from '../state/hooks.ts';
import { SmartListDialog } from './SmartListDialog.tsx';
import { texts } from './texts.ts';

/** The smart lists in the side bar. */
export function SmartListLinks() {
  // Loading the smart lists again sets a new array, which renders these links again.
  const smartLists = useCell(useWorkspace().smartLists);
  const [isAdding, setIsAdding] = useState(false);
  return (
    <>
      <SidebarGroup title={texts().smartLists} addLabel={texts().addSmartList} onAdd={() => setIsAdding(true)}>
        {smartLists.map(({ id, name }) => (
          <ViewLink key={id} view={`smart:${id}`} icon="filter" name={name} />
        ))}
      </SidebarGroup>
      {isAdding && <SmartListDialog onClose={() => setIsAdding(false)} />}
    </>
  );
}
