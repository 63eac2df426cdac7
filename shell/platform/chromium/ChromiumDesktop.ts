/*
 * Starts the installed Chromium, keeps track of the open windows and passes menu keys, page
 * messages and lifecycle events between them and the program. Switches have to be set before
 * `ready`, and `createWindow` throws until `ready` has created the browser. Windows report back
 * through `setFocus` and `removeWindow`, which is how the focused window and the closing of the
 * last one become known. A failed start, a normal quit and an immediate exit all end in
 * `#exitNow`, which deletes temporary folders before it ends the process.
 */
import { spawn } from 'node:child_process';
import { accessSync, constants, readFileSync, rmSync, statSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { CallHandlers } from '../CallHandlers.ts';
import type {
  CallHandler,
  DesktopPlatform,
  LifecycleEvent,
  MenuItem,
  MenuRole,
  NotificationOptions,
  Sender,
  ShownNotification,
  TrayIcon,
  WindowOptions,
} from '../DesktopPlatform.ts';
import { Notifications } from '../dbus/Notifications.ts';
import { openSessionBus } from '../dbus/sessionBus.ts';
import { Tray } from '../dbus/Tray.ts';
import { Listeners } from '../Listeners.ts';
import { systemLocale } from '../locale.ts';
import { itemsByKeys } from '../menuKeys.ts';
import { Browser } from './Browser.ts';
import { ChromiumWindow } from './ChromiumWindow.ts';
import { type DataFolder, prepareDataFolder, userDataFolder } from './folders.ts';
import type { NativeWindow } from './NativeWindow.ts';
import { type Profile, prepareProfile } from './profile.ts';
import { Screen } from './Screen.ts';
import { SingleInstance } from './SingleInstance.ts';
import type { MenuKeys } from './signals.ts';

/** How long quitting waits for a busy page to deliver the calls it has made. */
const FLUSH_TIMEOUT_MS = 3000;

/** Chromium handles the shortcuts of these roles itself. */
const rolesHandledByChromium = new Set<MenuRole | undefined>([
  'undo',
  'redo',
  'cut',
  'copy',
  'paste',
  'pasteAndMatchStyle',
  'delete',
  'selectAll',
  'resetZoom',
  'zoomIn',
  'zoomOut',
  'toggleFullScreen',
]);

/** The desktop platform on the installed Chromium, controlled over a private DevTools pipe. */
export class ChromiumDesktop implements DesktopPlatform {
  readonly os = process.platform as DesktopPlatform['os'];
  readonly development = process.env.NODE_ENV === 'development';
  readonly storeBuild = false;
  readonly userDataFolder: string;
  readonly dataFolderProblem?: string;
  /** The source code of the scripts that run first in each document. */
  readonly pageScript: string;
  readonly calls = new CallHandlers();
  /**
   * `setApplicationMenu` replaces this object instead of changing it, so a kept reference goes out
   * of date with the next menu.
   */
  menuKeys: MenuKeys = { shell: [], chromium: [] };

  readonly #dataFolder: DataFolder;
  readonly #failure = new Listeners<[reason: string]>();
  readonly #instance: SingleInstance;
  readonly #switches = new Map<string, string>();
  readonly #events = new Map<LifecycleEvent, Listeners<[]>>();
  /**
   * Holds one reply for each message name: registering a name again replaces the earlier reply,
   * whereas lifecycle listeners add up.
   */
  readonly #answers = new Map<string, (from: Sender, ...values: unknown[]) => unknown>();
  readonly #receivers = new Map<string, (from: Sender, ...values: unknown[]) => void>();
  readonly #windows = new Set<ChromiumWindow>();
  readonly #notifications = new Notifications();
  #menu = new Map<string, MenuItem>();
  #focused?: ChromiumWindow;
  #profile?: Profile;
  #browser?: Browser;
  #screen?: Screen;
  #tray?: Tray;
  #isQuitting = false;
  /**
   * Stays 0 unless Chromium fails or `exit` is given another code. It is kept in a field so that a
   * quit that follows a failure still reports 1.
   */
  #exitCode = 0;

  constructor(
    readonly programFolder: string,
    /** Ends the process. */
    private readonly exitProcess: (code: number) => void = process.exit,
  ) {
    // The folder has to be settled first, because the single-instance claim is tied to its path.
    // Reading the page script here makes an incomplete installation fail in the constructor,
    // before any window exists.
    this.#dataFolder = prepareDataFolder(userDataFolder());
    this.userDataFolder = this.#dataFolder.path;
    this.dataFolderProblem = this.#dataFolder.problem;
    this.#instance = new SingleInstance(this.userDataFolder);
    this.pageScript = readFileSync(join(programFolder, 'platform', 'page.js'), 'utf8');
  }

  get locale() {
    return systemLocale();
  }

  /**
   * Takes effect only before `ready`, which copies the switches into Chromium's command line.
   * Setting a name twice keeps the last value, and `ready` overrides `enable-blink-features` and,
   * on Linux, `ozone-platform`.
   */
  setSwitch(name: string, value: string) {
    this.#switches.set(name, value);
  }

  claimSingleInstance() {
    return this.#instance.claim(() => this.#emit('second-instance'));
  }

  /** Starts Chromium. Resolves without waiting for its first window. */
  async ready() {
    const { DISPLAY, WAYLAND_DISPLAY } = process.env;
    const program = findChromium();
    if (!program) {
      const { CHROMIUM_PATH } = process.env;
      const missing = CHROMIUM_PATH
        ? `and can't run ${CHROMIUM_PATH}: CHROMIUM_PATH has to name a program file`
        : 'and finds none: install it, or name it in CHROMIUM_PATH';
      return this.#abortStart(`Lumari needs Chromium, ${missing}.`);
    }
    if (this.os === 'linux' && !DISPLAY && !WAYLAND_DISPLAY) {
      return this.#abortStart('Lumari needs a display, and neither DISPLAY nor WAYLAND_DISPLAY names one.');
    }
    // This is the one place that sets `#screen`, so code further down can take its absence to mean
    // that there is no X11 display.
    if (this.os === 'linux' && DISPLAY) {
      this.#screen = await Screen.open(DISPLAY).catch(() =>
        this.#abortStart(`Lumari can't open the display ${DISPLAY}.`),
      );
    }
    // X11 is preferred, because Wayland has no way to hide a window.
    if (this.os === 'linux') this.#switches.set('ozone-platform', DISPLAY ? 'x11' : 'wayland');
    // Without this, date inputs ignore their `lang` attribute and are in Chromium's own language, which is American
    // English if its language packs are missing.
    this.#switches.set('enable-blink-features', 'LangAttributeAwareFormControlUI');
    // The profile is stored before Chromium starts, so that `#exitNow` can delete a temporary one
    // however the program ends.
    this.#profile = await prepareProfile(this.#dataFolder, program);
    // A listener replaces Node's default of ending the process at once, which would skip the flush
    // and the removal of temporary folders.
    for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => this.quit());
    // The entry `ozone-platform` with the value `x11` becomes `--ozone-platform=x11`.
    const switches = [...this.#switches].map(([name, value]) => `--${name}=${value}`);
    this.#browser = new Browser(program, this.#profile, switches, this.#screen);
    this.#browser.ended.then((reason) => this.#onBrowserEnded(reason));
    // The tray brings hidden windows back, and without X11 none can be hidden.
    if (this.#screen && process.env.DBUS_SESSION_BUS_ADDRESS) this.#tray = await Tray.open(openSessionBus());
  }

  on(event: LifecycleEvent, listener: () => void) {
    const listeners = this.#events.get(event) ?? new Listeners<[]>();
    this.#events.set(event, listeners);
    listeners.add(listener);
  }

  onFailure(listener: (reason: string) => void) {
    this.#failure.add(listener);
  }

  /**
   * Lets pages deliver their last calls, marks the windows as closed, then closes Chromium and
   * ends the process. The flag is set before anything else: it makes a second signal harmless,
   * keeps `removeWindow` from announcing `window-all-closed`, and stops `#onBrowserEnded` from
   * treating the coming exit as a failure.
   */
  async quit() {
    if (this.#isQuitting) return;
    this.#isQuitting = true;
    this.#emit('before-quit');
    this.#instance.beginShutdown();
    const flushed = Promise.all([...this.#windows].map((window) => window.flush()));
    // A page that hangs would never finish its flush, so the timer bounds the wait. With `ref:
    // false` the timer alone doesn't keep the process running.
    await Promise.race([flushed, delay(FLUSH_TIMEOUT_MS, undefined, { ref: false })]);
    // Each call removes its window from the set during the loop, which a JavaScript Set allows
    // without skipping the others.
    for (const window of this.#windows) window.markClosed();
    this.#shutDown(() => {
      this.#emit('will-quit');
      this.#emit('quit');
    });
  }

  /**
   * Ends the program without flushing pages or emitting `before-quit`, `will-quit` or `quit`. The
   * given code replaces one that an earlier failure has set.
   */
  exit(code = 0) {
    this.#isQuitting = true;
    this.#exitCode = code;
    this.#shutDown(() => {});
  }

  async openExternal(url: string) {
    const { protocol, href } = new URL(url);
    if (!['https:', 'http:', 'mailto:'].includes(protocol))
      throw new Error(`Lumari doesn't open such an address: ${protocol}`);
    const [program, ...args] = {
      linux: ['xdg-open'],
      darwin: ['open'],
      win32: ['rundll32', 'url.dll,FileProtocolHandler'],
    }[this.os];
    const child = spawn(program, [...args, href], { stdio: 'ignore', detached: true });
    // Lets this program exit while the launcher is still running.
    child.unref();
    await new Promise<void>((resolve, reject) => {
      child.once('error', reject);
      // Some launchers keep running until the browser exits.
      child.once('exit', (code) => (code ? reject(new Error(`${program} ended with ${code}`)) : resolve()));
    });
  }

  async cookie(url: string, name: string) {
    return this.#browser?.cookie(url, name);
  }

  async clearCookies() {
    await this.#browser?.clearCookies();
  }

  /**
   * Returns at once, while Chromium is still opening the window. The `ChromiumWindow` gets the
   * promise and queues operations until it resolves.
   */
  createWindow(options: WindowOptions): ChromiumWindow {
    if (!this.#browser) throw new Error('Windows open only once the desktop is ready.');
    const window = new ChromiumWindow(this, options, this.#browser.openWindow());
    this.#windows.add(window);
    return window;
  }

  closeNative(window: NativeWindow) {
    this.#browser?.closeWindow(window);
  }

  /**
   * The window is deleted before the count is checked, so closing the last of two windows finds 0
   * and emits the event.
   */
  removeWindow(window: ChromiumWindow) {
    this.#windows.delete(window);
    if (this.#windows.size === 0 && !this.#isQuitting) this.#emit('window-all-closed');
  }

  focusedWindow() {
    return this.#focused;
  }

  /**
   * Losing focus clears the field only if this window still holds it. If B gains focus before A
   * reports its loss, B stays the focused window.
   */
  setFocus(window: ChromiumWindow, hasFocus: boolean) {
    if (hasFocus) this.#focused = window;
    else if (this.#focused === window) this.#focused = undefined;
  }

  answer(message: string, reply: (from: Sender, ...values: unknown[]) => unknown) {
    this.#answers.set(message, reply);
  }

  /** A loading page waits for this answer, so a failing handler yields undefined and its error is rethrown later. */
  async answerTo(message: string, from: Sender): Promise<unknown> {
    try {
      return await this.#answers.get(message)?.(from);
    } catch (error) {
      setImmediate(() => {
        throw error;
      });
    }
  }

  receive(message: string, handler: (from: Sender, ...values: unknown[]) => void) {
    this.#receivers.set(message, handler);
  }

  dispatch(message: string, from: Sender, values: unknown[]) {
    this.#receivers.get(message)?.(from, ...values);
  }

  handle(name: string, handler: CallHandler) {
    this.calls.set(name, handler);
  }

  setApplicationMenu(menus: MenuItem[]) {
    // The new menu and its keys have to be in place before the windows are told, since
    // `menuChanged` makes them update from here.
    this.#menu = itemsByKeys(menus, this.os);
    this.menuKeys = { shell: [], chromium: [] };
    for (const [keys, { role }] of this.#menu)
      this.menuKeys[rolesHandledByChromium.has(role) ? 'chromium' : 'shell'].push(keys);
    for (const window of this.#windows) window.menuChanged();
  }

  /**
   * A key press proves that its window has the focus, so this is recorded before the item runs.
   * Keys that the current menu doesn't contain do nothing else.
   */
  press(keys: string, window: ChromiumWindow) {
    const item = this.#menu.get(keys);
    this.#focused = window;
    if (item) window.choose(item);
  }

  /**
   * Returns undefined if `ready` has opened no tray, as happens without X11 or without a session
   * bus address.
   */
  createTray(icon: string): TrayIcon | undefined {
    return this.#tray?.createIcon(icon, (item) => this.#choose(item));
  }

  notify(options: NotificationOptions): ShownNotification {
    return this.#notifications.show(options);
  }

  /** Performs an item of the tray menu. */
  #choose(item: MenuItem) {
    // Quitting is handled here because it has to work with all windows hidden, when none is
    // focused. Other roles need a focused window and are dropped without one.
    if (item.role === 'quit') this.quit();
    else if (item.role) this.#focused?.choose(item);
    else item.click?.();
  }

  #emit(event: LifecycleEvent) {
    this.#events.get(event)?.emit();
  }

  /** Prints the reason to the terminal: without a display or a browser there is no window to show it in. */
  #reportFailure(reason: string) {
    console.error(reason);
    this.#failure.emit(reason);
  }

  /**
   * The exception matters when the given `exitProcess` returns: it keeps `ready` from going on
   * without a browser or display.
   */
  #abortStart(reason: string): never {
    this.#reportFailure(reason);
    this.#exitNow(1);
    throw new Error(reason);
  }

  /** Unless the program is quitting, Chromium's exit is a failure that takes all windows with it. */
  #onBrowserEnded(reason: string) {
    if (this.#isQuitting) return;
    this.#reportFailure(`Lumari has to quit. ${reason}`);
    this.#exitCode = 1;
    // Without windows nothing would emit `window-all-closed`, so the program exits directly.
    // Otherwise closing the last window emits it, and a listener that then quits ends the process
    // with code 1.
    if (this.#windows.size === 0) this.exit(1);
    for (const window of this.#windows) window.markClosed();
  }

  /**
   * The `finally` ends the process even if closing Chromium fails or a listener throws. If closing
   * fails, `beforeExit` is skipped, and with it the last two quit events.
   */
  async #shutDown(beforeExit: () => void) {
    this.#instance.beginShutdown();
    try {
      await this.#browser?.close();
      beforeExit();
    } finally {
      this.#exitNow(this.#exitCode);
    }
  }

  #exitNow(code: number) {
    // Chromium's helper processes may still be writing there.
    const remove = (folder: string) => rmSync(folder, { recursive: true, force: true, maxRetries: 3 });
    if (this.#profile?.isTemporary) remove(this.#profile.folder);
    // A data folder that comes with a problem is deleted with all its contents, so
    // `prepareDataFolder` may report a problem only for a folder that can be discarded.
    if (this.dataFolderProblem) remove(this.userDataFolder);
    this.exitProcess(code);
  }
}

/** Returns the executable that CHROMIUM_PATH names or, if that is unset, the first Chromium on the PATH. */
function findChromium(): string | undefined {
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
  const folders = (process.env.PATH ?? '').split(delimiter);
  // The name takes precedence over the folder: with `/a:/b` as the PATH, `/b/chromium` is tried
  // before `/a/google-chrome`.
  const installed = names.flatMap((name) => folders.map((folder) => join(folder, name)));
  // A set CHROMIUM_PATH is the only candidate. If it can't be run, the result is undefined and not
  // some other installed browser.
  return (process.env.CHROMIUM_PATH ? [process.env.CHROMIUM_PATH] : installed).find((path) => {
    try {
      accessSync(path, constants.X_OK);
      // Folders are "executable" too.
      return statSync(path).isFile();
    } catch {
      return false;
    }
  });
}
