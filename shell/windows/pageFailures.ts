import type { App } from '../App.ts';
import type { ShellWindow } from '../platform/DesktopPlatform.ts';
import { showNotice } from './notice.ts';

/** Logs the page's uncaught errors, and shows a notice that offers to reload or quit when it crashes or hangs. */
export function watchPageFailures(app: App, window: ShellWindow): void {
  let isNoticeOpen = false;
  let hasCrashed = false;
  const reload = () => {
    hasCrashed = false;
    const reloaded = window.reload().then(() => {
      // Chromium's crash page has taken the keyboard focus, and doesn't give it back.
      if (window.state !== 'hidden') window.focus();
    });
    reloaded.catch((error) => app.logger.warn(error));
  };
  window.onScriptError((description) => app.webLog.error(description));
  window.onPageFailure(async (failure) => {
    app.webLog.error('The %s page has trouble: %s', app.windows.get(window)?.kind, failure);
    hasCrashed ||= failure === 'crashed';
    if (isNoticeOpen) return;
    isNoticeOpen = true;
    const reloadChoice = { label: app.t('error_reload'), run: reload };
    const wait = { label: app.t('error_waiting'), run: () => {} };
    const quit = {
      label: app.t('error_close'),
      run: () => {
        hasCrashed = false;
        app.platform.quit();
      },
    };
    if (hasCrashed) {
      await showNotice(app, app.t('error_crash_title'), app.t('error_crash_info'), [reloadChoice, quit]);
    } else {
      const choices = [reloadChoice, wait, quit];
      await showNotice(app, app.t('error_unresponsive_title'), app.t('error_unresponsive_info'), choices);
    }
    isNoticeOpen = false;
    // A crashed page handles no keys, not even Ctrl+Q, so dismissing the notice must not leave it there.
    if (hasCrashed && window.state !== 'closed') reload();
  });
}
