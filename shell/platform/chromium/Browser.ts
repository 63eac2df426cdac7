import { type ChildProcess, spawn } from 'node:child_process';
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Readable, Writable } from 'node:stream';
import { pathToFileURL } from 'node:url';
import { CommandPipe, type Session } from './Commands.ts';
import { NativeWindow } from './NativeWindow.ts';
import type { Screen } from './Screen.ts';

/** Makes Chromium the windows of a program instead of a browser. */
const behaviour = [
  '--class=Lumari',
  '--no-first-run',
  '--no-default-browser-check',
  '--hide-crash-restore-bubble',
  // The profile is for the user's eyes only; the desktop's key ring could ask for its password at each start.
  '--password-store=basic',
  '--disable-background-networking',
  '--disable-breakpad',
  '--disable-component-update',
  '--disable-default-apps',
  '--disable-sync',
  // A minimised window still has reminders to give on time.
  '--disable-background-timer-throttling',
  '--disable-renderer-backgrounding',
];

/** How the address of a window ends before it has a page. */
export const BLANK = '.blank.html';

interface Attached {
  session: Session;
  targetId: string;
}

/** A running Chromium. It ends by itself when its command pipe breaks. */
export class Browser {
  /** Settles when the process has ended. */
  readonly ended: Promise<unknown>;
  readonly #process: ChildProcess;
  readonly #pipe: CommandPipe;
  readonly #blankPages: string;
  /** What every start with this profile needs. */
  readonly #common: string[];
  /** Windows on their way, by the file name of their blank page. */
  readonly #awaited = new Map<string, (page: Attached) => void>();
  /** Opened together with Chromium, for whoever needs a window first. */
  readonly #first: Promise<NativeWindow>;
  readonly #open = new Set<NativeWindow>();
  readonly #leaving = new Set<NativeWindow>();
  #firstIsTaken = false;
  #opened = 0;

  constructor(
    private readonly program: string,
    profile: string,
    switches: string[],
    private readonly screen?: Screen,
  ) {
    this.#common = [`--user-data-dir=${profile}`];
    // Chromium refuses root its sandbox, and says so over every page unless it is under test.
    if (process.getuid?.() === 0) this.#common.push('--no-sandbox', '--test-type');
    this.#blankPages = join(profile, 'windows');
    rmSync(this.#blankPages, { recursive: true, force: true });
    mkdirSync(this.#blankPages);
    const name = this.#nextName();
    const own = [...this.#common, '--remote-debugging-pipe', ...behaviour, ...switches, this.#blankWindow(name)];
    this.#process = spawn(program, own, {
      stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
      // Ctrl+C in a terminal is for the main process, which then closes the browser in order.
      detached: true,
      // Else it keeps its crash reports in the folder of the user's own browser.
      env: { ...process.env, BREAKPAD_DUMP_LOCATION: join(profile, 'Crash Reports') },
    });
    this.#pipe = new CommandPipe(this.#process.stdio[3] as Writable, this.#process.stdio[4] as Readable);
    this.ended = new Promise((resolve) => this.#process.once('error', resolve).once('exit', resolve));
    this.ended.then(() => this.#pipe.end());
    this.#watchPages();
    this.#first = this.#meet(name);
    this.#first.catch(() => {});
  }

  async openWindow(): Promise<NativeWindow> {
    if (!this.#firstIsTaken) {
      this.#firstIsTaken = true;
      return this.#first;
    }
    // Before its first window is there, Chromium doesn't yet take in the next: that would start a browser of its own.
    await this.#first;
    const name = this.#nextName();
    const window = this.#meet(name);
    // A second start with the same profile hands its window over to this one and ends at once.
    const child = spawn(this.program, [...this.#common, this.#blankWindow(name)], { stdio: 'ignore' });
    child.once('error', () => {});
    this.ended.then(() => child.kill('SIGKILL'));
    return window;
  }

  async cookie(address: string, name: string): Promise<string | undefined> {
    const { hostname } = new URL(address);
    const { cookies } = await this.#pipe.browser.send('Storage.getCookies');
    // A domain with a point in front stands for the hosts under it, too.
    const isFor = (domain: string) => domain === hostname || (domain[0] === '.' && `.${hostname}`.endsWith(domain));
    return cookies.find((cookie) => cookie.name === name && isFor(cookie.domain))?.value;
  }

  async clearCookies() {
    await this.#pipe.browser.send('Storage.clearCookies');
  }

  /** Chromium ends with its last window, so that one only hides until there is another. */
  closeWindow(window: NativeWindow) {
    window.hide();
    this.#open.delete(window);
    this.#leaving.add(window);
    this.#closeLeaving();
  }

  #closeLeaving() {
    if (this.#open.size === 0) return;
    for (const { targetId } of this.#leaving) this.#pipe.browser.tell('Target.closeTarget', { targetId });
    this.#leaving.clear();
  }

  /** Lets Chromium write what it still holds, and waits until it has gone. */
  async close() {
    this.#pipe.browser.tell('Browser.close');
    const late = setTimeout(() => this.#process.kill('SIGKILL'), 5000);
    await this.ended;
    clearTimeout(late);
  }

  #nextName(): string {
    return `lumari-${process.pid}-${++this.#opened}${BLANK}`;
  }

  /**
   * The switch that opens an app window on an empty file of its own. Its address names the window, here and to the
   * window system, and Chromium goes on from there to a page of ours without another process.
   */
  #blankWindow(name: string): string {
    const path = join(this.#blankPages, name);
    writeFileSync(path, '<!doctype html><title>Lumari</title>');
    return `--app=${pathToFileURL(path)}`;
  }

  #watchPages() {
    const { browser } = this.#pipe;
    browser.on('Target.attachedToTarget', ({ sessionId, targetInfo: { targetId, url } }) => {
      const session = this.#pipe.session(sessionId);
      const name = [...this.#awaited.keys()].find((name) => url.includes(name));
      if (name) {
        this.#awaited.get(name)?.({ session, targetId });
        this.#awaited.delete(name);
      } else if (url.startsWith('devtools:')) {
        session.tell('Runtime.runIfWaitingForDebugger');
      } else {
        // A window that nobody here asked for: a page's own wish, which its window hears of, or Chromium's.
        browser.tell('Target.closeTarget', { targetId });
      }
    });
    browser.tell('Target.setAutoAttach', {
      autoAttach: true,
      waitForDebuggerOnStart: true,
      flatten: true,
      filter: [{ type: 'page' }],
    });
  }

  /** Waits for a window here and on the screen. Its page waits too, until somebody has made it ready to run. */
  async #meet(name: string): Promise<NativeWindow> {
    const { browser } = this.#pipe;
    const caught = this.screen?.catchWindow(name);
    const { session, targetId } = await new Promise<Attached>((resolve, reject) => {
      this.#awaited.set(name, resolve);
      browser.closed.then(() => reject(new Error('Chromium has ended.')));
    });
    const window = new NativeWindow(browser, session, targetId, this.screen, await caught);
    this.#open.add(window);
    session.closed.then(() => this.#open.delete(window));
    this.#closeLeaving();
    return window;
  }
}
