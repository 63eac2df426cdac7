import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { ChromiumProcess } from './ChromiumProcess.ts';
import type { CommandPipe, Session } from './Commands.ts';
import { NativeWindow } from './NativeWindow.ts';
import type { Profile } from './profile.ts';
import type { Screen } from './Screen.ts';

/** How long Chromium may take to open a window. A cold start from a slow disk needs several seconds. */
const OPEN_TIMEOUT_MS = 30_000;
const CLOSE_TIMEOUT_MS = 5000;

/** The suffix of a window's placeholder URL, which it has until its first page loads. */
export const BLANK = '.blank.html';

interface Attached {
  session: Session;
  targetId: string;
}

/** Opens and closes the windows of a running Chromium. */
export class Browser {
  /** Resolves when the process has ended, with a description of how. */
  readonly ended: Promise<string>;
  readonly #process: ChromiumProcess;
  readonly #pipe: CommandPipe;
  /** Windows that are being opened, by the file name in their blank URL. */
  readonly #opening = new Map<string, (page: Attached) => void>();
  /** The window that opens with Chromium. The first `openWindow` call gets it. */
  readonly #first: Promise<NativeWindow>;
  readonly #open = new Set<NativeWindow>();
  readonly #awaitingClose = new Set<NativeWindow>();
  #firstIsTaken = false;
  #opened = 0;

  constructor(
    executable: string,
    private readonly profile: Profile,
    switches: string[],
    private readonly screen?: Screen,
  ) {
    const name = this.#nextName();
    this.#process = new ChromiumProcess(executable, profile, [...switches, this.#blankWindow(name)]);
    this.#pipe = this.#process.pipe;
    this.ended = this.#process.ended;
    this.#watchPages();
    this.#first = this.#waitForWindow(name).catch(async (error) => {
      // `ended` has to resolve first, or the lost window would look like an ordinary quit.
      this.#process.kill(error.message);
      await this.ended;
      throw error;
    });
    this.#first.catch(() => {});
  }

  async openWindow(): Promise<NativeWindow> {
    if (!this.#firstIsTaken) {
      this.#firstIsTaken = true;
      return this.#first;
    }
    // Until the first window is open, a second process would start its own browser instead of handing over.
    await this.#first;
    const name = this.#nextName();
    const window = this.#waitForWindow(name);
    this.#process.forward(this.#blankWindow(name));
    return window;
  }

  async cookie(url: string, name: string): Promise<string | undefined> {
    const { hostname } = new URL(url);
    const { cookies } = await this.#pipe.browser.send('Storage.getCookies');
    // A domain with a leading dot also matches its subdomains.
    const isFor = (domain: string) => domain === hostname || (domain[0] === '.' && `.${hostname}`.endsWith(domain));
    return cookies.find((cookie) => cookie.name === name && isFor(cookie.domain))?.value;
  }

  async clearCookies() {
    await this.#pipe.browser.send('Storage.clearCookies');
  }

  /** Chromium exits with its last window, so that one is only hidden until another is open. */
  closeWindow(window: NativeWindow) {
    window.hide();
    this.#open.delete(window);
    this.#awaitingClose.add(window);
    this.#closeHidden();
  }

  #closeHidden() {
    if (this.#open.size === 0) return;
    for (const { targetId } of this.#awaitingClose) this.#pipe.browser.notify('Target.closeTarget', { targetId });
    this.#awaitingClose.clear();
  }

  /** Lets Chromium save its profile, and waits for it to exit. */
  async close() {
    this.#pipe.browser.notify('Browser.close');
    const timeout = setTimeout(() => this.#process.kill('Chromium did not close in time.'), CLOSE_TIMEOUT_MS);
    await this.ended;
    clearTimeout(timeout);
  }

  #nextName(): string {
    return `lumari-${process.pid}-${++this.#opened}${BLANK}`;
  }

  /**
   * The switch that opens an app window. The URL identifies the window, here and to the window system. The file doesn't
   * exist, so a full disk can't keep a window from opening: the load stays paused until our first page replaces it. As
   * it is a file URL, that page needs no new renderer process.
   */
  #blankWindow(name: string): string {
    return `--app=${pathToFileURL(join(this.profile.folder, name))}`;
  }

  #watchPages() {
    const { browser } = this.#pipe;
    browser.on('Target.attachedToTarget', ({ sessionId, targetInfo: { targetId, url } }) => {
      const session = this.#pipe.session(sessionId);
      const name = [...this.#opening.keys()].find((name) => url.includes(name));
      if (name) {
        this.#opening.get(name)?.({ session, targetId });
        this.#opening.delete(name);
      } else if (url.startsWith('devtools:')) {
        session.notify('Runtime.runIfWaitingForDebugger');
      } else {
        // A window opened by a page (the shell learns of that through `onOpenWindow`) or by Chromium itself.
        browser.notify('Target.closeTarget', { targetId });
      }
    });
    browser.notify('Target.setAutoAttach', {
      autoAttach: true,
      waitForDebuggerOnStart: true,
      flatten: true,
      filter: [{ type: 'page' }],
    });
  }

  /** Waits until a new window is attached and, under X11, exists on the screen. Its page stays paused. */
  async #waitForWindow(name: string): Promise<NativeWindow> {
    const { browser } = this.#pipe;
    const attached = new Promise<Attached>((resolve) => this.#opening.set(name, resolve));
    let timeout: NodeJS.Timeout | undefined;
    const failed = new Promise<never>((_, reject) => {
      browser.closed.then(() => reject(new Error('Chromium has ended.')));
      const message = `Chromium opened no window within ${OPEN_TIMEOUT_MS / 1000} seconds.`;
      timeout = setTimeout(() => reject(new Error(message)), OPEN_TIMEOUT_MS);
    });
    const opened = Promise.all([attached, this.screen?.captureWindow(name)]);
    const [{ session, targetId }, xWindow] = await Promise.race([opened, failed]).finally(() => {
      clearTimeout(timeout);
      this.#opening.delete(name);
    });
    const window = new NativeWindow(browser, session, targetId, this.screen, xWindow);
    this.#open.add(window);
    session.closed.then(() => this.#open.delete(window));
    this.#closeHidden();
    return window;
  }
}
