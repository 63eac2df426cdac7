/*
 * Shows system notifications and remembers them by tag, so that a later message can close them.
 * The "show-notification" handler awaits show and sends its result back to the page with the tag;
 * "close-notification" leads to close. An entry leaves the map when its notification closes or
 * turns out not to have been shown.
 */
import type { App } from '../App.ts';
import type { ShownNotification } from '../platform/DesktopPlatform.ts';
import { localTime } from '../utils/localTime.ts';
import { resolvePath } from '../utils/pathUtil.ts';
import { bringToFront } from '../windows/openWindow.ts';

/** Shows system notifications for the main page, and closes them by tag. */
export class NotificationManager {
  readonly notificationMap = new Map<string, ShownNotification>();

  constructor(private readonly app: App) {}

  /** Resolves to whether the desktop has taken the notification. */
  async show({ body, tag }: { body: string; tag: string }): Promise<boolean> {
    const { app, notificationMap } = this;
    const notification = app.platform.notify({
      title: localTime(new Date()).slice(0, 16),
      body,
      icon: resolvePath(app, 'icons/linux/48x48.png'),
      clickLabel: app.t('tray_open').replace('{s}', () => app.util.getProductName()),
      actions: app.isMac ? [app.t('complete')] : undefined,
    });
    if (!notification) return false;
    // A later notification may have reused the tag.
    const forget = () => notificationMap.get(tag) === notification && notificationMap.delete(tag);
    notification.on('click', () => bringToFront(app.getCurrentWindow()));
    notification.on('close', () => {
      forget();
      app.logger.info('notification close');
    });
    if (app.isMac) {
      notification.onAction((index) => {
        const { mainWindow } = app;
        // Index 0 is the only action offered, the "complete" button. The main window is read at
        // the time of the click, because it may have been closed or replaced since the
        // notification appeared.
        if (index !== 0 || !mainWindow || mainWindow.state === 'closed') return;
        if (mainWindow.state === 'minimized') mainWindow.restore();
        mainWindow.send('notify-complete');
      });
    }
    // Stored before the wait below, so close can already find the tag while the desktop's reply is
    // pending.
    notificationMap.set(tag, notification);
    const isShown = await notification.shown;
    if (isShown) app.logger.info('notification show');
    else forget();
    return isShown;
  }

  close(tag: string): void {
    // An unknown tag does nothing. The entry is removed by the close listener in show, not here.
    this.notificationMap.get(tag)?.close();
  }
}

export function installNotifications(app: App): void {
  app.logger.info('init notification');
  app.notification = new NotificationManager(app);
}
