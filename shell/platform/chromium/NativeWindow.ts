import type { Protocol } from 'devtools-protocol';
import type { WindowOptions } from '../DesktopPlatform.ts';
import type { Session } from './Commands.ts';
import { readIcon } from './readIcon.ts';
import type { Screen } from './Screen.ts';

type Bounds = Protocol.Browser.Bounds;

/** The desktop side of a Chromium window: its position, size, visibility and focus. */
export class NativeWindow {
  readonly #windowId: Promise<number>;
  #position: [left: number, top: number] = [0, 0];
  /** Resolves once the window has been positioned. It must not be shown earlier. */
  #positioned = Promise.resolve();

  constructor(
    private readonly browser: Session,
    readonly session: Session,
    readonly targetId: string,
    /** The X11 display. Without one (Wayland, macOS, Windows), hiding a window minimises it. */
    private readonly screen?: Screen,
    private readonly xWindow = 0,
  ) {
    // Chromium is busy while it opens a window, so this reply is awaited only where it is needed.
    this.#windowId = session.send('Browser.getWindowForTarget').then(({ windowId }) => windowId);
    this.#windowId.catch(() => {});
  }

  /**
   * Sets the default page background from "#RRGGBB". Ignores "#RRGGBB00", as a Chromium window can't be transparent.
   */
  setBackground(background = '') {
    const colour = /^#(..)(..)(..)(?!00$)/.exec(background);
    if (!colour) return;
    const [r, g, b] = colour.slice(1).map((part) => Number.parseInt(part, 16));
    this.session.notify('Emulation.setDefaultBackgroundColorOverride', { color: { r, g, b } });
  }

  place(options: WindowOptions) {
    this.#positioned = this.#centre(options).catch(() => {});
  }

  /** Centres the window on the primary screen, fits it and its frame into the work area, and sets its size limits. */
  async #centre({ width, height, minWidth = 0, minHeight = 0, resizable = true }: WindowOptions) {
    // Under X11, Chromium's bounds exclude the window manager's frame. On other systems they include it.
    const [{ screenInfos }, frame = [0, 0]] = await Promise.all([
      this.session.send('Emulation.getScreenInfos'),
      this.screen?.frameSize(this.xWindow),
    ]);
    const { availLeft, availTop, availWidth, availHeight, devicePixelRatio } =
      screenInfos.find(({ isPrimary }) => isPrimary) ?? screenInfos[0];
    // Chromium uses device-independent pixels, X11 uses physical ones.
    const [frameWidth, frameHeight] = frame.map((value) => Math.ceil(value / devicePixelRatio));
    const [maxWidth, maxHeight] = [availWidth - frameWidth, availHeight - frameHeight];
    const size = { width: Math.min(width, maxWidth), height: Math.min(height, maxHeight) };
    // The window manager puts the frame's corner at this position.
    const left = Math.round(availLeft + (maxWidth - size.width) / 2);
    const top = Math.round(availTop + (maxHeight - size.height) / 2);
    await this.#setBounds({ left, top, ...size });
    const pixels = (...points: [number, number]) =>
      points.map((value) => Math.round(value * devicePixelRatio)) as typeof points;
    this.#position = pixels(left, top);
    const fullSize = pixels(size.width, size.height);
    const minSize = pixels(Math.min(minWidth, size.width), Math.min(minHeight, size.height));
    if (resizable) this.screen?.setSizeHints(this.xWindow, this.#position, minSize);
    else this.screen?.setSizeHints(this.xWindow, this.#position, fullSize, fullSize);
  }

  async show(icon?: string) {
    await this.#positioned;
    if (!this.screen) return this.restore();
    this.screen.show(this.xWindow, this.#position);
    if (icon) this.screen.setIcon(this.xWindow, readIcon(icon));
  }

  async hide() {
    await this.#positioned;
    if (this.screen) this.screen.hide(this.xWindow);
    else this.minimize();
  }

  minimize() {
    this.#setBounds({ windowState: 'minimized' }).catch(() => {});
  }

  restore() {
    // Some Wayland desktops ignore that a window is minimised, and Chromium doesn't draw it until it is told otherwise.
    // Under X11 focusing is enough, and keeps a window maximised.
    if (!this.screen) this.#setBounds({ windowState: 'normal' }).catch(() => {});
    this.focus();
  }

  async focus() {
    // A pending `show` waits for the same promise, and has to run first.
    await this.#positioned;
    this.session.notify('Page.bringToFront');
    this.screen?.activate(this.xWindow);
  }

  openDevTools() {
    this.browser.notify('Target.openDevTools', { targetId: this.targetId });
  }

  async #setBounds(bounds: Bounds) {
    await this.session.send('Browser.setWindowBounds', { windowId: await this.#windowId, bounds });
  }
}
