/** The shell's interface to the desktop. No other part of the shell knows how windows or the tray are implemented. */
export interface DesktopPlatform {
  readonly os: 'linux' | 'darwin' | 'win32';
  /** A language code without a region ("de"), except for "zh-CN" and "zh-TW". */
  readonly locale: string;
  readonly development: boolean;
  /** True if this build is distributed through the system's app store. */
  readonly storeBuild: boolean;
  /** The folder of the main script, which also contains the program's pages and icons. */
  readonly programFolder: string;
  /** An existing folder that only the user can read. */
  readonly userDataFolder: string;
  /** Set if the real data folder is unusable and a temporary one replaces it: the explanation for the user. */
  readonly dataFolderProblem?: string;
  /** Passes a command-line switch to the browser. Must be called before `ready`. */
  setSwitch(name: string, value: string): void;
  /** Resolves to false if another instance is running. That instance then emits "second-instance". */
  claimSingleInstance(): Promise<boolean>;
  ready(): Promise<void>;
  on(event: LifecycleEvent, listener: () => void): void;
  /** Registers a listener for when the browser can't start or has died. The program exits afterwards. */
  onFailure(listener: (reason: string) => void): void;
  /**
   * Emits "before-quit", handles the messages and calls that the pages have already sent, closes the windows, and emits
   * "will-quit" and "quit".
   */
  quit(): void;
  /** Exits without emitting those events. */
  exit(code?: number): void;
  /** Opens an https, http or mailto URL in the user's default application. Rejects for any other scheme. */
  openExternal(url: string): Promise<void>;
  /** Reads a cookie that a server has set. Pages on file: URLs can't read cookies themselves. */
  cookie(url: string, name: string): Promise<string | undefined>;
  /** Deletes the cookies of all sites. */
  clearCookies(): Promise<void>;
  /** Returns immediately. Operations on the window are queued until it has opened. */
  createWindow(options: WindowOptions): ShellWindow;
  focusedWindow(): ShellWindow | undefined;
  /** Registers the handler that answers a question. A page gets only the answers listed in its window's `questions`. */
  answer(message: string, reply: (from: Sender, ...values: unknown[]) => unknown): void;
  /** Registers the handler of a one-way message from a page. */
  receive(message: string, handler: (from: Sender, ...values: unknown[]) => void): void;
  /** Registers the handler of a call. Its result or error message goes back to the document that called. */
  handle(name: string, handler: CallHandler): void;
  /** Replaces the application menu. Its shortcuts work in every window. */
  setApplicationMenu(menus: MenuItem[]): void;
  /** Returns undefined if the desktop can't have a tray. */
  createTray(icon: string): TrayIcon | undefined;
  /** Shows a notification. Returns undefined if the desktop doesn't support them. */
  notify(options: NotificationOptions): ShownNotification | undefined;
}

export type LifecycleEvent =
  'second-instance' | 'activate' | 'window-all-closed' | 'before-quit' | 'will-quit' | 'quit';

export type CallHandler = (from: Sender, ...args: unknown[]) => unknown;

export interface Sender {
  readonly window: ShellWindow;
  /** The URL of the sending document. */
  readonly url: string;
  /** False for a frame inside the page. */
  readonly topFrame: boolean;
}

export interface WindowOptions {
  title?: string;
  width: number;
  height: number;
  minWidth?: number;
  minHeight?: number;
  /** If true, the window appears with its first page. Otherwise it stays hidden until `show` is called. */
  show?: boolean;
  resizable?: boolean;
  /** Omits the native frame where the platform supports that. The page then draws the title bar. */
  frameless?: boolean;
  background?: string;
  icon?: string;
  /** The bundled bridge script that runs in the page before the page's own scripts. */
  bridge?: string;
  /** The questions whose answers are embedded in the bridge script, so that the page has them while it loads. */
  questions?: readonly string[];
}

export type WindowState = 'normal' | 'hidden' | 'minimized' | 'closed';

export interface ShellWindow {
  readonly state: WindowState;
  show(): void;
  hide(): void;
  /** Restores a minimised window. */
  restore(): void;
  focus(): void;
  close(): void;
  /** Loads one of the program's own pages. `query` and `fragment` include their "?" and "#". */
  loadFile(path: string, suffix?: { query?: string; fragment?: string }): Promise<void>;
  loadUrl(url: string): Promise<void>;
  reload(): Promise<void>;
  /** Fires for every navigation that the page starts. `cancel` prevents it. */
  onNavigate(listener: (target: string, cancel: () => void) => void): void;
  onRedirect(listener: (target: string) => void): void;
  /** Fires when a web page is unreachable or has an error status. `cancel` keeps the current page. */
  onLoadFailure(listener: (target: string, reason: string, cancel: () => void) => void): void;
  /** Fires when the page tries to open a URL in a new window. The platform itself opens none. */
  onOpenWindow(listener: (url: string) => void): void;
  /** Sets the function that builds the context menu for the clicked element. An empty array means no menu. */
  onTextMenu(build: (target: TextContext) => MenuItem[]): void;
  /** Fires when the user clicks the window's close button. `cancel` keeps the window open. */
  onClose(listener: (cancel: () => void) => void): void;
  onClosed(listener: () => void): void;
  /** Fires when the page's process has crashed or hangs. */
  onPageFailure(listener: (failure: 'crashed' | 'unresponsive') => void): void;
  /**
   * Fires for an uncaught exception or unhandled rejection, with its stack trace. A page on a file: URL can't report
   * those itself: its error event says only "Script error.", and it gets no event for a rejection.
   */
  onScriptError(listener: (description: string) => void): void;
  /** Sends a message to the page's bridge. */
  send(message: string, ...values: unknown[]): void;
}

export interface TextContext {
  readonly editable: boolean;
  readonly selectedText: string;
}

/**
 * A standard menu item. The platform supplies its action, and also its label and shortcut unless the item has its own.
 */
export type MenuRole =
  | 'about'
  | 'services'
  | 'hide'
  | 'hideOthers'
  | 'unhide'
  | 'quit'
  | 'close'
  | 'undo'
  | 'redo'
  | 'cut'
  | 'copy'
  | 'paste'
  | 'pasteAndMatchStyle'
  | 'delete'
  | 'selectAll'
  | 'startSpeaking'
  | 'stopSpeaking'
  | 'reload'
  | 'forceReload'
  | 'resetZoom'
  | 'zoomIn'
  | 'zoomOut'
  | 'toggleFullScreen'
  | 'toggleDevTools'
  | 'minimize'
  | 'zoom'
  | 'front'
  | 'window'
  | 'help';

export interface MenuItem {
  label?: string;
  role?: MenuRole;
  separator?: boolean;
  /** The keyboard shortcut, as in "CmdOrCtrl+Shift+I". */
  keys?: string;
  enabled?: boolean;
  submenu?: MenuItem[];
  click?: () => void;
}

export interface TrayIcon {
  /**
   * Whether the icon is visible now: the desktop's panel may start after this program, or end before it. True as long as
   * the desktop hasn't answered.
   */
  isShown(): boolean;
  setMenu(items: MenuItem[]): void;
  onClick(listener: () => void): void;
  onRightClick(listener: () => void): void;
  popUpMenu(): void;
}

export interface NotificationOptions {
  title: string;
  body: string;
  icon?: string;
  /** What a click on the notification does. Some desktops show this text as a button. */
  clickLabel: string;
  /** Button labels, for desktops that support buttons. */
  actions?: string[];
}

export interface ShownNotification {
  /** Resolves to whether the desktop has taken it. If not, no event follows. */
  readonly shown: Promise<boolean>;
  on(event: 'click' | 'close', listener: () => void): void;
  onAction(listener: (index: number) => void): void;
  close(): void;
}
