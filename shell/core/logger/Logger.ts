import { appendFileSync, existsSync, mkdirSync, readdirSync, rmSync, statSync, symlinkSync } from 'node:fs';
import { join } from 'node:path';
import { format, inspect } from 'node:util';
import { localTime } from '../../utils/localTime.ts';
import { maskAddresses } from '../../utils/maskAddresses.ts';

export interface LoggerOptions {
  /** The folder of the files and the label of every line. */
  name: string;
  /** The start of the file names; `name` when it is left out. */
  filename?: string;
  /** The link to the current file, without ".log"; `name` when it is left out. */
  symlinkName?: string;
  logDir: string;
  /** Rewrites each string message after it has been formatted. */
  rewrite?: (text: string) => string;
  currentContext?: { tracert?: { traceId?: string }; currentUser?: { id?: string } };
}

const MAX_BYTES = 15 * 1024 * 1024;
const MAX_FILES = 7;

/** Writes each line to the console and to a file of the day. Logging never fails and never stops the program. */
export class Logger {
  private readonly folder: string;
  private readonly start: string;
  private current: { day: string; path: string; bytes: number } | undefined;

  constructor(private readonly options: LoggerOptions) {
    this.folder = join(options.logDir, options.name);
    this.start = `${options.filename ?? options.name}-`;
  }

  /** The "%s" of a text are filled from the further values; anything else is written as JSON. */
  info(message: unknown, ...values: unknown[]): void {
    this.write('INFO', message, values);
  }

  warn(message: unknown, ...values: unknown[]): void {
    this.write('WARN', message, values);
  }

  error(message: unknown, ...values: unknown[]): void {
    this.write('ERROR', message, values);
  }

  /** The files that remain, oldest first. */
  files(): string[] {
    return this.dated().map(({ file }) => join(this.folder, file));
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
      // A full disk or a removed folder: the console has the line, and the next one begins its file anew.
      this.current = undefined;
    }
    console.log(line);
  }

  private append(day: string, line: string): void {
    const bytes = Buffer.byteLength(line);
    if (this.current?.day !== day || this.current.bytes + bytes > MAX_BYTES) this.current = this.begin(day, bytes);
    appendFileSync(this.current.path, line, { mode: 0o600 });
    this.current.bytes += bytes;
  }

  /** The day's last file while it has room for the coming line, else a new one. */
  private begin(day: string, coming: number) {
    mkdirSync(this.folder, { recursive: true, mode: 0o700 });
    const last = this.dated().findLast((one) => one.day === day);
    let file = last?.file ?? `${this.start}${day}.log`;
    let bytes = last ? statSync(join(this.folder, file)).size : 0;
    if (last && bytes + coming > MAX_BYTES) {
      file = `${this.start}${day}.${last.part + 1}.log`;
      bytes = 0;
    }
    const others = this.dated().filter((one) => one.file !== file);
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
      // Some file systems and accounts have no links; the dated files are all there is then.
    }
  }

  private dated() {
    return (existsSync(this.folder) ? readdirSync(this.folder) : [])
      .flatMap((file) => {
        const match =
          file.startsWith(this.start) && /^(\d{4}-\d\d-\d\d)(?:\.(\d+))?\.log$/.exec(file.slice(this.start.length));
        return match ? [{ file, day: match[1], part: Number(match[2] ?? 0) }] : [];
      })
      .sort((a, b) => (a.day === b.day ? a.part - b.part : a.day < b.day ? -1 : 1));
  }
}

function toJson(message: unknown, values: unknown[], rewrite = (text: string) => text): string {
  try {
    if (typeof message === 'string') return JSON.stringify(maskAddresses(rewrite(format(message, ...values))));
    if (message instanceof Error) return JSON.stringify(maskAddresses(message.message));
    const json = JSON.stringify(message, (_, value) => (typeof value === 'string' ? maskAddresses(value) : value));
    if (json !== undefined) return json;
  } catch {
    // Rings and big integers have no JSON, and a value's own conversion may throw.
  }
  return JSON.stringify(maskAddresses(inspect(message)));
}
