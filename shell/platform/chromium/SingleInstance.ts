import { createHash } from 'node:crypto';
import { lstatSync, openSync, rmSync } from 'node:fs';
import { connect, createServer } from 'node:net';
import { join } from 'node:path';

const SOCKET_NAME = 'instance.sock';

/**
 * Allows one process per data folder. The first listens on a socket in that folder, where no other user can reach or
 * replace it; a later one connects to announce itself.
 */
export class SingleInstance {
  #isShuttingDown = false;

  constructor(private readonly dataFolder: string) {}

  /** Resolves to false if another process holds the lock. That process has then been notified. */
  async claim(onSecondStart: () => void): Promise<boolean> {
    const path = socketPath(this.dataFolder);
    // The holder may exit between the two steps, which frees the socket.
    for (;;) {
      if (await this.#listen(path, onSecondStart)) return true;
      if (await notifyHolder(path)) return false;
    }
  }

  /** From now on a second start waits for this process to exit and then takes its place. */
  beginShutdown(): void {
    this.#isShuttingDown = true;
  }

  #listen(path: string, onSecondStart: () => void): Promise<boolean> {
    return new Promise((resolve, reject) => {
      const server = createServer((client) => {
        client.on('error', () => {});
        if (this.#isShuttingDown) return;
        client.end('running');
        onSecondStart();
      });
      server.once('error', (error: NodeJS.ErrnoException) =>
        error.code === 'EADDRINUSE' ? resolve(false) : reject(error),
      );
      server.unref().listen(path, () => {
        if (process.platform !== 'win32') process.once('exit', () => rmSync(path, { force: true }));
        resolve(true);
      });
    });
  }
}

function socketPath(folder: string): string {
  if (process.platform === 'win32') {
    return `\\\\.\\pipe\\lumari-${createHash('sha256').update(folder).digest('hex').slice(0, 24)}`;
  }
  // A socket's path is limited to 107 bytes. Going through a descriptor keeps it short, however deep the folder lies.
  return join(process.platform === 'linux' ? `/proc/self/fd/${openSync(folder, 'r')}` : folder, SOCKET_NAME);
}

/** Resolves to true if a running process answered. Deletes a socket that was left behind by a crash. */
function notifyHolder(path: string): Promise<boolean> {
  const changeTime = () => lstatSync(path, { bigint: true, throwIfNoEntry: false })?.ctimeNs;
  const before = process.platform === 'win32' ? undefined : changeTime();
  return new Promise((resolve, reject) => {
    connect(path)
      .on('data', () => resolve(true))
      .on('error', (error: NodeJS.ErrnoException) => {
        if (error.code === 'ECONNREFUSED') {
          // A simultaneous start may have replaced the stale socket with its own in the meantime.
          if (changeTime() === before) rmSync(path, { force: true });
        } else if (error.code !== 'ENOENT' && error.code !== 'ECONNRESET') {
          reject(error);
        }
      })
      .on('close', () => resolve(false));
  });
}
