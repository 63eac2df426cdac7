/*
 * Shows the user's lists as links, without the inbox, and opens the dialog that adds another one.
 */
import { useState } from 'preact/hooks';
import { SidebarGroup, ViewLink } from '../sidebar/links.tsx';
import { useCell, useWorkspace } from '../state/hooks.ts';
import { ListNameDialog } from './ListNameDialog.tsx';
import { texts } from './texts.ts';

/** The user's own lists in the side bar. */
export function ListLinks() {
  const lists = useCell(useWorkspace().lists).filter(({ isInbox }) => !isInbox);
  // The dialog is mounted only while this is true, so each opening starts with an empty name
  // instead of the one typed last time.
  const [isAdding, setIsAdding] = useState(false);
  return (
    <>
      <SidebarGroup title={texts().lists} addLabel={texts().addList} onAdd={() => setIsAdding(true)}>
        {lists.map(({ id, name }) => (
          <ViewLink key={id} view={`list:${id}`} icon="list" name={name} />
        ))}
      </SidebarGroup>
      {isAdding && <ListNameDialog onClose={() => setIsAdding(false)} />}
    </>
  );
}
