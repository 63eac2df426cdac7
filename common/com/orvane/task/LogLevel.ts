/**
 * Defines numeric log levels that rise with severity, from 0 to 3.
 */
export class LogLevel {
  static readonly LOG_DEBUG = 0;
  static readonly LOG_INFO = 1;
  static readonly LOG_WARN = 2;
  static readonly LOG_ERROR = 3;

  private constructor() {}
}
