/*
 * Represents a window to the program from the moment it is requested, although Chromium opens it
 * later. Methods change `state` at once and leave the work on the native window or page to a
 * promise, so callers see the new state before the screen does. Actions queued on that promise run
 * in the order of the calls. Every way of closing meets in `markClosed`, which tells the listeners
 * first and the desktop afterwards.
 */
import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { MenuItem, MenuRole, ShellWindow, TextContext, WindowOptions, WindowState } from '../DesktopPlatform.ts';
import { isCancelled, Listeners } from '../Listeners.ts';
import type { ChromiumDesktop } from './ChromiumDesktop.ts';
import type { NativeWindow } from './NativeWindow.ts';
import { Page } from './Page.ts';

/** Chromium's editing command for each menu role that edits text. */
const editCommands: Partial<Record<MenuRole, string>> = {
  undo: 'Undo',
  redo: 'Redo',
  cut: 'Cut',
  copy: 'Copy',
  paste: 'Paste',
  pasteAndMatchStyle: 'PasteAndMatchStyle',
  delete: 'Delete',
  selectAll: 'SelectAll',
};

interface Opened {
  native: NativeWindow;
  page: Page;
}

/** One of the program's windows. Operations requested before Chromium has opened it are queued until then. */
export class ChromiumWindow implements ShellWindow {
  /**
   * Starts as `hidden`; `show` makes it `normal`, and `setVisible` switches between `normal` and
   * `minimized`. No method here leaves `closed`.
   */
  state: WindowState = 'hidden';
  readonly navigate = new Listeners<[target: string, cancel: () => void]>();
  readonly redirect = new Listeners<[target: string]>();
  readonly loadFailure = new Listeners<[target: string, reason: string, cancel: () => void]>();
  readonly openWindow = new Listeners<[url: string]>();
  readonly closing = new Listeners<[cancel: () => void]>();
  readonly pageFailure = new Listeners<[failure: 'crashed' | 'unresponsive']>();
  readonly scriptError = new Listeners<[description: string]>();
  readonly #closed = new Listeners<[]>();
  readonly #opened: Promise<Opened>;
  #page?: Page;
  /**
   * Tells a window that was never shown from one that was hidden again, so that a later page load
   * doesn't bring back the latter.
   */
  #hasAppeared = false;
  textMenu: (target: TextContext) => MenuItem[] = () => [];

  constructor(
    private readonly desktop: ChromiumDesktop,
    readonly options: WindowOptions,
    opening: Promise<NativeWindow>,
  ) {
    // Queued actions wait for this callback to return, so the page exists and placement has begun
    // before the first `show` reaches the native window.
    this.#opened = opening.then((native) => {
      native.session.closed.then(() => this.markClosed());
      const page = new Page(desktop, this, native.session, native.targetId);
      this.#page = page;
      // `JSON.stringify` turns the title into a quoted script string, so quotes and backslashes in
      // it can't break the expression.
      native.session.notify('Runtime.evaluate', {
        expression: `document.title = ${JSON.stringify(options.title ?? '')}`,
      });
      native.setBackground(options.background);
      native.place(options);
      return { native, page };
    });
    // A window that fails to open counts as closed, so the desktop doesn't keep it in its set.
    this.#opened.catch(() => this.markClosed());
  }

  show() {
    // Ignores a minimised window too; bringing that back is the job of `restore`.
    if (this.state !== 'hidden') return;
    this.state = 'normal';
    this.#hasAppeared = true;
    this.#whenOpen(({ native }) => native.show(this.options.icon));
  }

  hide() {
    if (this.state === 'hidden' || this.state === 'closed') return;
    this.state = 'hidden';
    this.desktop.setFocus(this, false);
    this.#whenOpen(({ native }) => native.hide());
  }

  restore() {
    // Leaves `state` alone: it becomes `normal` when the page reports that it is visible.
    if (this.state === 'minimized') this.#whenOpen(({ native }) => native.restore());
  }

  focus() {
    // Without this check the desktop would keep a closed window as the focused one.
    if (this.state === 'closed') return;
    this.desktop.setFocus(this, true);
    this.#whenOpen(({ native }) => native.focus());
  }

  /**
   * Closes without asking the `closing` listeners. If Chromium is still opening the window, the
   * native one is closed as soon as it exists.
   */
  close() {
    this.#whenOpen(({ native }) => this.desktop.closeNative(native));
    this.markClosed();
  }

  /** Marks the window as closed, whoever closed it. */
  markClosed() {
    // Several paths can lead here for the same window, such as `close` and then the end of its
    // session. This check lets the listeners hear of it once.
    if (this.state === 'closed') return;
    this.state = 'closed';
    this.desktop.setFocus(this, false);
    this.#closed.emit();
    this.desktop.removeWindow(this);
  }

  /** Resolves once everything that the page has sent so far has reached its handler. */
  async flush() {
    await this.#page?.flush();
  }

  get isClosed() {
    return this.state === 'closed';
  }

  loadFile(path: string, { query = '', fragment = '' } = {}) {
    return this.loadUrl(pathToFileURL(resolve(this.desktop.programFolder, path)).href + query + fragment);
  }

  async loadUrl(url: string) {
    const { page } = await this.#opened;
    // `finally` shows the window after a failed load as well, and still passes the rejection on to
    // the caller.
    await page.load(url).finally(() => this.showWhenReady());
  }

  /** Called when the first page is ready to be seen, or has failed to load. */
  showWhenReady() {
    if (this.options.show && !this.#hasAppeared) this.show();
  }

  async reload() {
    await (await this.#opened).page.reload();
  }

  onNavigate(listener: (target: string, cancel: () => void) => void) {
    this.navigate.add(listener);
  }

  onRedirect(listener: (target: string) => void) {
    this.redirect.add(listener);
  }

  onLoadFailure(listener: (target: string, reason: string, cancel: () => void) => void) {
    this.loadFailure.add(listener);
  }

  onOpenWindow(listener: (url: string) => void) {
    this.openWindow.add(listener);
  }

  onTextMenu(build: (target: TextContext) => MenuItem[]) {
    // Unlike the other listeners, a new builder replaces the previous one.
    this.textMenu = build;
  }

  onClose(listener: (cancel: () => void) => void) {
    this.closing.add(listener);
    // The update runs after the listener has been added, even if the window is already open.
    this.#whenOpen(({ page }) => page.controls.update());
  }

  onClosed(listener: () => void) {
    this.#closed.add(listener);
  }

  onScriptError(listener: (description: string) => void) {
    this.scriptError.add(listener);
  }

  onPageFailure(listener: (failure: 'crashed' | 'unresponsive') => void) {
    this.pageFailure.add(listener);
  }

  send(message: string, ...values: unknown[]) {
    this.#whenOpen(({ page }) => page.send(message, values));
  }

  menuChanged() {
    this.#whenOpen(({ page }) => page.controls.update());
  }

  /** Follows the page's visibility, which changes when the user minimises or restores the window. */
  setVisible(visible: boolean) {
    // Hiding a window can make its page invisible too, but `hide` has already set `hidden`, which
    // this leaves unchanged.
    if (this.state === 'normal' && !visible) this.state = 'minimized';
    else if (this.state === 'minimized' && visible) this.state = 'normal';
  }

  /** Performs a menu item's role or, without one, runs its click handler. */
  choose({ role, click }: MenuItem) {
    // A role takes precedence: an item with both a role and a click handler never runs the handler
    // here.
    if (!role) click?.();
    else if (role === 'quit') this.desktop.quit();
    else if (role === 'close') this.#requestClose();
    else if (role === 'minimize') this.#whenOpen(({ native }) => native.minimize());
    else if (role === 'reload' || role === 'forceReload') this.reload().catch(() => {});
    else if (role === 'toggleDevTools') this.#whenOpen(({ native }) => native.openDevTools());
    else this.#whenOpen(({ page }) => page.edit(editCommands[role] ?? ''));
  }

  #requestClose() {
    // One listener that cancels is enough to keep the window open.
    if (!isCancelled(this.closing)) this.close();
  }

  #whenOpen(action: (opened: Opened) => void) {
    // If the window never opened, the action is dropped silently, as the constructor already marks
    // the window as closed.
    this.#opened.then(action, () => {});
  }
}
