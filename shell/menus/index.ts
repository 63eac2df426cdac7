/*
 * Builds the application menu from the app's platform flags and hands it to the platform as one
 * complete replacement. The item for updates reads the updater's state only while the menu is
 * being built, so a later state change shows up only after another `updateMenuBar` call.
 * Installing builds the first menu at once, so `app.platform` must already be set.
 */
import type { App } from '../App.ts';
import type { MenuItem, MenuRole } from '../platform/DesktopPlatform.ts';
import { checkForUpdates, closeWindow, helpCenter, inspect, separator } from './menu-items.ts';

/**
 * Items made here carry only a role, so the platform supplies label, action and shortcut:
 * `roles('undo', 'redo')` gives `[{ role: 'undo' }, { role: 'redo' }]`.
 */
const roles = (...names: MenuRole[]): MenuItem[] => names.map((role) => ({ role }));

const viewMenu: MenuItem = {
  label: 'View',
  submenu: [
    ...roles('reload', 'forceReload'),
    separator,
    ...roles('resetZoom', 'zoomIn', 'zoomOut'),
    separator,
    ...roles('toggleFullScreen'),
  ],
};

/** The application menu. On Linux it only provides keyboard shortcuts. */
export class MenuBar {
  constructor(private readonly app: App) {
    this.updateMenuBar();
  }

  /** Rebuilds the menu, whose update item depends on the updater's state. */
  updateMenuBar(): void {
    const { app } = this;
    const common = [this.fileMenu(), this.editMenu(), viewMenu, this.windowMenu(), this.helpMenu()];
    if (app.isLinux) app.platform.setApplicationMenu([this.shortcutMenu()]);
    else app.platform.setApplicationMenu(app.isMac ? [this.macApplicationMenu(), ...common] : common);
  }

  /**
   * Uses `closeWindow` instead of the `close` role, so that Ctrl+W hides the current window rather
   * than closing it.
   */
  private shortcutMenu(): MenuItem {
    return {
      label: 'Shortcut',
      submenu: [
        { role: 'quit', label: 'Quit' },
        closeWindow(this.app),
        ...roles('resetZoom', 'zoomIn', 'zoomOut', 'toggleFullScreen'),
        inspect,
      ],
    };
  }

  private macApplicationMenu(): MenuItem {
    const { app } = this;
    const product = app.config.product_name;
    return {
      label: app.name,
      submenu: [
        { role: 'about', label: `About ${product}` },
        ...(app.isMAS ? [] : [checkForUpdates(app)]),
        separator,
        ...roles('services'),
        separator,
        { role: 'hide', label: `Hide ${product}` },
        ...roles('hideOthers', 'unhide'),
        separator,
        { role: 'quit', label: `Quit ${product}` },
      ],
    };
  }

  /**
   * On macOS the application menu already holds Quit, so this menu offers Close there.
   */
  private fileMenu(): MenuItem {
    return { label: 'File', submenu: roles(this.app.isMac ? 'close' : 'quit') };
  }

  private editMenu(): MenuItem {
    const speech: MenuItem = { label: 'Speech', submenu: roles('startSpeaking', 'stopSpeaking') };
    // Off macOS the whole menu reads undo, redo, separator, cut, copy, paste, delete, separator,
    // selectAll.
    const more = this.app.isMac
      ? [...roles('pasteAndMatchStyle', 'delete', 'selectAll'), separator, speech]
      : [...roles('delete'), separator, ...roles('selectAll')];
    return { label: 'Edit', submenu: [...roles('undo', 'redo'), separator, ...roles('cut', 'copy', 'paste'), ...more] };
  }

  private windowMenu(): MenuItem {
    const more = this.app.isMac ? [separator, ...roles('front'), separator] : roles('close');
    return { role: 'window', submenu: [...roles('minimize', 'zoom'), ...more] };
  }

  private helpMenu(): MenuItem {
    const more = this.app.isWin ? roles('quit', 'close') : [];
    return { role: 'help', submenu: [inspect, helpCenter(this.app), ...more] };
  }
}

export function installMenuBar(app: App): void {
  app.logger.info('init menu');
  // The constructor has already set the menu; keeping the instance lets later code call
  // `updateMenuBar` on it.
  app.menubar = new MenuBar(app);
}
