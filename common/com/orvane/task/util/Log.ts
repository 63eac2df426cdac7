import { LogLevel } from '#task/LogLevel.ts';
import { Utils } from '#task/Utils.ts';
import type { LogInterface } from './LogInterface.ts';

type Transform<T> = (item: T) => string;

/** Formats log lines and hands them to the host's sinks. Errors always go out, the rest while logging is on. */
export class Log {
  static IS_LOG_ENABLED = false;
  static logArray: LogInterface[] = [];
  /** Tested by callers before they build a costly debug text; the host sets it on its own. */
  static isDebugEnabled = false;
  static LOG_COST = false;
  private static costs = '';

  private constructor() {}

  static d(tag: string, msg: string): void {
    if (Log.IS_LOG_ENABLED) write(`tag:${tag} msg:${msg}`, LogLevel.LOG_DEBUG);
  }

  static i(tag: string, msg: string, e?: unknown): void {
    if (Log.IS_LOG_ENABLED || e != null) write(`tag:${tag} msg:${msg} e:${trace(e)}`, LogLevel.LOG_INFO);
  }

  static w(tag: string, msg: string, e?: unknown): void {
    if (Log.IS_LOG_ENABLED) write(`tag:${tag} msg:${msg} e:${trace(e)}`, LogLevel.LOG_WARN);
  }

  static e(tag: string, msg: string, e?: unknown, needSendToFirebase = false): void {
    write(`[${tag}] ${msg} ${e == null ? '' : trace(e)}`, LogLevel.LOG_ERROR, needSendToFirebase);
  }

  static debugRepeatInstance(s: string): void {
    Log.d('debugRepeatInstance', s);
  }

  /** Collects a note for the next `logCost`, whether logging is on or not. */
  static cost(tag: string, msg: string): void {
    Log.costs += `tag:${tag}  msg:${msg}\n`;
  }

  static logCost(): void {
    if (Log.costs !== '') write(Log.costs, LogLevel.LOG_ERROR);
  }

  static clearCostLog(): void {
    Log.costs = '';
  }

  /** As in "a3[x,y,z]". */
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

/** Description, stack and the chain of causes, however deep or circular it is. */
function trace(failure: unknown): string {
  const seen = new Set<unknown>();
  const parts: string[] = [];
  for (let cause = failure; cause != null && !seen.has(cause); cause = (cause as Error).cause) {
    seen.add(cause);
    parts.push(cause instanceof Error ? (cause.stack ?? String(cause)) : String(cause));
  }
  return parts.length === 0 ? 'null' : parts.join('\nCaused by: ');
}
