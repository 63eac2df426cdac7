import { createHash } from 'node:crypto';
import { connect, createServer } from 'node:net';
import { userInfo } from 'node:os';

/**
 * A name that only one process can hold, and that goes with it however it ends. Whoever comes second tells the first.
 * Each data folder has a name of its own.
 */
export class SingleInstance {
  readonly #name: string;
  #leaving = false;

  constructor(dataFolder: string) {
    const hash = createHash('sha256').update(`${userInfo().username}\0${dataFolder}`).digest('hex').slice(0, 24);
    this.#name = process.platform === 'win32' ? `\\\\.\\pipe\\lumari-${hash}` : `\0lumari-${hash}`;
  }

  /** False: another process holds the name and has been told. */
  async claim(onSecond: () => void): Promise<boolean> {
    // The first one may end between the two steps; then the name is free.
    for (;;) {
      if (await this.#listen(onSecond)) return true;
      if (await this.#tell()) return false;
    }
  }

  /** From now on a second start waits for the end of this process and then takes its place. */
  leave() {
    this.#leaving = true;
  }

  #listen(onSecond: () => void): Promise<boolean> {
    return new Promise((resolve, reject) => {
      const server = createServer((second) => {
        second.on('error', () => {});
        if (this.#leaving) return;
        second.end('told');
        onSecond();
      });
      server.once('error', (error: NodeJS.ErrnoException) =>
        error.code === 'EADDRINUSE' ? resolve(false) : reject(error),
      );
      server.listen(this.#name, () => resolve(true)).unref();
    });
  }

  #tell(): Promise<boolean> {
    return new Promise((resolve) => {
      let told = false;
      connect(this.#name)
        .on('data', () => {
          told = true;
        })
        .on('error', () => {})
        .on('close', () => resolve(told));
    });
  }
}
