import type { App } from '../App.ts';
import { type ExtraWindow, pageFiles, type Questions } from '../messages.ts';
import type { ShellWindow, WindowOptions } from '../platform/DesktopPlatform.ts';
import { resolvePath } from '../utils/pathUtil.ts';
import { siteAddress } from '../utils/site.ts';
import { leaveFor, readLink, showsFile } from './links.ts';

/** What a window is for. It decides which messages its page may send. */
export type WindowKind = 'login' | 'main' | 'update' | 'notice' | 'child' | ExtraWindow;

export interface OpenWindow {
  readonly kind: WindowKind;
  /** What this window's page is told when it asks. */
  readonly answers: Partial<Questions>;
}

type Options = WindowOptions & { questions?: (keyof Questions)[] };

/** Opens a window with what all windows have in common. */
export function openWindow(app: App, kind: WindowKind, options: Options, answers: Partial<Questions> = {}) {
  const window = app.platform.createWindow({
    title: app.config.product_name,
    icon: resolvePath(app, 'icons/linux/128x128.png'),
    background: '#FFFFFF',
    ...options,
  });
  app.windows.set(window, { kind, answers });
  window.onClosed(() => app.windows.delete(window));
  window.onTextMenu((place) => app.textMenu(place));
  window.onOpenWindow((address) => leaveFor(app, readLink(app, address, ownPage(app, kind)).address));
  return window;
}

export function findWindow(app: App, kind: WindowKind): ShellWindow | undefined {
  for (const [window, open] of app.windows) if (open.kind === kind) return window;
}

/** With a tray there is a way back to a hidden window. Without one the close control means what it says. */
export function hideWhenClosed(app: App, window: ShellWindow): void {
  window.onClose((cancel) => {
    if (!app.tray.tray) return;
    cancel();
    window.hide();
  });
}

/** Whether a window of this kind is meant to show that address; a window can stray to another. */
export function isOwnPage(app: App, kind: WindowKind, address: string): boolean {
  const page = ownPage(app, kind);
  if (page) return showsFile(app, address, page);
  return kind !== 'child' && URL.canParse(address) && new URL(address).origin === siteAddress(app.config).origin;
}

/** The program's own page in a window of this kind. Nothing where a page of the web site is shown. */
function ownPage(app: App, kind: WindowKind): string {
  if (kind === 'child' || kind === 'matrix' || kind === 'ticket') return '';
  return kind === 'changelog' ? changelogPage(app) : pageFiles[kind];
}

/** The release notes in the language of the system, or in English. */
export const changelogPage = (app: App): string => pageFiles.changelog[/^zh/i.test(app.locale) ? 'zh' : 'en'];

/** Brings a window to the front, from wherever it is. */
export function bringForward(window: ShellWindow | undefined): void {
  if (!window || window.state === 'closed') return;
  if (window.state === 'hidden') window.show();
  if (window.state === 'minimized') window.restore();
  window.focus();
}
