import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { MenuItem, Sender, ShellWindow, TextContext, WindowOptions, WindowState } from '../DesktopPlatform.ts';
import { isCancelled, Listeners } from '../Listeners.ts';
import type { PageBridge } from '../PageBridge.ts';
import { pack, readReply, unpack } from '../values.ts';
import type { MemoryDesktop } from './MemoryDesktop.ts';

/** An in-memory window. Tests inspect its state, and simulate both the page and the user. */
export class MemoryWindow implements ShellWindow {
  state: WindowState = 'hidden';
  /** The current URL. Undefined until the first page has loaded. */
  url?: string;
  /** Counts the page loads, including reloads. */
  loads = 0;
  /** The globals that the page's bridge has published. */
  readonly published = new Map<string, unknown>();
  readonly #navigate = new Listeners<[target: string, cancel: () => void]>();
  readonly #redirect = new Listeners<[target: string]>();
  readonly #loadFailure = new Listeners<[target: string, reason: string, cancel: () => void]>();
  readonly #openWindow = new Listeners<[url: string]>();
  readonly #closing = new Listeners<[cancel: () => void]>();
  readonly #closed = new Listeners<[]>();
  readonly #scriptError = new Listeners<[description: string]>();
  readonly #pageFailure = new Listeners<[failure: 'crashed' | 'unresponsive']>();
  #textMenu: (target: TextContext) => MenuItem[] = () => [];
  #answers = new Map<string, unknown>();
  /** Messages that arrived before their first listener. */
  #queued: [message: string, values: unknown[]][] = [];
  #listeners: [message: string, listener: (...values: unknown[]) => void][] = [];

  constructor(
    readonly desktop: MemoryDesktop,
    readonly options: WindowOptions,
  ) {}

  show() {
    if (this.state === 'hidden') this.state = 'normal';
  }

  hide() {
    if (this.state === 'closed') return;
    this.state = 'hidden';
    this.desktop.lostFocus(this);
  }

  restore() {
    if (this.state === 'minimized') this.state = 'normal';
  }

  focus() {
    if (this.state !== 'closed') this.desktop.focused = this;
  }

  close() {
    if (this.state === 'closed') return;
    this.state = 'closed';
    this.desktop.lostFocus(this);
    this.#closed.emit();
    this.desktop.closed(this);
  }

  loadFile(path: string, { query = '', fragment = '' } = {}) {
    return this.loadUrl(pathToFileURL(resolve(this.desktop.programFolder, path)).href + query + fragment);
  }

  async loadUrl(url: string) {
    if (this.state === 'closed') return;
    const answers = new Map<string, unknown>();
    for (const message of this.options.questions ?? []) {
      const answer = await this.desktop.answers.get(message)?.({ window: this, url, topFrame: true });
      answers.set(message, unpack(pack([answer]))[0]);
    }
    this.url = url;
    if (++this.loads === 1 && this.options.show) this.show();
    this.#answers = answers;
    this.#listeners = [];
    this.published.clear();
  }

  async reload() {
    if (this.url) await this.loadUrl(this.url);
  }

  onNavigate(listener: (target: string, cancel: () => void) => void) {
    this.#navigate.add(listener);
  }

  onRedirect(listener: (target: string) => void) {
    this.#redirect.add(listener);
  }

  onLoadFailure(listener: (target: string, reason: string, cancel: () => void) => void) {
    this.#loadFailure.add(listener);
  }

  onOpenWindow(listener: (url: string) => void) {
    this.#openWindow.add(listener);
  }

  onTextMenu(build: (target: TextContext) => MenuItem[]) {
    this.#textMenu = build;
  }

  onClose(listener: (cancel: () => void) => void) {
    this.#closing.add(listener);
  }

  onClosed(listener: () => void) {
    this.#closed.add(listener);
  }

  onScriptError(listener: (description: string) => void) {
    this.#scriptError.add(listener);
  }

  onPageFailure(listener: (failure: 'crashed' | 'unresponsive') => void) {
    this.#pageFailure.add(listener);
  }

  send(message: string, ...values: unknown[]) {
    if (this.state === 'closed') return;
    const copies = unpack(pack(values));
    const matching = this.#listeners.filter(([name]) => name === message);
    if (matching.length === 0) this.#queued.push([message, copies]);
    for (const [, listener] of matching) listener(...copies);
  }

  /** The page side of the message channel, as a bridge script gets it. */
  readonly page: PageBridge = {
    os: 'linux',
    ask: (message) => {
      if (!this.#answers.has(message)) throw new Error(`"${message}" is not among this window's questions.`);
      return this.#answers.get(message);
    },
    tell: (message, ...values) => this.tellFrom({}, message, ...values),
    call: (name, ...args) => this.callFrom({}, name, ...args),
    on: (message, listener) => {
      this.#listeners.push([message, listener]);
      const queued = this.#queued;
      this.#queued = queued.filter(([name]) => name !== message);
      for (const [name, values] of queued) if (name === message) listener(...values);
    },
    publish: (name, value) => void this.published.set(name, value),
  };

  /** Simulates a message from another sender, such as a frame or a foreign page. */
  tellFrom(from: Partial<Sender>, message: string, ...values: unknown[]) {
    this.desktop.receivers.get(message)?.(this.#sender(from), ...unpack(pack(values)));
  }

  /** Like `tellFrom`, for a call. It rejects if the calling document is gone by the time of the reply. */
  async callFrom(from: Partial<Sender>, name: string, ...args: unknown[]): Promise<unknown> {
    const { loads } = this;
    const reply = await this.desktop.calls.run(name, this.#sender(from), unpack(pack(args)));
    if (this.loads !== loads || this.state === 'closed') throw new Error('The page is gone.');
    return readReply(reply);
  }

  #sender(overrides: Partial<Sender>): Sender {
    return { window: this, url: this.url ?? '', topFrame: true, ...overrides };
  }

  /** Simulates a navigation that the page starts. */
  async follow(target: string) {
    if (!isCancelled(this.#navigate, target)) await this.loadUrl(target);
  }

  /** Like `follow`, to a server that doesn't answer. */
  async followAndFail(target: string) {
    if (isCancelled(this.#navigate, target) || isCancelled(this.#loadFailure, target, 'ConnectionRefused')) return;
    await this.loadUrl(target);
  }

  async followRedirect(target: string) {
    this.#redirect.emit(target);
    await this.loadUrl(target);
  }

  /** Simulates the page opening a URL in a new window. */
  open(url: string) {
    this.#openWindow.emit(url);
  }

  /** Simulates a right click, and returns the menu's items. */
  rightClick(target: TextContext): MenuItem[] {
    return this.#textMenu(target);
  }

  /** Simulates a click on the window's close button. */
  pressClose() {
    if (!isCancelled(this.#closing)) this.close();
  }

  throwInPage(description: string) {
    this.#scriptError.emit(description);
  }

  fail(failure: 'crashed' | 'unresponsive') {
    this.#pageFailure.emit(failure);
  }
}
