import type { App } from '../App.ts';
import { isRealHost } from '../config/settings.ts';
import { StateType } from '../core/updater/stateType.ts';
import type { MenuItem } from '../platform/DesktopPlatform.ts';
import { openInBrowser } from '../windows/links.ts';

export const separator: MenuItem = { separator: true };

/** Returns the update item of the macOS application menu for the updater's current state. */
export function checkForUpdates(app: App): MenuItem {
  switch (app.updater?.state) {
    case StateType.CheckingForUpdates:
      return { label: 'Checking', enabled: false };
    case StateType.AvailableForDownload:
      return { label: 'Available for download', enabled: false };
    case StateType.Downloading:
      return { label: 'Downloading', enabled: false };
    case StateType.Downloaded:
      return { label: 'Relaunch', enabled: true, click: () => app.updater?.quitAndInstall() };
    default:
      return { label: 'Check for update', enabled: true, click: () => app.updater?.startToCheck() };
  }
}

/** The Ctrl+W item. It hides the window that the tray icon can bring back, and closes any other. */
export const closeWindow = (app: App): MenuItem => ({
  label: 'close',
  keys: 'CmdOrCtrl+W',
  click() {
    const window = app.platform.focusedWindow();
    if (window && window === app.getCurrentWindow()) window.hide();
    else window?.close();
  },
});

export const inspect: MenuItem = { label: 'Inspect', role: 'toggleDevTools', keys: 'CmdOrCtrl+Shift+I' };

export function helpCenter(app: App): MenuItem {
  const url = new URL(app.config.protocol + app.config.help_domain);
  return { label: 'Help Center', enabled: isRealHost(url), click: () => openInBrowser(app, url) };
}
