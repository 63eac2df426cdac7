/*
 * Starts the built program for a test and attaches Playwright to the Chromium that it launches. A
 * wrapper script adds a debugging port, Chromium writes the chosen port to a file in its profile,
 * and `start` polls that file before connecting. `end` signals the process, waits for its exit and
 * then drops the connection.
 */
import type { ChildProcess } from 'node:child_process';
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { type Browser, chromium, type Page } from 'playwright-core';
import type { SimulatedUser } from './shell/platform/SimulatedUser.ts';

const START_TIMEOUT_MS = 30_000;

/** The built program in its own process, with Playwright attached to its Chromium. */
export class RunningProgram {
  private constructor(
    readonly process: ChildProcess,
    private readonly browser: Browser,
    private readonly ended: Promise<unknown>,
  ) {}

  /** Everything that the program writes goes into `home`; its data folder is `home/lumari`. */
  static async start(user: SimulatedUser, home: string, env: Record<string, string> = {}): Promise<RunningProgram> {
    const wrapper = join(home, 'chromium-with-port');
    const executable = process.env.CHROMIUM_PATH ?? 'chromium';
    // Port 0 makes Chromium pick a free port. `exec` replaces the shell, so the process started
    // through the wrapper becomes Chromium itself.
    writeFileSync(wrapper, `#!/bin/sh\nexec "${executable}" --remote-debugging-port=0 "$@"\n`, { mode: 0o700 });
    const portFile = join(home, 'lumari/browser/DevToolsActivePort');
    // A file left by an earlier run in the same `home` would give `poll` a dead port.
    rmSync(portFile, { force: true });

    const ownEnv = { XDG_CONFIG_HOME: home, CHROMIUM_PATH: wrapper, LC_ALL: 'en_US.UTF-8', LANGUAGE: 'en_US' };
    const child = user.account.startProgram(home, { ...ownEnv, ...env }, ['ignore', 'ignore', 'inherit']);
    const kill = () => child.kill('SIGKILL');
    // Keeps the program from outliving a test process that exits early. The listener is removed
    // once the child has exited.
    process.once('exit', kill);
    const ended = new Promise((resolve) => child.once('exit', resolve)).then(() => process.off('exit', kill));
    try {
      // The newline must be present, so a half-written number isn't accepted: '41' gives no match,
      // while '41234' followed by a newline gives 41234.
      const port = await poll('Chromium', () => /^\d+(?=\n)/.exec(readIfPresent(portFile))?.[0]);
      return new RunningProgram(child, await chromium.connectOverCDP(`http://127.0.0.1:${port}`), ended);
    } catch (error) {
      kill();
      throw error;
    }
  }

  /** Waits for a window that shows one of the program's pages. */
  page(name: 'login' | 'main'): Promise<Page> {
    const [context] = this.browser.contexts();
    return poll(`the ${name} page`, () => context.pages().find((page) => page.url().includes(`/bundler/${name}/`)));
  }

  /** SIGTERM is an ordinary quit, SIGKILL a crash. */
  async end(signal: 'SIGTERM' | 'SIGKILL' = 'SIGTERM'): Promise<void> {
    this.process.kill(signal);
    await this.ended;
    await this.browser.close();
  }
}

function readIfPresent(file: string): string {
  try {
    return readFileSync(file, 'utf8');
  } catch {
    return '';
  }
}

/**
 * Tries `find` about every 10 ms until the deadline. Any falsy result means not yet, but an
 * exception from `find` ends the wait at once.
 */
async function poll<Value>(what: string, find: () => Value | undefined): Promise<Value> {
  for (const deadline = Date.now() + START_TIMEOUT_MS; Date.now() < deadline; await wait(10)) {
    const found = find();
    if (found) return found;
  }
  throw new Error(`Timed out waiting for ${what}.`);
}
