/*
 * Opens the sign-in window and lets its page change screens by plain navigation. The navigation
 * handler cancels each move away from the page. A site path listed in `signInPaths` loads the
 * local login page again as that screen, and other valid targets go to the browser.
 */
import type { App } from '../App.ts';
import { type PageType, pageFiles, signInPaths } from '../messages.ts';
import { classifyLink, openInBrowser } from './links.ts';
import { hideWhenClosed, openWindow } from './openWindow.ts';
import { watchPageFailures } from './pageFailures.ts';

/** Resolves when the page has loaded. */
export function openLoginWindow(app: App): Promise<void> {
  const window = openWindow(app, 'login', {
    width: 960,
    height: 720,
    minWidth: 380,
    minHeight: 560,
    frameless: true,
    bridge: 'bridges/login-bridge.js',
    questions: ['prepare-login-info', 'get-device-info', 'get-title-bar-tooltip', 'get-double-click-action'],
    show: true,
  });
  app.loginWindow = window;

  // `app.pageInfo` is set before the load starts, so it already describes the new screen while the
  // page loads. A failed load is logged and still resolves, so callers can't tell it from success.
  const showScreen = (type: PageType, location: { search: string; hash: string }) => {
    const username = new URLSearchParams(location.search).get('username') ?? '';
    app.pageInfo = { type, data: { username } };
    const loaded = window.loadFile(pageFiles.login, { query: location.search, fragment: location.hash });
    return loaded.catch((error) => app.logger.warn(error));
  };

  // The page switches screens by navigating to a path of the web site.
  window.onNavigate((target, cancel) => {
    const link = classifyLink(app, target, pageFiles.login);
    if (link.to === 'page') return;
    cancel();
    // `type` is false for a link off the site and undefined for an unlisted path; both fall
    // through to the browser.
    const type = link.to === 'site' && signInPaths.get(link.url.pathname);
    if (type) showScreen(type, link.url);
    else openInBrowser(app, link.url);
  });
  watchPageFailures(app, window);
  hideWhenClosed(app, window);
  const loaded = showScreen('signin', { search: '', hash: '' });
  window.focus();
  return loaded;
}
