import { closeSync, openSync, statSync } from 'node:fs';
import { pathToFileURL } from 'node:url';
import { DatabaseSync, type DatabaseSyncInstance, type StatementSyncInstance } from '@photostructure/sqlite';
import { like } from './like.ts';
import { migrations } from './migrations.ts';

export type SqlValue = string | number | null;

/** SQLite's primary result codes. */
const SQLITE_CORRUPT = 11;
const SQLITE_NOTADB = 26;

/** The smallest page size. No valid database is shorter. */
const MIN_FILE_BYTES = 512;

/** The file must not be used. It is left unchanged, so that it can be repaired or opened by a newer version. */
export class RefusedFileError extends Error {
  constructor(readonly reason: 'damaged' | 'newer') {
    super(reason === 'newer' ? 'The database comes from a newer version.' : 'The database is damaged.');
  }
}

/** A change that waits for its turn. */
interface WaitingChange {
  write: () => unknown;
  resolve: (result: unknown) => void;
  reject: (error: unknown) => void;
}

/** A connection to one task database. Uses only the API of `node:sqlite`, which replaces the package from Node 22 on. */
export class Database {
  readonly #statements = new Map<string, StatementSyncInstance>();
  readonly #connection: DatabaseSyncInstance;
  #waiting: WaitingChange[] = [];

  private constructor(connection: DatabaseSyncInstance) {
    this.#connection = connection;
    connection.function('like', { deterministic: true }, (pattern: unknown, text: unknown) => like(pattern, text, ''));
    connection.function('like', { deterministic: true }, like);
  }

  /** Opens or creates the file and migrates it to the current schema. Tests pass their own migration `scripts`. */
  static open(file: string, scripts = migrations): Database {
    let connection: DatabaseSyncInstance | undefined;
    try {
      if (file !== ':memory:') {
        if (sizeOf(`${file}-wal`) > 0) checkFileWithLog(file, scripts.length);
        // SQLite would create the file readable by everybody. Its write-ahead log inherits this mode.
        closeSync(openSync(file, 'a', 0o600));
      }
      connection = new DatabaseSync(file);
      const database = new Database(connection);
      database.#migrate(scripts, checkFile(connection, scripts.length));
      return database;
    } catch (error) {
      connection?.close();
      const code = Number((error as { errcode?: number }).errcode) & 0xff;
      throw code === SQLITE_CORRUPT || code === SQLITE_NOTADB ? new RefusedFileError('damaged') : error;
    }
  }

  #migrate(scripts: readonly string[], version: number): void {
    const connection = this.#connection;
    // With foreign keys on, dropping a table to rebuild it would delete its child rows. The setting can't be changed
    // inside a transaction, so a script can't turn it off itself.
    connection.exec('PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA foreign_keys = OFF');
    for (let next = version; next < scripts.length; next++) {
      this.transaction(() => {
        connection.exec(scripts[next]);
        const table = selectOnce(connection, 'SELECT "table" FROM pragma_foreign_key_check');
        if (table !== null) throw new Error(`Migration ${next + 1} leaves a broken foreign key in "${table}".`);
        connection.exec(`PRAGMA user_version = ${next + 1}`);
      });
    }
    connection.exec('PRAGMA foreign_keys = ON');
  }

  /** Commits when `change` returns and rolls back when it throws. */
  transaction<Result>(change: () => Result): Result {
    this.#connection.exec('BEGIN');
    try {
      const result = change();
      this.#connection.exec('COMMIT');
      return result;
    } catch (error) {
      // After some errors, such as a full disk, SQLite has already rolled back.
      if (this.#connection.isTransaction) this.#connection.exec('ROLLBACK');
      throw error;
    }
  }

  /**
   * Commits a change together with all others that have already arrived. Each commit blocks the process until the disk has
   * it, and on a slow disk the user types faster than that.
   */
  change<Result>(write: () => Result): Promise<Result> {
    return new Promise<unknown>((resolve, reject) => {
      if (this.#waiting.push({ write, resolve, reject }) === 1) setImmediate(() => this.commitChanges());
    }) as Promise<Result>;
  }

  /** Commits the changes that are waiting. Reading does so first, which keeps the calls in order. */
  commitChanges(): void {
    const changes = this.#waiting;
    this.#waiting = [];
    if (changes.length > 0) this.#commit(changes);
  }

  #commit(changes: WaitingChange[]): void {
    try {
      const results = this.transaction(() => changes.map(({ write }) => write()));
      for (const [index, { resolve }] of changes.entries()) resolve(results[index]);
    } catch (error) {
      // One failure has rolled all of them back, so each gets a transaction of its own.
      if (changes.length > 1) for (const change of changes) this.#commit([change]);
      else changes[0].reject(error);
    }
  }

  run(sql: string, ...values: SqlValue[]): { changes: number; id: number } {
    // The binding would silently cut a string off at its first NUL character.
    const bound = values.map((value) => (typeof value === 'string' ? value.replaceAll('\0', '') : value));
    const { changes, lastInsertRowid } = this.#statement(sql).run(...bound);
    return { changes: Number(changes), id: Number(lastInsertRowid) };
  }

  all<Row>(sql: string, ...values: SqlValue[]): Row[] {
    return this.#statement(sql).all(...values) as Row[];
  }

  /** The first column of the first row; undefined if there is no row. */
  value<Value>(sql: string, ...values: SqlValue[]): Value {
    return Object.values(this.#statement(sql).get(...values) ?? {})[0] as Value;
  }

  /**
   * Returns the query's `value` column, in order. For 50,000 rows, one JSON array is several times faster than row
   * objects. The statement isn't cached, since its SQL may be generated. It runs as a subquery, so it must be a SELECT.
   */
  column<Value>(select: string, ...values: SqlValue[]): Value[] {
    const row = this.#connection.prepare(`SELECT json_group_array(value) AS json FROM (${select})`).get(...values);
    return JSON.parse(row.json);
  }

  /**
   * Merges the write-ahead log into the file. The binding keeps the file locked until its prepared statements are
   * garbage-collected, so the same process can't rely on opening it again.
   */
  close(): void {
    this.commitChanges();
    try {
      this.#connection.exec('PRAGMA wal_checkpoint(TRUNCATE)');
    } finally {
      this.#connection.close();
    }
  }

  #statement(sql: string): StatementSyncInstance {
    let statement = this.#statements.get(sql);
    if (!statement) this.#statements.set(sql, (statement = this.#connection.prepare(sql)));
    return statement;
  }
}

/**
 * Returns a query's first value, or null if there is no row, without creating a statement object. Such an object would
 * keep the file locked after a failed `open`, and the user couldn't try again with a repaired file.
 */
function selectOnce(connection: DatabaseSyncInstance, query: string): unknown {
  let result: unknown;
  connection.function('set_result', (value: unknown) => (result = value));
  connection.exec(`SELECT set_result((${query}))`);
  return result;
}

/** Locks the file and returns its schema version, or throws if it must not be used. */
function checkFile(connection: DatabaseSyncInstance, latestVersion: number): number {
  const select = (query: string) => selectOnce(connection, query);
  // With an exclusive lock the write-ahead log needs no shared-memory file, which can't be created on a full disk.
  connection.exec('PRAGMA locking_mode = EXCLUSIVE');
  const version = Number(select('SELECT * FROM pragma_user_version'));
  if (version > latestVersion) throw new RefusedFileError('newer');
  const isForeign = version <= 0 && select('SELECT count(*) FROM sqlite_schema') !== 0;
  if (isForeign || select('SELECT * FROM pragma_quick_check') !== 'ok') throw new RefusedFileError('damaged');
  return version;
}

const sizeOf = (file: string): number => statSync(file, { throwIfNoEntry: false })?.size ?? 0;

/**
 * Throws if a file with a non-empty write-ahead log must not be used. The check is read-only, because closing a
 * writable connection merges the log into the file and deletes it.
 */
function checkFileWithLog(file: string, latestVersion: number): void {
  // SQLite would take an empty or missing file for a new database and delete the log. A crash during the first start
  // doesn't lead here: the file's first page is on disk before the log is created.
  if (sizeOf(file) < MIN_FILE_BYTES) throw new RefusedFileError('damaged');
  // A read-only connection can't take the exclusive lock that `checkFile` asks for, so it uses the VFS without locks.
  const vfs = process.platform === 'win32' ? 'win32-none' : 'unix-none';
  const connection = new DatabaseSync(`${pathToFileURL(file)}?vfs=${vfs}`, { readOnly: true });
  try {
    checkFile(connection, latestVersion);
  } finally {
    connection.close();
  }
}
