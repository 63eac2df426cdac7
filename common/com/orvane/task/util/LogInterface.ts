/** A sink for formatted log lines. It must not throw, because the error would propagate to the code that logged. */
export interface LogInterface {
  log(message: string, level: number): void;
  /** Reports an error to the server. Called in addition to `log`. */
  sendErrorToServer(message: string, level: number): void;
}

/** A logger type for the host's debugging tools. The library never calls it. */
export interface DebugLogInterface {
  log(tag: string, message: string, e?: unknown): void;
  logPlus(tag: string, message: string, e?: unknown): void;
}
