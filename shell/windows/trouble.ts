import type { App } from '../App.ts';
import type { ShellWindow } from '../platform/DesktopPlatform.ts';
import { askInNotice } from './notice.ts';

/** Logs the page's uncaught errors, and shows a notice that offers to reload or quit when it crashes or hangs. */
export function watchForTrouble(app: App, window: ShellWindow): void {
  let isAsking = false;
  let hasCrashed = false;
  const reload = () => {
    hasCrashed = false;
    window.reload().catch((error) => app.logger.warn(error));
  };
  window.onScriptError((description) => app.webLog.error(description));
  window.onTrouble(async (trouble) => {
    app.webLog.error('The %s page has trouble: %s', app.windows.get(window)?.kind, trouble);
    hasCrashed ||= trouble === 'crashed';
    if (isAsking) return;
    isAsking = true;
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
      await askInNotice(app, app.t('error_crash_title'), app.t('error_crash_info'), [reloadChoice, quit]);
    } else {
      const choices = [reloadChoice, wait, quit];
      await askInNotice(app, app.t('error_unresponsive_title'), app.t('error_unresponsive_info'), choices);
    }
    isAsking = false;
    // A crashed page handles no keys, not even Ctrl+Q, so dismissing the notice must not leave it there.
    if (hasCrashed && window.state !== 'closed') reload();
  });
}
