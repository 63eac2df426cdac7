/**
 * The page side of the message channel. Each bridge script runs before the page's own scripts and gets this as the
 * variable `platform`, which it declares with `declare const platform: PageBridge;`.
 */
export interface PageBridge {
  readonly os: 'linux' | 'darwin' | 'win32';
  /** Returns the answer to one of the window's `questions`. Answers are computed once per page load. */
  ask(message: string): unknown;
  /** Sends a one-way message to the main process. */
  tell(message: string, ...values: unknown[]): void;
  /** Calls a handler in the main process and resolves to its result. */
  call(name: string, ...args: unknown[]): Promise<unknown>;
  /** Listens for a message from the main process. Messages that arrive before their first listener are queued. */
  on(message: string, listener: (...values: unknown[]) => void): void;
  /** Defines a read-only global in the page. */
  publish(name: string, value: unknown): void;
  /** Present only if the window has no native frame, in which case the page must draw the title bar. */
  readonly frameless?: WindowControls;
}

export interface WindowControls {
  minimize(): void;
  toggleMaximize(): void;
  hide(): void;
  close(): void;
}
