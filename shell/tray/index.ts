import type { App } from '../App.ts';
import type { TrayIcon } from '../platform/DesktopPlatform.ts';
import { resolvePath } from '../utils/pathUtil.ts';
import { bringToFront } from '../windows/openWindow.ts';

/** The system tray icon. On Linux it is how the user gets a hidden window back. */
export class AppTray {
  /** Undefined if the desktop has no tray. */
  readonly tray: TrayIcon | undefined;

  constructor(private readonly app: App) {
    const icon = app.isMac ? 'icons/mac/macTemplate.png' : 'icons/linux/tray.png';
    this.tray = app.platform.createTray(resolvePath(app, icon));
    this.updateMenuBar();
    if (app.isWin) return;
    this.tray?.onClick(this.restoreMainWindow);
    if (app.isMac) this.tray?.onRightClick(() => this.tray?.popUpMenu());
  }

  readonly restoreMainWindow = (): void => bringToFront(this.app.getCurrentWindow());

  /** Rebuilds the menu in the current language. */
  updateMenuBar(): void {
    const { app, tray } = this;
    const product = () => app.util.getProductName();
    if (app.isLinux) {
      tray?.setMenu([
        { label: app.t('tray_open').replace('{s}', product), click: this.restoreMainWindow },
        { role: 'quit', label: app.t('tray_close').replace('{s}', product) },
      ]);
    } else if (app.isMac) {
      tray?.setMenu([{ role: 'quit', label: 'Quit' }, { role: 'close' }]);
    }
  }
}

export function installTray(app: App): void {
  app.logger.info('init tray');
  app.tray = new AppTray(app);
}
