/** What the shell needs of the desktop under it. Nothing else in the shell knows how a window or a tray is made. */
export interface DesktopPlatform {
  readonly os: 'linux' | 'darwin' | 'win32';
  /** A bare language ("de"), but "zh-CN" or "zh-TW" for Chinese. */
  readonly locale: string;
  readonly development: boolean;
  /** Distributed through the system's app store. */
  readonly storeBuild: boolean;
  /** Holds the main script; the program's own pages and pictures lie beside it. */
  readonly programFolder: string;
  /** Exists, and only the user can read it. */
  readonly userDataFolder: string;
  /** Why this run keeps nothing: the user's folder can't be used, and a temporary one stands in for it. */
  readonly dataTrouble?: string;
  /** Passes a switch to the page runtime; only before `ready`. */
  setSwitch(name: string, value: string): void;
  /** False: another process holds the program and has been told to come forward ("second-instance" there). */
  claimSingleInstance(): Promise<boolean>;
  ready(): Promise<void>;
  on(event: LifeEvent, run: () => void): void;
  /** The page runtime can't start or has died, and the program is about to exit. */
  onFailure(listener: (reason: string) => void): void;
  /**
   * Emits "before-quit", handles the messages and calls that the pages have already sent, closes the windows, and emits
   * "will-quit" and "quit".
   */
  quit(): void;
  /** Ends at once, without those events. */
  exit(code?: number): void;
  /** Opens an https, http or mailto address in the user's own program; refuses every other. */
  openOutside(address: string): Promise<void>;
  /** A cookie that a server has given to one of the pages. Pages on file addresses can't read theirs. */
  cookie(address: string, name: string): Promise<string | undefined>;
  /** Deletes the cookies of all sites. */
  clearCookies(): Promise<void>;
  /** Returns at once; what is asked of the window waits until its page is there. */
  createWindow(options: WindowOptions): ShellWindow;
  focusedWindow(): ShellWindow | undefined;
  /** Answers a page's question. Nothing reaches a page that has not been asked for by name. */
  answer(message: string, reply: (from: Sender, ...values: unknown[]) => unknown): void;
  /** Takes a page's one-way message. */
  receive(message: string, take: (from: Sender, ...values: unknown[]) => void): void;
  /** Registers the handler of a call. Its result or error message goes back to the document that called. */
  handle(name: string, handler: CallHandler): void;
  /** Replaces the menu of every window; its keys work in all of them. */
  setApplicationMenu(menus: MenuItem[]): void;
  /** Nothing on a desktop that shows no tray. */
  createTray(icon: string): TrayIcon | undefined;
  /** Nothing where the desktop shows no notifications. */
  notify(options: NotificationOptions): ShownNotification | undefined;
}

export type LifeEvent = 'second-instance' | 'activate' | 'window-all-closed' | 'before-quit' | 'will-quit' | 'quit';

export type CallHandler = (from: Sender, ...args: unknown[]) => unknown;

export interface Sender {
  readonly window: ShellWindow;
  /** The address of the page that speaks. */
  readonly address: string;
  /** False for a frame inside the page. */
  readonly topFrame: boolean;
}

export interface WindowOptions {
  title?: string;
  width: number;
  height: number;
  minWidth?: number;
  minHeight?: number;
  /** The window appears together with its first page. Without this it waits for `show`. */
  show?: boolean;
  resizable?: boolean;
  /** Draws no frame of its own where the desktop can do that; pages then draw their title bar. */
  frameless?: boolean;
  background?: string;
  icon?: string;
  /** The bundled bridge script that runs in the page before the page's own scripts. */
  bridge?: string;
  /** Questions whose answers travel with the bridge, so that the page has them while it loads. */
  questions?: readonly string[];
}

export type WindowState = 'normal' | 'hidden' | 'minimized' | 'closed';

export interface ShellWindow {
  readonly state: WindowState;
  show(): void;
  hide(): void;
  /** Brings a minimised window back. */
  restore(): void;
  focus(): void;
  close(): void;
  /** Shows one of the program's own pages. Query and fragment come with their "?" and "#". */
  loadFile(path: string, place?: { query?: string; fragment?: string }): Promise<void>;
  loadAddress(address: string): Promise<void>;
  reload(): Promise<void>;
  /** Hears of every navigation that the page starts; `cancel` keeps the window where it is. */
  onNavigate(handle: (target: string, cancel: () => void) => void): void;
  onRedirect(handle: (target: string) => void): void;
  /** A web page can't be reached or has an error status; `cancel` keeps the current page instead of the error page. */
  onLoadFailure(handle: (target: string, reason: string, cancel: () => void) => void): void;
  /** Hears of every address that the page wants to open in a new window; none opens by itself. */
  onOpenWindow(handle: (address: string) => void): void;
  /** Chooses the menu for a right click, by what lies under it. No items: no menu. */
  onTextMenu(build: (place: TextPlace) => MenuItem[]): void;
  /** The window's own close control; `cancel` keeps the window. */
  onClose(handle: (cancel: () => void) => void): void;
  onClosed(handle: () => void): void;
  /** The page's process has died or no longer answers. */
  onTrouble(handle: (trouble: 'crashed' | 'unresponsive') => void): void;
  /**
   * Reports an uncaught exception or unhandled rejection with its stack trace. A page on a file: URL can't do that itself:
   * its error event says only "Script error.", and it gets no event for a rejection.
   */
  onScriptError(handle: (description: string) => void): void;
  /** Sends a message to the page's bridge. */
  send(message: string, ...values: unknown[]): void;
}

export interface TextPlace {
  readonly editable: boolean;
  readonly selectedText: string;
}

/** What a standard item does is the platform's business; its label and keys are too, unless they are given. */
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
  /** As in "CmdOrCtrl+Shift+I". */
  keys?: string;
  enabled?: boolean;
  submenu?: MenuItem[];
  click?: () => void;
}

export interface TrayIcon {
  setMenu(items: MenuItem[]): void;
  onClick(run: () => void): void;
  onRightClick(run: () => void): void;
  popUpMenu(): void;
}

export interface NotificationOptions {
  title: string;
  body: string;
  icon?: string;
  /** Labels of the buttons, where the desktop shows any. */
  actions?: string[];
}

export interface ShownNotification {
  on(event: 'show' | 'click' | 'close', run: () => void): void;
  onAction(run: (index: number) => void): void;
  close(): void;
}
