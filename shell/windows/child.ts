import type { App } from '../App.ts';
import type { Questions } from '../messages.ts';
import type { ShellWindow } from '../platform/DesktopPlatform.ts';
import { openWindow, type WindowKind } from './openWindow.ts';

interface ChildPage {
  kind: WindowKind;
  frameless: boolean;
  bridge: string;
  questions: (keyof Questions)[];
}

/**
 * Opens a web page in a secondary window. `onNavigate` is called for each navigation and redirect. It can't cancel
 * them, but it can close the window or load another URL.
 */
export function openChildWindow(
  app: App,
  address: string,
  onNavigate: (window: ShellWindow, target: string) => void,
  { kind = 'child', ...page }: Partial<ChildPage> = {},
): void {
  const window = openWindow(app, kind, { width: 650, height: 760, minWidth: 650, minHeight: 760, ...page });
  window.onNavigate((target) => {
    app.logger.info('new-window-will-navigate %s', target);
    onNavigate(window, target);
  });
  window.onRedirect((target) => {
    app.logger.info('new-window-will-redirect %s', target);
    onNavigate(window, target);
  });
  window.loadUrl(address).catch((error) => app.logger.warn(error));
  window.show();
  window.focus();
}
