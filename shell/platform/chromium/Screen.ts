import { uint16s, uint32s, XConnection } from './XConnection.ts';

/** Constants of the X11 protocol. */
const opcode = {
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
const event = { createNotify: 16, unmapNotify: 18, propertyNotify: 28, clientMessage: 33 };
const attributeMask = { overrideRedirect: 1 << 9, eventMask: 1 << 11 };
const mask = { substructureNotify: 1 << 19, substructureRedirect: 1 << 20, propertyChange: 1 << 22 };
const atom = { atom: 4, cardinal: 6, wmNormalHints: 40, wmSizeHints: 41, wmClass: 67 };
const hint = { position: 1 << 0, minSize: 1 << 4, maxSize: 1 << 5 };

/** How long the window manager may take to report a frame's size. */
const FRAME_TIMEOUT_MS = 1000;

/** Atoms without a fixed number. The server assigns one to each name. */
const atomNames = {
  activeWindow: '_NET_ACTIVE_WINDOW',
  icon: '_NET_WM_ICON',
  state: '_NET_WM_STATE',
  maximizedWidth: '_NET_WM_STATE_MAXIMIZED_HORZ',
  maximizedHeight: '_NET_WM_STATE_MAXIMIZED_VERT',
  fullScreen: '_NET_WM_STATE_FULLSCREEN',
  supported: '_NET_SUPPORTED',
  requestFrameExtents: '_NET_REQUEST_FRAME_EXTENTS',
  frameExtents: '_NET_FRAME_EXTENTS',
};

type Pair = [number, number];

/**
 * Shows and hides Chromium's windows through X11, because Chromium has no command for that. Each new window is
 * reparented into an unmapped container as soon as it is created, so that it stays invisible until it is ready.
 */
export class Screen {
  /** Callbacks that wait for a window, keyed by a substring of its WM_CLASS. */
  readonly #waiting = new Map<string, (window: number) => void>();
  readonly #contained = new Set<number>();
  readonly #container: number;
  /** Whether a window was maximised or full screen when it was hidden, as the atoms of those states. */
  readonly #states = new Map<number, number[]>();
  readonly #icons = new Map<number, Uint32Array>();
  /** Windows whose icon we have just set. Their next icon change event is our own and is ignored. */
  readonly #ownIconChanges = new Set<number>();
  /** Callbacks that wait for the window manager to report a frame's size, by window. */
  readonly #awaitingFrame = new Map<number, () => void>();

  private constructor(
    private readonly server: XConnection,
    private readonly atoms: Record<keyof typeof atomNames, number>,
  ) {
    this.#container = server.newId();
    server.onEvent = (event) => this.#onEvent(event);
    // The container has the maximum size, so that no window in it counts as off screen. Without override-redirect, xfwm4
    // computes a shadow of that size for it, and crashes.
    const geometry = uint16s(0, 0, 32_767, 32_767, 0, 1);
    const attributes = uint32s(0, attributeMask.overrideRedirect, 1);
    server.send(opcode.createWindow, 0, uint32s(this.#container, server.root), geometry, attributes);
    this.#selectEvents(server.root, mask.substructureNotify);
  }

  static async open(display: string): Promise<Screen> {
    const server = await XConnection.open(display);
    const atoms = Object.entries(atomNames).map(async ([key, name]) => {
      const reply = await server.request(opcode.internAtom, 0, uint16s(name.length, 0), Buffer.from(name));
      return [key, reply?.readUInt32LE(8) ?? 0];
    });
    return new Screen(server, Object.fromEntries(await Promise.all(atoms)));
  }

  /** Resolves to the id of a new window whose WM_CLASS contains `text`. The window stays invisible until `show`. */
  captureWindow(text: string): Promise<number> {
    return new Promise((resolve) => this.#waiting.set(text, resolve));
  }

  show(window: number, [left, top]: Pair) {
    if (this.#contained.delete(window)) {
      this.server.send(opcode.reparentWindow, 0, uint32s(window, this.server.root), uint16s(left, top));
    } else {
      const states = this.#states.get(window);
      if (states?.length) {
        const header = uint32s(window, this.atoms.state, atom.atom, 32, states.length);
        this.server.send(opcode.changeProperty, 0, header, uint32s(...states));
      }
      this.server.send(opcode.mapWindow, 0, uint32s(window));
    }
  }

  hide(window: number) {
    this.#rememberStates(window);
    this.server.send(opcode.unmapWindow, 0, uint32s(window));
    // A minimised window is unmapped already, so only this tells the window manager to forget it.
    this.#sendToWindowManager(event.unmapNotify, 0, this.server.root, window, 0, 0, 0, 0, 0);
  }

  /** Window managers forget the states of a hidden window. */
  async #rememberStates(window: number) {
    const { state, maximizedWidth, maximizedHeight, fullScreen } = this.atoms;
    const states = await this.#readNumbers(window, state);
    const kept = [maximizedWidth, maximizedHeight, fullScreen].filter((value) => states.includes(value));
    this.#states.set(window, kept);
  }

  /**
   * Raises and focuses a window. The request claims to come from a pager (source 2), because window managers often
   * refuse one from an application.
   */
  activate(window: number) {
    this.#tellWindowManager(window, this.atoms.activeWindow, 2);
  }

  /**
   * Returns the width and height in pixels that the window manager's frame will add to a window that isn't shown yet.
   * Both are 0 if there is no window manager, or if it doesn't report them.
   */
  async frameSize(window: number): Promise<Pair> {
    const { supported, requestFrameExtents, frameExtents } = this.atoms;
    if (!(await this.#readNumbers(this.server.root, supported)).includes(requestFrameExtents)) return [0, 0];
    await new Promise<void>((resolve) => {
      this.#awaitingFrame.set(window, resolve);
      setTimeout(resolve, FRAME_TIMEOUT_MS).unref();
      this.#tellWindowManager(window, requestFrameExtents);
    });
    this.#awaitingFrame.delete(window);
    const [left = 0, right = 0, top = 0, bottom = 0] = await this.#readNumbers(window, frameExtents);
    return [left + right, top + bottom];
  }

  /** Tells the window manager the window's position and size limits (WM_NORMAL_HINTS). */
  setSizeHints(window: number, position: Pair, minSize: Pair, maxSize?: Pair) {
    const flags = hint.position | hint.minSize | (maxSize ? hint.maxSize : 0);
    const hints = uint32s(flags, ...position, 0, 0, ...minSize, ...(maxSize ?? [0, 0]), ...Array(9).fill(0));
    const header = uint32s(window, atom.wmNormalHints, atom.wmSizeHints, 32, hints.length / 4);
    this.server.send(opcode.changeProperty, 0, header, hints);
  }

  /**
   * Sets the window's icon. Chromium replaces it with the page's low-resolution favicon, so it is set again after each
   * change.
   */
  setIcon(window: number, icon: Uint32Array) {
    this.#icons.set(window, icon);
    this.#ownIconChanges.add(window);
    const header = uint32s(window, this.atoms.icon, atom.cardinal, 32, icon.length);
    this.server.send(opcode.changeProperty, 0, header, Buffer.from(icon.buffer));
  }

  #tellWindowManager(window: number, messageType: number, value = 0) {
    this.#sendToWindowManager(event.clientMessage, 32, window, messageType, value, 0, 0, 0, 0);
  }

  #sendToWindowManager(type: number, format: number, ...values: number[]) {
    const recipientMask = mask.substructureNotify | mask.substructureRedirect;
    const header = Buffer.from([type, format, 0, 0]);
    this.server.send(opcode.sendEvent, 0, uint32s(this.server.root, recipientMask), header, uint32s(...values));
  }

  /** Reads a property that consists of 32-bit values. A missing property gives an empty array. */
  async #readNumbers(window: number, property: number): Promise<number[]> {
    const reply = await this.server.request(opcode.getProperty, 0, uint32s(window, property, 0, 0, 1024));
    const bytes = reply?.subarray(32) ?? Buffer.alloc(0);
    return Array.from({ length: bytes.length / 4 }, (_, index) => bytes.readUInt32LE(4 * index));
  }

  #selectEvents(window: number, events: number) {
    this.server.send(opcode.changeWindowAttributes, 0, uint32s(window, attributeMask.eventMask, events));
  }

  #onEvent(message: Buffer) {
    const [type, first, second] = [message[0], message.readUInt32LE(4), message.readUInt32LE(8)];
    if (type === event.propertyNotify && second === this.atoms.icon) {
      const icon = this.#icons.get(first);
      if (!this.#ownIconChanges.delete(first) && icon) this.setIcon(first, icon);
    } else if (type === event.propertyNotify && second === this.atoms.frameExtents) {
      this.#awaitingFrame.get(first)?.();
    } else if (this.#waiting.size > 0 && type === event.createNotify) {
      this.#selectEvents(second, mask.propertyChange);
      this.#matchWindow(second);
    } else if (this.#waiting.size > 0 && type === event.propertyNotify && second === atom.wmClass) {
      this.#matchWindow(first);
    }
  }

  async #matchWindow(window: number) {
    const reply = await this.server.request(opcode.getProperty, 0, uint32s(window, atom.wmClass, 0, 0, 256));
    const name = reply?.subarray(32).toString('latin1') ?? '';
    for (const [text, resolve] of this.#waiting) {
      if (!name.includes(text)) continue;
      this.#waiting.delete(text);
      this.#contained.add(window);
      this.server.send(opcode.reparentWindow, 0, uint32s(window, this.#container), uint16s(0, 0));
      resolve(window);
    }
  }
}
