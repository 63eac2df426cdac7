import { resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { MenuItem, Sender, ShellWindow, TextPlace, WindowOptions, WindowState } from '../DesktopPlatform.ts';
import type { PageBridge } from '../PageBridge.ts';
import { pack, unpack } from '../values.ts';
import type { MemoryDesktop } from './MemoryDesktop.ts';

type Handlers = {
  navigate: (target: string, cancel: () => void) => void;
  redirect: (target: string) => void;
  openWindow: (address: string) => void;
  close: (cancel: () => void) => void;
  closed: () => void;
  trouble: (trouble: 'crashed' | 'unresponsive') => void;
};

/** A window without a screen. A test reads what the shell made of it, and plays the page and the person before it. */
export class MemoryWindow implements ShellWindow {
  state: WindowState = 'hidden';
  /** What it shows; nothing before the first page. */
  address?: string;
  /** How many pages it has loaded, reloads included. */
  loads = 0;
  /** What the page's bridge has published. */
  readonly published = new Map<string, unknown>();
  readonly #handlers: { [name in keyof Handlers]: Handlers[name][] } = {
    navigate: [],
    redirect: [],
    openWindow: [],
    close: [],
    closed: [],
    trouble: [],
  };
  #textMenu: (place: TextPlace) => MenuItem[] = () => [];
  #answers = new Map<string, unknown>();
  /** Messages that nobody in the page has listened for yet wait for the first listener. */
  #waiting: [message: string, values: unknown[]][] = [];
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
    for (const handle of this.#handlers.closed) handle();
    this.desktop.closed(this);
  }

  loadFile(path: string, { query = '', fragment = '' } = {}) {
    return this.loadAddress(pathToFileURL(resolve(this.desktop.programFolder, path)).href + query + fragment);
  }

  async loadAddress(address: string) {
    if (this.state === 'closed') return;
    const answers = new Map<string, unknown>();
    for (const message of this.options.questions ?? []) {
      const answer = await this.desktop.answers.get(message)?.({ window: this, address, topFrame: true });
      answers.set(message, unpack(pack([answer]))[0]);
    }
    this.address = address;
    if (++this.loads === 1 && this.options.show) this.show();
    this.#answers = answers;
    this.#listeners = [];
    this.published.clear();
  }

  async reload() {
    if (this.address) await this.loadAddress(this.address);
  }

  onNavigate(handle: Handlers['navigate']) {
    this.#handlers.navigate.push(handle);
  }

  onRedirect(handle: Handlers['redirect']) {
    this.#handlers.redirect.push(handle);
  }

  onOpenWindow(handle: Handlers['openWindow']) {
    this.#handlers.openWindow.push(handle);
  }

  onTextMenu(build: (place: TextPlace) => MenuItem[]) {
    this.#textMenu = build;
  }

  onClose(handle: Handlers['close']) {
    this.#handlers.close.push(handle);
  }

  onClosed(handle: Handlers['closed']) {
    this.#handlers.closed.push(handle);
  }

  onTrouble(handle: Handlers['trouble']) {
    this.#handlers.trouble.push(handle);
  }

  send(message: string, ...values: unknown[]) {
    if (this.state === 'closed') return;
    const copies = unpack(pack(values));
    const heard = this.#listeners.filter(([name]) => name === message);
    if (heard.length === 0) this.#waiting.push([message, copies]);
    for (const [, listener] of heard) listener(...copies);
  }

  /** The page's side of the messages, as a bridge gets it. */
  readonly page: PageBridge = {
    os: 'linux',
    frameless: false,
    ask: (message) => {
      if (!this.#answers.has(message)) throw new Error(`"${message}" is not among this window's questions.`);
      return this.#answers.get(message);
    },
    tell: (message, ...values) => this.tellFrom({}, message, ...values),
    on: (message, listener) => {
      this.#listeners.push([message, listener]);
      const waiting = this.#waiting;
      this.#waiting = waiting.filter(([name]) => name !== message);
      for (const [name, values] of waiting) if (name === message) listener(...values);
    },
    publish: (name, value) => void this.published.set(name, value),
    window: {
      minimize: () => {
        if (this.state === 'normal') this.state = 'minimized';
      },
      toggleMaximize: () => {},
      hide: () => this.hide(),
      close: () => this.pressClose(),
    },
  };

  /** A message from elsewhere than the page that the shell loaded: a frame in it, or a foreign address. */
  tellFrom(from: Partial<Sender>, message: string, ...values: unknown[]) {
    const sender = { window: this, address: this.address ?? '', topFrame: true, ...from };
    this.desktop.takers.get(message)?.(sender, ...unpack(pack(values)));
  }

  /** The page goes to another address: a link, a form, a script. */
  async follow(target: string) {
    let cancelled = false;
    for (const handle of this.#handlers.navigate) handle(target, () => (cancelled = true));
    if (!cancelled) await this.loadAddress(target);
  }

  async followRedirect(target: string) {
    for (const handle of this.#handlers.redirect) handle(target);
    await this.loadAddress(target);
  }

  /** The page asks for a new window. */
  open(address: string) {
    for (const handle of this.#handlers.openWindow) handle(address);
  }

  /** The menu that a right click shows there. */
  rightClick(place: TextPlace): MenuItem[] {
    return this.#textMenu(place);
  }

  /** The close control of the window's frame. */
  pressClose() {
    let cancelled = false;
    for (const handle of this.#handlers.close) handle(() => (cancelled = true));
    if (!cancelled) this.close();
  }

  fail(trouble: 'crashed' | 'unresponsive') {
    for (const handle of this.#handlers.trouble) handle(trouble);
  }
}
