import { LogLevel } from '#task/LogLevel.ts';
import { Utils } from '#task/Utils.ts';
import type { LogInterface } from './LogInterface.ts';

type Transform<T> = (item: T) => string;

/**
 * Formats log lines and passes them to the host's sinks. `e`, and `i` with an error, always log. The other levels log
 * only while `IS_LOG_ENABLED` is set.
 */
export class Log {
  static IS_LOG_ENABLED = false;
  static logArray: LogInterface[] = [];
  /** Callers check this before building an expensive debug message. It is independent of `IS_LOG_ENABLED`. */
  static isDebugEnabled = false;
  static LOG_COST = false;
  private static costs = '';

  private constructor() {}

  static d(tag: string, msg: string): void {
    if (Log.IS_LOG_ENABLED) write(`tag:${tag} msg:${msg}`, LogLevel.LOG_DEBUG);
  }

  static i(tag: string, msg: string, e?: unknown): void {
    if (Log.IS_LOG_ENABLED || e != null) write(`tag:${tag} msg:${msg} e:${formatError(e)}`, LogLevel.LOG_INFO);
  }

  static w(tag: string, msg: string, e?: unknown): void {
    if (Log.IS_LOG_ENABLED) write(`tag:${tag} msg:${msg} e:${formatError(e)}`, LogLevel.LOG_WARN);
  }

  static e(tag: string, msg: string, e?: unknown, needSendToFirebase = false): void {
    write(`[${tag}] ${msg} ${e == null ? '' : formatError(e)}`, LogLevel.LOG_ERROR, needSendToFirebase);
  }

  static debugRepeatInstance(s: string): void {
    Log.d('debugRepeatInstance', s);
  }

  /** Buffers a line for `logCost`, even if logging is disabled. */
  static cost(tag: string, msg: string): void {
    Log.costs += `tag:${tag}  msg:${msg}\n`;
  }

  static logCost(): void {
    if (Log.costs !== '') write(Log.costs, LogLevel.LOG_ERROR);
  }

  static clearCostLog(): void {
    Log.costs = '';
  }

  /** Formats as category, count and IDs: "a3[x,y,z]". */
  static formatList<T>(data: Iterable<T>, category: string | null, idTrans: Transform<T>): string {
    const ids = Array.from(data, idTrans);
    return `${category ?? ''}${ids.length}[${ids.join(',')}]`;
  }

  static formatModify<T>(added: Iterable<T>, updated: Iterable<T>, deleted: Iterable<T>, transform: Transform<T>) {
    return Log.formatModifyWithDelete(added, updated, Array.from(deleted, transform), transform);
  }

  static formatModifyWithDelete<T>(
    added: Iterable<T>,
    updated: Iterable<T>,
    deleted: Iterable<string>,
    transform: Transform<T>,
  ): string {
    return (
      Log.formatList(added, 'a', transform) +
      Log.formatList(updated, 'u', transform) +
      Log.formatList(deleted, 'd', (id) => id)
    );
  }
}

function write(line: string, level: number, toServer = false): void {
  Utils.writeLogMessage(line, level);
  for (const sink of Log.logArray) {
    sink.log(line, level);
    if (toServer) sink.sendErrorToServer(line, level);
  }
}

/** Formats an error's stack trace and those of its causes. Stops at a circular reference. */
function formatError(error: unknown): string {
  const seen = new Set<unknown>();
  const parts: string[] = [];
  for (let cause = error; cause != null && !seen.has(cause); cause = (cause as Error).cause) {
    seen.add(cause);
    parts.push(cause instanceof Error ? (cause.stack ?? String(cause)) : String(cause));
  }
  return parts.length === 0 ? 'null' : parts.join('\nCaused by: ');
}
