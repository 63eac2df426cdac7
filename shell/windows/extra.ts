import type { App } from '../App.ts';
import type { ExtraWindow, Questions } from '../messages.ts';
import { hasServer, siteUrl } from '../utils/site.ts';
import { openChildWindow } from './child.ts';
import { classifyLink, openInBrowser } from './links.ts';
import { bringToFront, changelogPage, findWindow, openWindow } from './openWindow.ts';

/** Opens a secondary window, or brings it to the front if it is already open. */
export function openExtraWindow(app: App, name: ExtraWindow): void {
  const open = findWindow(app, name);
  if (open) bringToFront(open);
  else if (name === 'changelog') openChangelog(app);
  else if (hasServer(app.config)) openSitePage(app, name);
  else app.logger.info('There is no site to show "%s" from', name);
}

function openChangelog(app: App): void {
  const page = changelogPage(app);
  const window = openWindow(app, 'changelog', {
    width: 820,
    height: 760,
    minWidth: 360,
    minHeight: 400,
    frameless: true,
    bridge: 'bridges/common-bridge.js',
    questions: ['get-title-bar-tooltip'],
    show: true,
  });
  window.onNavigate((target, cancel) => {
    const link = classifyLink(app, target, page);
    if (link.to === 'page') return;
    cancel();
    openInBrowser(app, link.url);
  });
  window.loadFile(page).catch((error) => app.logger.warn(error));
  window.focus();
}

const sitePages: Record<'matrix' | 'ticket', { path: string; questions: (keyof Questions)[] }> = {
  matrix: { path: '/matrix/rule', questions: ['get-title-bar-tooltip'] },
  ticket: { path: '/support/ticket', questions: ['get-title-bar-tooltip', 'get-device-info'] },
};

/**
 * Opens a page of the web site. Only the site may have the bridge, so a navigation to another origin closes the window
 * and continues in the browser.
 */
function openSitePage(app: App, kind: 'matrix' | 'ticket'): void {
  const { path, questions } = sitePages[kind];
  const page = { kind, questions, frameless: true, bridge: `bridges/${kind}-bridge.js` };
  openChildWindow(
    app,
    new URL(path, siteUrl(app.config)).href,
    (window, target) => {
      const link = classifyLink(app, target, '');
      if (link.to === 'site') return;
      window.close();
      openInBrowser(app, link.url);
    },
    page,
  );
}
