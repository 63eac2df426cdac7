import type { App } from '../App.ts';
import { type ExtraWindow, pageFiles, type Questions } from '../messages.ts';
import type { ShellWindow, WindowOptions } from '../platform/DesktopPlatform.ts';
import { resolvePath } from '../utils/pathUtil.ts';
import { siteUrl } from '../utils/site.ts';
import { classifyLink, isProgramFile, openInBrowser } from './links.ts';

/** A window's purpose, which determines the messages that its page may send. */
export type WindowKind = 'login' | 'main' | 'update' | 'notice' | 'child' | ExtraWindow;

export interface OpenWindow {
  readonly kind: WindowKind;
  /** Answers that are specific to this window, such as a notice's text. */
  readonly answers: Partial<Questions>;
}

type Options = WindowOptions & { questions?: (keyof Questions)[] };

/** Creates a window with the common defaults and handlers, and registers it in `app.windows`. */
export function openWindow(app: App, kind: WindowKind, options: Options, answers: Partial<Questions> = {}) {
  const window = app.platform.createWindow({
    title: app.config.product_name,
    icon: resolvePath(app, 'icons/linux/128x128.png'),
    background: '#FFFFFF',
    ...options,
  });
  app.windows.set(window, { kind, answers });
  window.onClosed(() => app.windows.delete(window));
  window.onTextMenu((target) => app.textMenu(target));
  window.onOpenWindow((url) => openInBrowser(app, classifyLink(app, url, ownPage(app, kind)).url));
  return window;
}

export function findWindow(app: App, kind: WindowKind): ShellWindow | undefined {
  for (const [window, open] of app.windows) if (open.kind === kind) return window;
}

/**
 * Makes the close button hide the main or sign-in window, but only while there is a tray icon to bring it back from.
 * Otherwise the program quits. A sign-in window beside the main window just closes.
 */
export function hideWhenClosed(app: App, window: ShellWindow): void {
  window.onClose((cancel) => {
    if (window !== app.getCurrentWindow() || !app.tray.tray?.isShown()) return;
    cancel();
    window.hide();
  });
  // Any other window would keep the program running, with no reminders and no way to open this one again.
  window.onClosed(() => {
    if (window === app.getCurrentWindow()) for (const other of app.windows.keys()) other.close();
  });
}

/** Whether the URL is the page that this kind of window is meant to show. The window may have navigated elsewhere. */
export function isOwnPage(app: App, kind: WindowKind, url: string): boolean {
  const page = ownPage(app, kind);
  if (page) return isProgramFile(app, url, page);
  return kind !== 'child' && URL.canParse(url) && new URL(url).origin === siteUrl(app.config).origin;
}

/** Returns the path of this kind of window's page, or an empty string if it shows a web page. */
function ownPage(app: App, kind: WindowKind): string {
  if (kind === 'child' || kind === 'matrix' || kind === 'ticket') return '';
  return kind === 'changelog' ? changelogPage(app) : pageFiles[kind];
}

/** Returns the path of the release notes: the Chinese ones for a Chinese locale, otherwise the English ones. */
export const changelogPage = (app: App): string => pageFiles.changelog[/^zh/i.test(app.locale) ? 'zh' : 'en'];

/** Shows, restores and focuses a window. */
export function bringToFront(window: ShellWindow | undefined): void {
  if (!window || window.state === 'closed') return;
  if (window.state === 'hidden') window.show();
  if (window.state === 'minimized') window.restore();
  window.focus();
}
