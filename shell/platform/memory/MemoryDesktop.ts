/*
 * Stands in for a desktop by keeping what the shell does in plain arrays, maps and fields that a
 * test can read. Calls from the shell, such as opening a window or showing a notification, record
 * their effect, while methods such as `press`, `choose`, `click` and `emit` play the user or the
 * system and run the listeners the shell has registered. The desktop and its windows refer to each
 * other: it creates them, and `closed` and `lostFocus` take them out of its state. `exitCode` is
 * shared by all ways to end the program, and once it is set, a further `quit` does nothing.
 */
import { CallHandlers } from '../CallHandlers.ts';
import type {
  CallHandler,
  DesktopPlatform,
  LifecycleEvent,
  MenuItem,
  NotificationOptions,
  Sender,
  ShownNotification,
  TrayIcon,
  WindowOptions,
} from '../DesktopPlatform.ts';
import { Listeners } from '../Listeners.ts';
import { itemsByKeys, normalizeKeys } from '../menuKeys.ts';
import { MemoryWindow } from './MemoryWindow.ts';

type Settings = Pick<
  DesktopPlatform,
  'os' | 'locale' | 'development' | 'storeBuild' | 'programFolder' | 'userDataFolder'
> & {
  /** False simulates another running instance. */
  first: boolean;
  /**
   * Like `notifications`, this counts as true when left out. Only an explicit false makes
   * `createTray` return undefined.
   */
  tray: boolean;
  notifications: boolean;
};

/** An in-memory platform for testing the shell's logic. Extra methods simulate the user's actions. */
export class MemoryDesktop implements DesktopPlatform {
  readonly os: DesktopPlatform['os'];
  readonly locale: string;
  readonly development: boolean;
  readonly storeBuild: boolean;
  readonly programFolder: string;
  /** Defaults to a path that can't be written to. */
  readonly userDataFolder: string;
  readonly switches = new Map<string, string>();
  /** The open windows, in the order of their creation. */
  readonly windows: MemoryWindow[] = [];
  readonly externalUrls: string[] = [];
  /** Keyed by the URL and the cookie's name, joined by a space. */
  readonly cookies = new Map<string, string>();
  readonly notifications: MemoryNotification[] = [];
  readonly answers = new Map<string, (from: Sender, ...values: unknown[]) => unknown>();
  readonly receivers = new Map<string, (from: Sender, ...values: unknown[]) => void>();
  readonly calls = new CallHandlers();
  applicationMenu: MenuItem[] = [];
  tray?: MemoryTray;
  /**
   * Within this class only `lostFocus` writes to it, and only to clear it.
   */
  focused?: MemoryWindow;
  /** Set once the program has exited. */
  exitCode?: number;
  /**
   * Kept by reference for `first`, `tray` and `notifications`, which are looked up at each call.
   * The other settings are copied once by the constructor.
   */
  readonly #settings: Partial<Settings>;
  readonly #events = new Map<LifecycleEvent, Listeners<[]>>();

  constructor(settings: Partial<Settings> = {}) {
    this.#settings = settings;
    this.os = settings.os ?? 'linux';
    this.locale = settings.locale ?? 'en';
    this.development = settings.development ?? false;
    this.storeBuild = settings.storeBuild ?? false;
    this.programFolder = settings.programFolder ?? '/opt/lumari';
    this.userDataFolder = settings.userDataFolder ?? '/dev/null/lumari';
  }

  setSwitch(name: string, value: string) {
    this.switches.set(name, value);
  }

  async claimSingleInstance() {
    return this.#settings.first ?? true;
  }

  async ready() {}

  on(event: LifecycleEvent, listener: () => void) {
    // The list for an event is created by its first listener, so emitting an event that nobody
    // listens to does nothing.
    const listeners = this.#events.get(event) ?? new Listeners<[]>();
    this.#events.set(event, listeners);
    listeners.add(listener);
  }

  /** There is no browser that could fail. */
  onFailure() {}

  /** Emits a lifecycle event. Tests use this to simulate a second start or a click on the dock icon. */
  emit(event: LifecycleEvent) {
    this.#events.get(event)?.emit();
  }

  quit() {
    if (this.exitCode !== undefined) return;
    // Set before any event or closing, so that a listener that calls `quit` again returns at once,
    // and `closed` doesn't emit 'window-all-closed' for the windows closed below.
    this.exitCode = 0;
    this.emit('before-quit');
    // Iterates over a copy, because `closed` removes windows from the list.
    for (const window of [...this.windows]) window.close();
    this.emit('will-quit');
    this.emit('quit');
  }

  exit(code = 0) {
    // The first code wins: after `exit(1)`, `exit(0)` leaves 1. Unlike `quit`, this emits no
    // events and closes no windows.
    this.exitCode ??= code;
  }

  async openExternal(url: string) {
    // As the method is async, a refused address rejects the promise and isn't recorded. Case
    // doesn't matter, so "MAILTO:" passes, but "file:" doesn't.
    if (!/^(https?|mailto):/i.test(url)) throw new Error(`Lumari doesn't open this address: ${url}`);
    this.externalUrls.push(url);
  }

  async cookie(url: string, name: string) {
    return this.cookies.get(`${url} ${name}`);
  }

  async clearCookies() {
    this.cookies.clear();
  }

  createWindow(options: WindowOptions): MemoryWindow {
    const window = new MemoryWindow(this, options);
    this.windows.push(window);
    return window;
  }

  closed(window: MemoryWindow) {
    // The window must still be in the list. For one already removed, `indexOf` gives -1, and
    // `splice` would take out the last window instead.
    this.windows.splice(this.windows.indexOf(window), 1);
    if (this.windows.length === 0 && this.exitCode === undefined) this.emit('window-all-closed');
  }

  focusedWindow() {
    return this.focused;
  }

  lostFocus(window: MemoryWindow) {
    // Another window may already have the focus when this one reports its loss, and must keep it.
    if (this.focused === window) this.focused = undefined;
  }

  answer(message: string, reply: (from: Sender, ...values: unknown[]) => unknown) {
    // A second registration for the same message replaces the first.
    this.answers.set(message, reply);
  }

  receive(message: string, handler: (from: Sender, ...values: unknown[]) => void) {
    this.receivers.set(message, handler);
  }

  handle(name: string, handler: CallHandler) {
    this.calls.set(name, handler);
  }

  setApplicationMenu(menus: MenuItem[]) {
    this.applicationMenu = menus;
  }

  /** Simulates a shortcut, such as "Ctrl+W". Returns false if no menu item has it. */
  press(keys: string): boolean {
    // Both sides go through the same normalisation for this system. The lookup uses the menu as
    // last set, so nothing matches before `setApplicationMenu`.
    const item = itemsByKeys(this.applicationMenu, this.os).get(normalizeKeys(keys, this.os));
    if (item) this.choose(item);
    return item !== undefined;
  }

  /** Simulates choosing a menu item. */
  choose(item: MenuItem) {
    // These two roles take precedence over an item's own `click`. Closing goes through
    // `pressClose` of the focused window and does nothing without one. An item with another role
    // and no `click` has no effect here.
    if (item.role === 'quit') this.quit();
    else if (item.role === 'close') this.focused?.pressClose();
    else item.click?.();
  }

  createTray(icon: string): TrayIcon | undefined {
    if (this.#settings.tray === false) return undefined;
    this.tray = new MemoryTray(icon);
    return this.tray;
  }

  notify(options: NotificationOptions): ShownNotification | undefined {
    if (this.#settings.notifications === false) return undefined;
    const notification = new MemoryNotification(options);
    this.notifications.push(notification);
    return notification;
  }
}

export class MemoryTray implements TrayIcon {
  menu: MenuItem[] = [];
  /** False simulates a desktop whose panel isn't running. */
  visible = true;
  /** Counts the calls to `popUpMenu`. */
  popUps = 0;
  readonly #clicked = new Listeners<[]>();
  readonly #rightClicked = new Listeners<[]>();

  constructor(readonly icon: string) {}

  isShown() {
    return this.visible;
  }

  setMenu(items: MenuItem[]) {
    this.menu = items;
  }

  onClick(listener: () => void) {
    this.#clicked.add(listener);
  }

  onRightClick(listener: () => void) {
    this.#rightClicked.add(listener);
  }

  popUpMenu() {
    this.popUps++;
  }

  click() {
    this.#clicked.emit();
  }

  rightClick() {
    this.#rightClicked.emit();
  }
}

export class MemoryNotification implements ShownNotification {
  open = true;
  /** Simulates the desktop's answer: whether it has taken the notification. */
  answer!: (isShown: boolean) => void;
  /**
   * The executor runs while the fields are initialised, so `answer` can be called as soon as the
   * object exists. Until then `shown` stays pending, and only the first answer counts.
   */
  readonly shown = new Promise<boolean>((resolve) => (this.answer = resolve));
  readonly #events = { click: new Listeners<[]>(), close: new Listeners<[]>() };
  readonly #actionChosen = new Listeners<[index: number]>();

  constructor(readonly options: NotificationOptions) {}

  on(event: 'click' | 'close', listener: () => void) {
    this.#events[event].add(listener);
  }

  onAction(listener: (index: number) => void) {
    this.#actionChosen.add(listener);
  }

  click() {
    this.#events.click.emit();
  }

  chooseAction(index: number) {
    this.#actionChosen.emit(index);
  }

  close() {
    // Listeners hear of the closing once, however often this is called.
    if (!this.open) return;
    this.open = false;
    this.#events.close.emit();
  }
}
