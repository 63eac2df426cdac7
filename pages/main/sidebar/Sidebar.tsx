/*
 * Lays out the side bar: the account menu and a button that hides the bar, the fixed views, then
 * the lists and smart lists. Whether it is open is held in the workspace's `isSidebarOpen`, which
 * the button sets to false and the component watches to move the focus. The `desktop` object is
 * merely passed on to the account menu.
 */
import { useLayoutEffect, useRef } from 'preact/hooks';
import { texts as calendarTexts } from '../calendar/texts.ts';
import { IconButton } from '../components/IconButton.tsx';
import { texts as countdownTexts } from '../countdowns/texts.ts';
import { ListLinks } from '../lists/ListLinks.tsx';
import { listName } from '../lists/texts.ts';
import { defineTexts } from '../locale.ts';
import { SmartListLinks } from '../smart-lists/SmartListLinks.tsx';
import { useCell, useWorkspace } from '../state/hooks.ts';
import { type AccountApi, AccountMenu } from './AccountMenu.tsx';
import { ViewLink } from './links.tsx';

const texts = defineTexts({
  en: { sidebar: 'Side bar', hide: 'Hide side bar' },
  zh: { sidebar: '侧边栏', hide: '隐藏侧边栏' },
});

export function Sidebar({ desktop }: { desktop: AccountApi }) {
  const { inbox, isSidebarOpen } = useWorkspace();
  const nav = useRef<HTMLElement>(null);
  const isOpen = useCell(isSidebarOpen);
  // When the bar opens, or is open at first, the focus goes to the link of the current view, found
  // by the `aria-current` that `ViewLink` sets. If no link is current, the focus stays where it
  // is. Depending on `isOpen` alone keeps a change of view from moving the focus while the bar is
  // open.
  useLayoutEffect(() => {
    if (isOpen) nav.current?.querySelector<HTMLElement>('[aria-current]')?.focus();
  }, [isOpen]);
  return (
    <nav ref={nav} class="sidebar" aria-label={texts().sidebar} tabIndex={-1}>
      <div class="sidebar-top">
        <AccountMenu desktop={desktop} />
        <IconButton
          class="sidebar-toggle"
          icon="close"
          label={texts().hide}
          onClick={() => (isSidebarOpen.value = false)}
        />
      </div>
      <ul>
        <ViewLink view={`list:${inbox.id}`} icon="inbox" name={listName(inbox)} />
        <ViewLink view="calendar" icon="calendar" name={calendarTexts().calendar} />
        <ViewLink view="countdowns" icon="countdown" name={countdownTexts().countdowns} />
      </ul>
      <ListLinks />
      <SmartListLinks />
    </nav>
  );
}
