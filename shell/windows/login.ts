import type { App } from '../App.ts';
import { type PageType, pageFiles, signInPaths } from '../messages.ts';
import { leaveFor, readLink } from './links.ts';
import { hideWhenClosed, openWindow } from './openWindow.ts';
import { watchForTrouble } from './trouble.ts';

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

  const showScreen = (type: PageType, place: { search: string; hash: string }) => {
    const username = new URLSearchParams(place.search).get('username') ?? '';
    app.pageInfo = { type, data: { username } };
    const shown = window.loadFile(pageFiles.login, { query: place.search, fragment: place.hash });
    return shown.catch((error) => app.logger.warn(error));
  };

  // The page switches screens by navigating to a path of the web site.
  window.onNavigate((target, cancel) => {
    const link = readLink(app, target, pageFiles.login);
    if (link.to === 'page') return;
    cancel();
    const type = link.to === 'site' && signInPaths.get(link.address.pathname);
    if (type) showScreen(type, link.address);
    else leaveFor(app, link.address);
  });
  watchForTrouble(app, window);
  hideWhenClosed(app, window);
  const shown = showScreen('signin', { search: '', hash: '' });
  window.focus();
  return shown;
}
