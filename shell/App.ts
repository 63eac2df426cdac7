import { join } from 'node:path';
import { installDeviceInfo } from './config/deviceInfo.ts';
import { type Config, installConfig } from './config/index.ts';
import { installLoggers } from './core/logger/index.ts';
import type { Logger } from './core/logger/Logger.ts';
import { Storage } from './core/Storage.ts';
import { currentSession } from './core/session.ts';
import { Updater } from './core/updater/Updater.ts';
import type { TextKey } from './i18n/index.ts';
import { installCalls } from './init/calls.ts';
import { installTexts } from './init/i18n.ts';
import { installMessages } from './init/messages.ts';
import { installNotifications, type NotificationManager } from './init/notification.ts';
import { installStore } from './init/store.ts';
import { installContextMenu } from './menus/context-menu.ts';
import { installMenuBar, type MenuBar } from './menus/index.ts';
import type { DeviceInfo, PageInfo } from './messages.ts';
import type { DesktopPlatform, MenuItem, ShellWindow, TextContext } from './platform/DesktopPlatform.ts';
import type { Store } from './store/Store.ts';
import { type AppTray, installTray } from './tray/index.ts';
import { installServices, type ShellServices } from './utils/services.ts';
import { openLoginWindow } from './windows/login.ts';
import { openMainWindow } from './windows/main.ts';
import type { OpenWindow } from './windows/openWindow.ts';

/** The application object of the main process. `init` runs the installers, each of which adds one service to it. */
export class App {
  mainProcessLogger!: () => Logger;
  httpClientLogger!: () => Logger;
  webLogger!: () => Logger;
  readonly logger: Logger;
  readonly httpClient: Logger;
  /** Receives the pages' log messages, uncaught errors and crashes. */
  readonly webLog: Logger;

  config!: Config;
  storage!: Storage;
  util!: ShellServices;
  deviceInfo!: DeviceInfo;
  t!: (key: TextKey) => string;
  notification!: NotificationManager;
  menubar!: MenuBar;
  tray!: AppTray;
  textMenu!: (target: TextContext) => MenuItem[];
  updater?: Updater;
  /** The task databases opened during this run, by file path. They stay open until the program quits. */
  readonly stores = new Map<string | null, Store>();

  readonly windows = new Map<ShellWindow, OpenWindow>();
  loginWindow?: ShellWindow;
  mainWindow?: ShellWindow;
  /** The screen that the sign-in page shows. */
  pageInfo: PageInfo = { type: 'signin', data: { username: '' } };

  constructor(readonly platform: DesktopPlatform) {
    installLoggers(this);
    this.logger = this.mainProcessLogger();
    this.httpClient = this.httpClientLogger();
    this.webLog = this.webLogger();
  }

  get isDev(): boolean {
    return this.platform.development;
  }

  get isMAS(): boolean {
    return this.platform.storeBuild;
  }

  get isMac(): boolean {
    return this.platform.os === 'darwin';
  }

  get isWin(): boolean {
    return this.platform.os === 'win32';
  }

  get isLinux(): boolean {
    return this.platform.os === 'linux';
  }

  get locale(): string {
    return this.platform.locale;
  }

  get name(): string {
    return this.config.product_name;
  }

  /** Order matters: each installer uses services that earlier ones have added. */
  async init(): Promise<void> {
    installConfig(this);
    this.storage = new Storage(join(this.platform.userDataFolder, 'storage.json'), this.logger);
    installServices(this);
    installDeviceInfo(this);
    installTexts(this);
    installNotifications(this);
    installStore(this);
    installMessages(this);
    installCalls(this);
    this.updater = new Updater(this);
    installMenuBar(this);
    installTray(this);
    installContextMenu(this);
    this.updater.start();
  }

  /** Opens the sign-in window, or the main window if there is a valid session. */
  async launchLogin(): Promise<void> {
    if (currentSession(this)) await openMainWindow(this);
    else await openLoginWindow(this);
  }

  /**
   * Returns the window that the tray icon brings back and the program quits with: the main window or, while there is
   * none, the sign-in window.
   */
  getCurrentWindow(): ShellWindow | undefined {
    return this.mainWindow ?? this.loginWindow;
  }
}
