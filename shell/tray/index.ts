import type { App } from '../App.ts';
import type { TrayIcon } from '../platform/DesktopPlatform.ts';
import { resolvePath } from '../utils/pathUtil.ts';
import { bringForward } from '../windows/openWindow.ts';

/** The icon in the system's tray: on Linux the way back to a hidden window. */
export class AppTray {
  /** Nothing where the desktop has no tray. */
  readonly tray: TrayIcon | undefined;

  constructor(private readonly app: App) {
    const icon = app.isMac ? 'icons/mac/macTemplate.png' : 'icons/linux/tray.png';
    this.tray = app.platform.createTray(resolvePath(app, icon));
    this.updateMenuBar();
    if (app.isWin) return;
    this.tray?.onClick(this.restoreMainWindow);
    if (app.isMac) this.tray?.onRightClick(() => this.tray?.popUpMenu());
  }

  readonly restoreMainWindow = (): void => bringForward(this.app.getCurrentWindow());

  /** Builds the menu anew, so that its texts follow the language. */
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
