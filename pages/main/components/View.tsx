import type { ComponentChildren } from 'preact';
import { defineTexts } from '../locale.ts';
import { useWorkspace } from '../state/hooks.ts';
import { Icon, type IconName } from './Icon.tsx';
import { IconButton } from './IconButton.tsx';

const texts = defineTexts({ en: { showSidebar: 'Show side bar' }, zh: { showSidebar: '显示侧边栏' } });

/** The first line of every view. The children are the view's buttons. */
export function ViewHeader({ title, children }: { title: string; children?: ComponentChildren }) {
  const { isSidebarOpen } = useWorkspace();
  return (
    <header class="view-header">
      <IconButton
        class="sidebar-toggle"
        icon="menu"
        label={texts().showSidebar}
        onClick={() => (isSidebarOpen.value = true)}
      />
      <h1>{title}</h1>
      {children}
    </header>
  );
}

/** Fills a pane that has nothing to show. The children are buttons that help. */
export function EmptyState({ icon, text, children }: { icon: IconName; text: string; children?: ComponentChildren }) {
  return (
    <div class="empty-state">
      <Icon name={icon} />
      <p>{text}</p>
      {children}
    </div>
  );
}
