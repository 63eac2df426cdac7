import { appendFileSync, existsSync, mkdirSync, readdirSync, rmSync, statSync, symlinkSync } from 'node:fs';
import { join } from 'node:path';
import { format, inspect } from 'node:util';
import { localTime } from '../../utils/localTime.ts';
import { maskUrls } from '../../utils/maskUrls.ts';

export interface LoggerOptions {
  /** The name of the log's subfolder, and the label in every line. */
  name: string;
  /** The prefix of the file names. Defaults to `name`. */
  filename?: string;
  /** The name of the symlink to the current file, without ".log". Defaults to `name`. */
  symlinkName?: string;
  logDir: string;
  /** Rewrites each string message after it has been formatted. */
  rewrite?: (text: string) => string;
  currentContext?: { tracert?: { traceId?: string }; currentUser?: { id?: string } };
}

const MAX_BYTES = 15 * 1024 * 1024;
const MAX_FILES = 7;

/** Writes each line to the console and to a daily log file. Logging never throws. */
export class Logger {
  private readonly folder: string;
  private readonly prefix: string;
  private current: { day: string; path: string; bytes: number } | undefined;

  constructor(private readonly options: LoggerOptions) {
    this.folder = join(options.logDir, options.name);
    this.prefix = `${options.filename ?? options.name}-`;
  }

  /** A string message is formatted with `values` as by `util.format`. Any other message is written as JSON. */
  info(message: unknown, ...values: unknown[]): void {
    this.write('INFO', message, values);
  }

  warn(message: unknown, ...values: unknown[]): void {
    this.write('WARN', message, values);
  }

  error(message: unknown, ...values: unknown[]): void {
    this.write('ERROR', message, values);
  }

  /** Returns the paths of the existing log files, oldest first. */
  files(): string[] {
    return this.listFiles().map(({ file }) => join(this.folder, file));
  }

  private write(level: string, message: unknown, values: unknown[]): void {
    const { name, currentContext, rewrite } = this.options;
    const time = localTime(new Date());
    const trace = currentContext?.tracert?.traceId ?? '';
    const user = currentContext?.currentUser?.id ?? '';
    const line = `${time} ${level} [${name}] ${trace} ${user} ${toJson(message, values, rewrite)}`;
    try {
      this.append(time.slice(0, 10), `${line}\n`);
    } catch {
      // The disk is full or the folder was removed. The line still goes to the console, and the next one retries the
      // file.
      this.current = undefined;
    }
    console.log(line);
  }

  private append(day: string, line: string): void {
    const bytes = Buffer.byteLength(line);
    if (this.current?.day !== day || this.current.bytes + bytes > MAX_BYTES) this.current = this.openFile(day, bytes);
    appendFileSync(this.current.path, line, { mode: 0o600 });
    this.current.bytes += bytes;
  }

  /** Picks the day's last file if it has room for the next line, or else a new one. Also deletes the oldest files. */
  private openFile(day: string, lineBytes: number) {
    mkdirSync(this.folder, { recursive: true, mode: 0o700 });
    const last = this.listFiles().findLast((entry) => entry.day === day);
    let file = last?.file ?? `${this.prefix}${day}.log`;
    let bytes = last ? statSync(join(this.folder, file)).size : 0;
    if (last && bytes + lineBytes > MAX_BYTES) {
      file = `${this.prefix}${day}.${last.part + 1}.log`;
      bytes = 0;
    }
    const others = this.listFiles().filter((entry) => entry.file !== file);
    for (const { file: old } of others.slice(0, Math.max(0, others.length + 1 - MAX_FILES))) {
      rmSync(join(this.folder, old), { force: true });
    }
    this.link(file);
    return { day, path: join(this.folder, file), bytes };
  }

  private link(file: string): void {
    const link = join(this.folder, `${this.options.symlinkName ?? this.options.name}.log`);
    try {
      rmSync(link, { force: true });
      symlinkSync(file, link);
    } catch {
      // Some file systems and user accounts can't create symlinks. Logging works without one.
    }
  }

  private listFiles() {
    return (existsSync(this.folder) ? readdirSync(this.folder) : [])
      .flatMap((file) => {
        const match =
          file.startsWith(this.prefix) && /^(\d{4}-\d\d-\d\d)(?:\.(\d+))?\.log$/.exec(file.slice(this.prefix.length));
        return match ? [{ file, day: match[1], part: Number(match[2] ?? 0) }] : [];
      })
      .sort((a, b) => (a.day === b.day ? a.part - b.part : a.day < b.day ? -1 : 1));
  }
}

function toJson(message: unknown, values: unknown[], rewrite = (text: string) => text): string {
  try {
    if (typeof message === 'string') return JSON.stringify(maskUrls(rewrite(format(message, ...values))));
    if (message instanceof Error) return JSON.stringify(maskUrls(message.message));
    const json = JSON.stringify(message, (_, value) => (typeof value === 'string' ? maskUrls(value) : value));
    if (json !== undefined) return json;
  } catch {
    // JSON.stringify throws on circular references and BigInt, and a value's own `toJSON` may throw too.
  }
  return JSON.stringify(maskUrls(inspect(message)));
}
