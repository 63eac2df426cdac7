import { App } from './App.ts';
import { settings } from './config/settings.ts';
import type { DesktopPlatform } from './platform/DesktopPlatform.ts';
import { hasServer } from './utils/site.ts';
import { showNotice } from './windows/notice.ts';
import { bringToFront } from './windows/openWindow.ts';

/** How long the notice about a failed start may stay open. Until it closes, the single-instance lock is held. */
const NOTICE_TIMEOUT_MS = 60_000;

/** Starts the application on the given platform. */
export async function start(platform: DesktopPlatform): Promise<void> {
  platform.setSwitch('autoplay-policy', 'no-user-gesture-required');
  // Without a server no page needs the network: feeds are downloaded by the main process.
  if (!hasServer(settings)) platform.setSwitch('host-resolver-rules', 'MAP * ~NOTFOUND');
  const app = new App(platform);
  process.on('uncaughtException', (error) => app.logger.warn('uncaughtException: %s', error));
  platform.onFailure((reason) => app.logger.error('%s', reason));

  let failed = false;
  const isFirstInstance = await platform.claimSingleInstance().catch((error) => {
    // Some file systems don't support sockets. Running without the lock is better than not running.
    app.logger.warn('There is no single-instance lock: %s', error);
    return true;
  });
  if (isFirstInstance) platform.on('second-instance', () => bringToFront(app.getCurrentWindow()));
  platform.on('activate', () => {
    app.logger.info('activate');
    bringToFront(app.getCurrentWindow());
  });
  platform.on('before-quit', () => app.logger.info('before-quit'));
  platform.on('will-quit', () => app.logger.info('will-quit'));
  platform.on('quit', () => app.logger.info('quittttt'));
  platform.on('window-all-closed', () => {
    app.logger.info('window-all-closed');
    if (failed) platform.exit(1);
    else if (app.isMac) platform.exit();
    else platform.quit();
  });
  if (!isFirstInstance) return platform.quit();

  try {
    await platform.ready();
    await app.init();
    await app.launchLogin();
    if (platform.dataFolderProblem) await warn(app, platform.dataFolderProblem);
  } catch (error) {
    app.logger.warn(error);
    failed = [...app.windows.keys()].every((window) => window.state === 'hidden');
    if (failed) await reportFailedStart(app, error);
  }
}

async function warn(app: App, text: string): Promise<void> {
  app.logger.warn(text);
  await showNotice(app, app.config.product_name, text, [{ label: app.t('error_close'), run: () => {} }]);
}

/** Shows the error and exits. Without a window the user couldn't quit, and the lock would block every later start. */
async function reportFailedStart(app: App, reason: unknown): Promise<void> {
  const timeout = setTimeout(() => app.platform.exit(1), NOTICE_TIMEOUT_MS);
  try {
    const close = { label: app.t('error_close'), run: () => {} };
    const text = reason instanceof Error ? reason.message : String(reason);
    await showNotice(app, app.t('error_unresponsive_title'), text, [close]);
  } catch {
    // The start failed before texts or windows were available. The reason is already in the log.
  }
  clearTimeout(timeout);
  app.platform.exit(1);
}
