/*
 * Connects the main window's page to the shell. Page requests go out through `tell` and
 * `platform.call`, shell messages come in through `on`, and a notification's outcome is matched to
 * its request by tag.
 */
import type { MainDesktopApi } from '../messages.ts';
import type { PageBridge } from '../platform/PageBridge.ts';
import { ask, on, tell } from './messages.ts';
import { onCommonReadyStateChange, onDOMContentLoaded } from './utils.ts';

declare const platform: PageBridge;

// The window may also show pages of the web site. They get the title bar but no API.
const info = ask('get-main-info');
if (info) {
  const awaitedResults = new Map<string, (isShown: boolean) => void>();
  // Each stored resolver is used once and then dropped. A result whose tag is not waiting is
  // ignored.
  on('notification-result', (tag, isShown) => {
    awaitedResults.get(tag)?.(isShown);
    awaitedResults.delete(tag);
  });
  const desktopApi: MainDesktopApi = {
    info,
    call: platform.call as MainDesktopApi['call'],
    showNotification: (notification) =>
      new Promise((resolve) => {
        // Stored before the message goes out. Tags must be unique among waiting notifications,
        // because the map holds one resolver per tag.
        awaitedResults.set(notification.tag, resolve);
        tell('show-notification', notification);
      }),
    closeNotification: (tag) => tell('close-notification', tag),
    onNotifyComplete: (callback) => on('notify-complete', callback),
    onMatrixRuleChanged: (callback) => on('matrix-rule-changed', callback),
    writeLog: (level, text) => tell('write-log', level, text),
    openWindow: (name) => tell('open-window', name),
    signOut: () => tell('sign-out'),
  };
  platform.publish('desktopApi', desktopApi);
}
onDOMContentLoaded(true, true, ask('get-title-bar-tooltip'));
onCommonReadyStateChange();
