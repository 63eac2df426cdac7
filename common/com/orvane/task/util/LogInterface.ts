/** A sink for finished log lines. It must not fail: its failure would reach whoever wrote the line. */
export interface LogInterface {
  log(message: string, level: number): void;
  /** An error that the server should hear of too. */
  sendErrorToServer(message: string, level: number): void;
}

/** What a host may offer its own debug tools; the library never calls it. */
export interface DebugLogInterface {
  log(tag: string, message: string, e?: unknown): void;
  logPlus(tag: string, message: string, e?: unknown): void;
}
