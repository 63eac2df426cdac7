import { halves, words, XConnection } from './XConnection.ts';

/** Constants of the X11 protocol. */
const request = {
  createWindow: 1,
  changeWindowAttributes: 2,
  reparentWindow: 7,
  mapWindow: 8,
  unmapWindow: 10,
  internAtom: 16,
  changeProperty: 18,
  getProperty: 20,
  sendEvent: 25,
};
const event = { createNotify: 16, propertyNotify: 28, clientMessage: 33 };
const eventMask = 1 << 11;
const mask = { substructureNotify: 1 << 19, substructureRedirect: 1 << 20, propertyChange: 1 << 22 };
const atom = { cardinal: 6, wmNormalHints: 40, wmSizeHints: 41, wmClass: 67 };
const hint = { place: 1 << 0, smallest: 1 << 4, largest: 1 << 5 };

type Pair = [number, number];

/**
 * Shows and hides Chromium's windows through X11, because Chromium has no command for that. Each new window is
 * reparented into an unmapped container as soon as it is created, so that it stays invisible until it is ready.
 */
export class Screen {
  /** Callbacks that wait for a window, keyed by a substring of its WM_CLASS. */
  readonly #wanted = new Map<string, (window: number) => void>();
  readonly #caged = new Set<number>();
  readonly #cage: number;
  readonly #pictures = new Map<number, Uint32Array>();
  /** Windows whose icon we have just set. Their next icon change event is our own and is ignored. */
  readonly #pictured = new Set<number>();

  private constructor(
    private readonly server: XConnection,
    private readonly activeWindow: number,
    private readonly windowPicture: number,
  ) {
    this.#cage = server.newId();
    server.onEvent = (event) => this.#hear(event);
    // The container has the maximum size, so that no window in it counts as off screen.
    const place = halves(0, 0, 32_767, 32_767, 0, 1);
    server.tell(request.createWindow, 0, words(this.#cage, server.root), place, words(0, 0));
    this.#watch(server.root, mask.substructureNotify);
  }

  static async open(display: string): Promise<Screen> {
    const server = await XConnection.open(display);
    const atoms = ['_NET_ACTIVE_WINDOW', '_NET_WM_ICON'].map(async (name) => {
      const answer = await server.ask(request.internAtom, 0, halves(name.length, 0), Buffer.from(name));
      return answer?.readUInt32LE(8) ?? 0;
    });
    const [activeWindow, windowPicture] = await Promise.all(atoms);
    return new Screen(server, activeWindow, windowPicture);
  }

  /** Resolves to the id of a new window whose WM_CLASS contains `text`. The window stays invisible until `show`. */
  catchWindow(text: string): Promise<number> {
    return new Promise((resolve) => this.#wanted.set(text, resolve));
  }

  show(window: number, [left, top]: Pair) {
    if (this.#caged.delete(window)) {
      this.server.tell(request.reparentWindow, 0, words(window, this.server.root), halves(left, top));
    } else {
      this.server.tell(request.mapWindow, 0, words(window));
    }
  }

  hide(window: number) {
    this.server.tell(request.unmapWindow, 0, words(window));
  }

  /**
   * Raises and focuses a window. The request claims to come from a pager (source 2), because window managers often
   * refuse one from an application.
   */
  activate(window: number) {
    const message = Buffer.from([event.clientMessage, 32, 0, 0]);
    const target = words(window, this.activeWindow, 2, 0, 0, 0, 0);
    const listeners = mask.substructureNotify | mask.substructureRedirect;
    this.server.tell(request.sendEvent, 0, words(this.server.root, listeners), message, target);
  }

  /** Tells the window manager the window's position and size limits (WM_NORMAL_HINTS). */
  advise(window: number, place: Pair, smallest: Pair, largest?: Pair) {
    const flags = hint.place | hint.smallest | (largest ? hint.largest : 0);
    const hints = words(flags, ...place, 0, 0, ...smallest, ...(largest ?? [0, 0]), ...Array(9).fill(0));
    const head = words(window, atom.wmNormalHints, atom.wmSizeHints, 32, hints.length / 4);
    this.server.tell(request.changeProperty, 0, head, hints);
  }

  /**
   * Sets the window's icon. Chromium replaces it with the page's low-resolution favicon, so it is set again after each
   * change.
   */
  setPicture(window: number, picture: Uint32Array) {
    this.#pictures.set(window, picture);
    this.#pictured.add(window);
    const head = words(window, this.windowPicture, atom.cardinal, 32, picture.length);
    this.server.tell(request.changeProperty, 0, head, Buffer.from(picture.buffer));
  }

  #watch(window: number, events: number) {
    this.server.tell(request.changeWindowAttributes, 0, words(window, eventMask, events));
  }

  #hear(message: Buffer) {
    const [type, first, second] = [message[0], message.readUInt32LE(4), message.readUInt32LE(8)];
    if (type === event.propertyNotify && second === this.windowPicture) {
      const picture = this.#pictures.get(first);
      if (!this.#pictured.delete(first) && picture) this.setPicture(first, picture);
    } else if (this.#wanted.size > 0 && type === event.createNotify) {
      this.#watch(second, mask.propertyChange);
      this.#recognise(second);
    } else if (this.#wanted.size > 0 && type === event.propertyNotify && second === atom.wmClass) {
      this.#recognise(first);
    }
  }

  async #recognise(window: number) {
    const answer = await this.server.ask(request.getProperty, 0, words(window, atom.wmClass, 0, 0, 256));
    const name = answer?.subarray(32).toString('latin1') ?? '';
    for (const [text, found] of this.#wanted) {
      if (!name.includes(text)) continue;
      this.#wanted.delete(text);
      this.#caged.add(window);
      this.server.tell(request.reparentWindow, 0, words(window, this.#cage), halves(0, 0));
      found(window);
    }
  }
}
