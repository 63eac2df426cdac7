import { type ChildProcess, spawn } from 'node:child_process';
import type { Readable } from 'node:stream';
import { uint16s, uint32s, XConnection } from '../../../shell/platform/chromium/XConnection.ts';
import { UserAccount } from './UserAccount.ts';

const opcode = {
  changeAttributes: 2,
  getAttributes: 3,
  getGeometry: 14,
  queryTree: 15,
  internAtom: 16,
  changeProperty: 18,
  getProperty: 20,
  sendEvent: 25,
  getImage: 73,
};
const queryExtension = 98;
const getKeyboardMapping = 101;
const fakeInput = 2;
const inputType = { keyDown: 2, keyUp: 3, buttonDown: 4, buttonUp: 5, move: 6 };
const wmClass = 67;
const propertyType = { atom: 4, cardinal: 6 };
const eventMask = 1 << 11;
const substructureNotify = 1 << 19;
const zPixmap = 2;

/** The X11 keysyms of named keys. A letter's keysym is its character code. */
const keySymbols: Record<string, number> = {
  Ctrl: 0xffe3,
  Shift: 0xffe1,
  Alt: 0xffe9,
  Escape: 0xff1b,
  Tab: 0xff09,
  Enter: 0xff0d,
  Down: 0xff54,
  F1: 0xffbe,
};

export interface VisibleWindow {
  id: number;
  /** The pid of the main process that owns the window. */
  owner: number;
  left: number;
  top: number;
  width: number;
  height: number;
}

/** Simulates a user on a private Xvfb display. Keyboard and mouse input goes through the XTEST extension. */
export class SimulatedUser {
  readonly account = new UserAccount();

  private constructor(
    private readonly server: ChildProcess,
    private readonly display: XConnection,
    private readonly inputExtension: number,
    private readonly keyCodes: Map<number, number>,
  ) {}

  /** Starts a display and sets DISPLAY to it. */
  static async start(): Promise<SimulatedUser> {
    const server = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '1280x900x24', '-nolisten', 'tcp'], {
      stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
    });
    const number = await new Promise<string>((resolve, reject) => {
      server.once('error', reject).once('exit', () => reject(new Error('Xvfb ended.')));
      (server.stdio[3] as Readable).once('data', (text) => resolve(`${text}`.trim()));
    });
    process.env.DISPLAY = `:${number}`;
    const display = await XConnection.open(process.env.DISPLAY);
    const name = Buffer.from('XTEST');
    const extension = await display.request(queryExtension, 0, uint16s(name.length, 0), name);
    const keyboard = await display.request(getKeyboardMapping, 0, Buffer.from([8, 248, 0, 0]));
    if (!extension?.[8] || !keyboard) throw new Error('This display takes no test input.');
    const keyCodes = new Map<number, number>();
    for (let key = 247; key >= 0; key--) keyCodes.set(keyboard.readUInt32LE(32 + 4 * keyboard[1] * key), key + 8);
    return new SimulatedUser(server, display, extension[9], keyCodes);
  }

  stop() {
    this.display.close();
    this.server.kill();
    this.account.remove();
  }

  /** Presses and releases a key combination, such as "Ctrl+Shift+I". */
  press(keys: string) {
    const codes = keys.split('+').map((key) => {
      const code = this.keyCodes.get(keySymbols[key] ?? key.toLowerCase().charCodeAt(0));
      if (!code) throw new Error(`This keyboard has no "${key}".`);
      return code;
    });
    for (const code of codes) this.#input(inputType.keyDown, code);
    for (const code of codes.reverse()) this.#input(inputType.keyUp, code);
  }

  click(x: number, y: number, button = 1) {
    this.#input(inputType.move, 0, x, y);
    this.#input(inputType.buttonDown, button);
    this.#input(inputType.buttonUp, button);
  }

  /** Returns the program's visible windows. */
  async windows(): Promise<VisibleWindow[]> {
    const { display } = this;
    const tree = await display.request(opcode.queryTree, 0, uint32s(display.root));
    const visible: VisibleWindow[] = [];
    for (let offset = 32; tree && offset < tree.length; offset += 4) {
      const id = tree.readUInt32LE(offset);
      const name = await display.request(opcode.getProperty, 0, uint32s(id, wmClass, 0, 0, 64));
      const attributes = await display.request(opcode.getAttributes, 0, uint32s(id));
      const geometry = await display.request(opcode.getGeometry, 0, uint32s(id));
      const owner = /lumari-(\d+)-/.exec(`${name}`)?.[1];
      if (attributes?.[26] !== 2 || !geometry || !owner) continue;
      const [left, top, width, height] = [12, 14, 16, 18].map((offset) => geometry.readInt16LE(offset));
      visible.push({ id, owner: Number(owner), left, top, width, height });
    }
    return visible;
  }

  /** Returns the colour of a point on the screen, as RGB. */
  async pixel(x: number, y: number): Promise<number | undefined> {
    const { display } = this;
    const area = uint16s(x, y, 1, 1);
    const image = await display.request(opcode.getImage, zPixmap, uint32s(display.root), area, uint32s(0xffffff));
    return image && image.readUInt32LE(32) & 0xffffff;
  }

  /** Returns the centre pixel of a window's icon, as ARGB. */
  async iconPixel({ id }: VisibleWindow): Promise<number | undefined> {
    const icon = await this.display.request(
      opcode.getProperty,
      0,
      uint32s(id, await this.#atom('_NET_WM_ICON'), 0, 0, 1e5),
    );
    const [width, height] = [32, 36].map((offset) => (icon && icon.length > offset ? icon.readUInt32LE(offset) : 0));
    return width ? icon?.readUInt32LE(40 + 4 * (width * (height >> 1) + (width >> 1))) : undefined;
  }

  /** Sends what the window manager sends when the close button is clicked. */
  async close({ id }: VisibleWindow) {
    const clientMessage = Buffer.from([33, 32, 0, 0]);
    const data = uint32s(id, await this.#atom('WM_PROTOCOLS'), await this.#atom('WM_DELETE_WINDOW'), 0, 0, 0, 0);
    this.display.send(opcode.sendEvent, 0, uint32s(id, 0), clientMessage, data);
  }

  /**
   * Acts as a window manager that reports these frame widths (left, right, top, bottom), or never answers if they are
   * null. It draws no frame. Returns a function that ends this.
   */
  async reportFrame(extents: number[] | null): Promise<() => void> {
    const { display } = this;
    const [supported, request, answer] = await Promise.all(
      ['_NET_SUPPORTED', '_NET_REQUEST_FRAME_EXTENTS', '_NET_FRAME_EXTENTS'].map((name) => this.#atom(name)),
    );
    const setProperty = (window: number, name: number, type: number, values: number[]) =>
      display.send(opcode.changeProperty, 0, uint32s(window, name, type, 32, values.length, ...values));
    display.onEvent = (event) => {
      if (!extents || event.readUInt32LE(8) !== request) return;
      setProperty(event.readUInt32LE(4), answer, propertyType.cardinal, extents);
    };
    display.send(opcode.changeAttributes, 0, uint32s(display.root, eventMask, substructureNotify));
    setProperty(display.root, supported, propertyType.atom, [request]);
    return () => void setProperty(display.root, supported, propertyType.atom, []);
  }

  /** Sets the window's state, as a window manager does: [] or, for example, ['_NET_WM_STATE_FULLSCREEN']. */
  async setState(window: VisibleWindow, names: string[]) {
    const [property, ...states] = await Promise.all(['_NET_WM_STATE', ...names].map((name) => this.#atom(name)));
    const header = uint32s(window.id, property, propertyType.atom, 32, states.length);
    this.display.send(opcode.changeProperty, 0, header, uint32s(...states));
    // Once this reply has come, the program sees the new state too.
    await this.hasState(window, '_NET_WM_STATE');
  }

  async hasState({ id }: VisibleWindow, name: string): Promise<boolean> {
    const [property, state] = await Promise.all(['_NET_WM_STATE', name].map((name) => this.#atom(name)));
    const reply = await this.display.request(opcode.getProperty, 0, uint32s(id, property, 0, 0, 64));
    return reply?.subarray(32).includes(uint32s(state)) ?? false;
  }

  async #atom(name: string): Promise<number> {
    const reply = await this.display.request(opcode.internAtom, 0, uint16s(name.length, 0), Buffer.from(name));
    return reply?.readUInt32LE(8) ?? 0;
  }

  #input(type: number, detail: number, x = 0, y = 0) {
    const position = Buffer.concat([uint32s(0, 0, 0, 0), uint16s(x, y), uint32s(0, 0)]);
    this.display.send(this.inputExtension, fakeInput, Buffer.from([type, detail, 0, 0]), position);
  }
}
