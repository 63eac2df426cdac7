import { readFileSync, renameSync, writeFileSync } from 'node:fs';
import type { MatrixRule } from '../messages.ts';
import { isRecord } from '../utils/isRecord.ts';
import type { Logger } from './logger/Logger.ts';

interface Values {
  deviceId: string;
  /** Not validated here. Read it through `readSession`. */
  session: unknown;
  /** The update that the user chose to skip. */
  skipVersion: string;
  matrixRule: MatrixRule;
  /** Not validated here. Check it with `isWindowSize`. */
  mainWindowSize: unknown;
}

/** A small persistent key-value store, kept in one JSON file that only the user can read. */
export class Storage {
  private readonly values: Partial<Values>;

  constructor(
    private readonly file: string,
    private readonly logger: Logger,
  ) {
    this.values = this.read();
  }

  get<Key extends keyof Values>(key: Key): Values[Key] | undefined {
    return this.values[key];
  }

  set<Key extends keyof Values>(key: Key, value: Values[Key] | undefined): void {
    this.values[key] = value;
    const temporaryFile = `${this.file}.new`;
    try {
      writeFileSync(temporaryFile, JSON.stringify(this.values, null, 2), { mode: 0o600 });
      renameSync(temporaryFile, this.file);
    } catch (error) {
      this.logger.warn('%s is not kept: %s', key, error);
    }
  }

  getDeviceId(): string | undefined {
    return this.get('deviceId');
  }

  setDeviceId(id: string): void {
    this.set('deviceId', id);
  }

  private read(): Partial<Values> {
    try {
      const values: unknown = JSON.parse(readFileSync(this.file, 'utf8'));
      if (isRecord(values)) return values;
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code === 'ENOENT') return {};
    }
    this.logger.warn('%s holds nothing that can be read; a new one begins', this.file);
    return {};
  }
}
