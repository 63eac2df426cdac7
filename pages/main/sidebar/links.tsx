/*
 * Building blocks for the side bar: a link that shows a view, and a titled group of links with a
 * button to add one. A link compares its own key with the workspace's current view and sets that
 * view when clicked, so it needs no state of its own.
 */
import type { ComponentChildren } from 'preact';
import { Icon, type IconName } from '../components/Icon.tsx';
import { IconButton } from '../components/IconButton.tsx';
import { useView, useWorkspace } from '../state/hooks.ts';
import type { ViewKey } from '../state/Workspace.ts';

export function ViewLink({ view, icon, name }: { view: ViewKey; icon: IconName; name: string }) {
  const workspace = useWorkspace();
  // Besides styling, `aria-current` is how the side bar finds the link to focus.
  const isCurrent = useView() === view;
  return (
    <li>
      <button
        type="button"
        class="view-link"
        aria-current={isCurrent ? 'page' : undefined}
        onClick={() => workspace.showView(view)}
      >
        <Icon name={icon} />
        <span>{name}</span>
      </button>
    </li>
  );
}

interface GroupProps {
  /**
   * Both the visible heading and the accessible name of the list.
   */
  title: string;
  addLabel: string;
  onAdd: () => void;
  children: ComponentChildren;
}

export function SidebarGroup({ title, addLabel, onAdd, children }: GroupProps) {
  return (
    <div class="sidebar-group">
      <div class="sidebar-group-header">
        <h2>{title}</h2>
        <IconButton icon="plus" label={addLabel} onClick={onAdd} />
      </div>
      <ul aria-label={title}>{children}</ul>
    </div>
  );
}
