import type { App } from '../App.ts';
import { pageFiles } from '../messages.ts';
import type { ShellWindow } from '../platform/DesktopPlatform.ts';
import { resolvePath } from '../utils/pathUtil.ts';
import { hasServer } from '../utils/site.ts';
import { isInteger, recordOf } from '../utils/validators.ts';
import { classifyLink, openInBrowser } from './links.ts';
import { findWindow, hideWhenClosed, openWindow } from './openWindow.ts';
import { watchPageFailures } from './pageFailures.ts';

const DEFAULT_SIZE = { width: 1200, height: 800 };
const MIN_SIZE = 480;

export const isWindowSize = recordOf({ width: isInteger, height: isInteger });

/** Opens the main window, and only then closes the sign-in window: closing the last window would quit the program. */
export async function openMainWindow(app: App): Promise<void> {
  // The window may already exist, after a double click on the sign-in button or a failed load.
  const window = findWindow(app, 'main') ?? createMainWindow(app);
  await window.loadFile(pageFiles.main);
  app.mainWindow = window;
  window.show();
  window.focus();
  app.loginWindow?.close();
  app.loginWindow = undefined;
}

function createMainWindow(app: App): ShellWindow {
  const lastSize = app.storage.get('mainWindowSize');
  const { width, height } = isWindowSize(lastSize) ? lastSize : DEFAULT_SIZE;
  const window = openWindow(app, 'main', {
    width: Math.max(width, MIN_SIZE),
    height: Math.max(height, MIN_SIZE),
    minWidth: MIN_SIZE,
    minHeight: MIN_SIZE,
    frameless: true,
    bridge: 'bridges/main-bridge.js',
    questions: ['get-main-info', 'get-title-bar-tooltip', 'get-double-click-action'],
  });
  guardNavigation(app, window);
  watchPageFailures(app, window);
  hideWhenClosed(app, window);
  return window;
}

/** Restricts the main window to its own page and the product's site, so that no other origin gets the main bridge. */
function guardNavigation(app: App, window: ShellWindow): void {
  const showMainPage = (location?: URL) => {
    const loaded = window.loadFile(pageFiles.main, { query: location?.search, fragment: location?.hash });
    loaded.catch((error) => app.logger.warn(error));
  };
  window.onNavigate((target, cancel) => {
    app.logger.info('will-navigate %s', target);
    app.logger.info('will-navigate originRouter %s', toFileUrl(resolvePath(app, pageFiles.main)));
    const link = classifyLink(app, target, pageFiles.main);
    if (link.to === 'page') {
      app.logger.info('will-navigator reload');
    } else if (link.to === 'site' && link.url.pathname === '/') {
      cancel();
      showMainPage(link.url);
    } else if (link.to !== 'site' || link.local) {
      cancel();
      openInBrowser(app, link.url);
    } else if (!hasServer(app.config)) {
      cancel();
    }
  });
  // The window has no back button, so an error page would be a dead end.
  window.onLoadFailure((target, reason, cancel) => {
    app.logger.warn('%s failed to load: %s', target, reason);
    cancel();
  });
  window.onRedirect((target) => {
    const link = classifyLink(app, target, pageFiles.main);
    if (link.to === 'site' && !link.local) return;
    showMainPage();
    openInBrowser(app, link.url);
  });
}

const toFileUrl = (path: string) => `file://${path.split('/').map(encodeURIComponent).join('/')}`;
