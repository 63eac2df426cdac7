import type { Logger } from '../core/logger/Logger.ts';
import { Database, RefusedFileError } from './Database.ts';

/** Why the page can't use the store. */
export interface StoreProblem {
  /** "noFolder": the data folder is unusable. "unavailable": any other error, such as a full disk or a lock. */
  reason: 'damaged' | 'newer' | 'noFolder' | 'unavailable';
  file: string;
}

/** One user's task database, opened on first use. */
export class Store {
  #database?: Database;

  /** `file` is null when the data folder is only a temporary one. */
  constructor(
    readonly file: string | null,
    readonly logger: Pick<Logger, 'info' | 'warn'>,
  ) {}

  /** Throws while the file can't be opened. Each access tries again. */
  get database(): Database {
    if (this.file === null) throw new Error('There is no data folder.');
    return (this.#database ??= Database.open(this.file));
  }

  /** Opens the database and returns null, or the reason why it can't be opened. */
  open(): StoreProblem | null {
    if (this.file === null) return { reason: 'noFolder', file: '' };
    try {
      this.#database ??= Database.open(this.file);
      return null;
    } catch (error) {
      this.logger.warn('%s cannot be opened: %s', this.file, error);
      return { reason: error instanceof RefusedFileError ? error.reason : 'unavailable', file: this.file };
    }
  }

  /** Called on quit. On a full disk the checkpoint fails, and the latest changes stay in the write-ahead log. */
  close(): void {
    try {
      this.#database?.close();
    } catch (error) {
      this.logger.warn('%s was not closed cleanly: %s', this.file, error);
    }
    this.#database = undefined;
  }
}
