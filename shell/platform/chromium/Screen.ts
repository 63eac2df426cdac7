import { halves, words, XConnection } from './XConnection.ts';

/** Numbers of the X protocol, as the requests and events below need them. */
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
 * Catches, shows and hides Chromium's windows through the X protocol: Chromium has no command for that. A window is
 * caught the moment it is made and kept inside an invisible one, so that nobody sees it before it is ready.
 */
export class Screen {
  /** Windows waited for, by a text in their class name. */
  readonly #wanted = new Map<string, (window: number) => void>();
  readonly #caged = new Set<number>();
  readonly #cage: number;
  readonly #pictures = new Map<number, Uint32Array>();
  /** Windows whose next change of the picture is our own. */
  readonly #pictured = new Set<number>();

  private constructor(
    private readonly server: XConnection,
    private readonly activeWindow: number,
    private readonly windowPicture: number,
  ) {
    this.#cage = server.newId();
    server.onEvent = (event) => this.#hear(event);
    // As large as a window can be, so that nothing in it ever counts as out of sight.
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

  /** Waits for a new window whose class name holds the text; it stays invisible until it is shown. */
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

  /** Asks the window manager as a person's own tools do: a program's wish to come forward is often refused. */
  activate(window: number) {
    const message = Buffer.from([event.clientMessage, 32, 0, 0]);
    const target = words(window, this.activeWindow, 2, 0, 0, 0, 0);
    const listeners = mask.substructureNotify | mask.substructureRedirect;
    this.server.tell(request.sendEvent, 0, words(this.server.root, listeners), message, target);
  }

  /** Where the window wants to be and how far a person may resize it; without a largest size, as far as they like. */
  advise(window: number, place: Pair, smallest: Pair, largest?: Pair) {
    const flags = hint.place | hint.smallest | (largest ? hint.largest : 0);
    const hints = words(flags, ...place, 0, 0, ...smallest, ...(largest ?? [0, 0]), ...Array(9).fill(0));
    const head = words(window, atom.wmNormalHints, atom.wmSizeHints, 32, hints.length / 4);
    this.server.tell(request.changeProperty, 0, head, hints);
  }

  /** Chromium gives a window its page's picture, small as it is, so ours is put back whenever that changes. */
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
