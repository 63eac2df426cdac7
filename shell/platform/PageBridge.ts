/**
 * The page side of the message channels. Each bridge runs before the page's own scripts and finds it as `platform`:
 * it says `declare const platform: PageBridge;`.
 */
export interface PageBridge {
  readonly os: 'linux' | 'darwin' | 'win32';
  /** The answer to one of the questions named for this window; asked once, while the page loads. */
  ask(message: string): unknown;
  /** Sends a one-way message to the main process. */
  tell(message: string, ...values: unknown[]): void;
  /** Calls a handler in the main process and resolves to its result. */
  call(name: string, ...args: unknown[]): Promise<unknown>;
  /** A message that comes before its first listener waits for it. */
  on(message: string, listener: (...values: unknown[]) => void): void;
  /** Gives the page a global that it can call but not change. */
  publish(name: string, value: unknown): void;
  /** Present only where the window has no frame of its own, so that the page has to draw the title bar. */
  readonly frameless?: WindowControls;
}

export interface WindowControls {
  minimize(): void;
  toggleMaximize(): void;
  hide(): void;
  close(): void;
}
