import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { onTestFinished, vi } from 'vitest';
import type { SignInResult } from '../../shell/messages.ts';
import { MemoryDesktop } from '../../shell/platform/memory/MemoryDesktop.ts';
import type { MemoryWindow } from '../../shell/platform/memory/MemoryWindow.ts';
import { start } from '../../shell/start.ts';

/** Waits until all pending promise callbacks have run. */
export const settle = () => new Promise<void>((done) => setImmediate(done));

/** Creates an empty user data folder that is deleted after the test. */
export function dataFolder(): string {
  const folder = mkdtempSync(join(tmpdir(), 'lumari-data-'));
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }));
  return folder;
}

/** Test helpers for a program that runs on the in-memory platform. */
export class Program {
  constructor(readonly desktop: MemoryDesktop) {}

  /** Returns the open window that shows the given page, such as "login". */
  window(page: string): MemoryWindow {
    const folder = pathToFileURL(join(this.desktop.programFolder, page)).href;
    const found = this.desktop.windows.find(({ url }) => url?.startsWith(folder));
    if (!found) throw new Error(`No window shows "${page}": ${this.desktop.windows.map(({ url }) => url)}`);
    return found;
  }

  get pages(): string[] {
    const folder = pathToFileURL(this.desktop.programFolder).href;
    return this.desktop.windows.map(({ url }) => url?.replace(`${folder}/`, '') ?? '');
  }

  async signIn(result: SignInResult = { mode: 'local' }): Promise<MemoryWindow> {
    this.window('login').page.tell('login-with-token', result);
    await settle();
    return this.window('main');
  }

  /** Returns the messages in a log file, oldest first. */
  log(file = 'desktop/app.log'): unknown[] {
    const lines = readFileSync(join(this.desktop.userDataFolder, 'logs', file), 'utf8')
      .trimEnd()
      .split('\n');
    return lines.map((line) => JSON.parse(line.replace(/^.*?\] {3}/, '')));
  }
}

export async function startProgram(
  settings: ConstructorParameters<typeof MemoryDesktop>[0] | MemoryDesktop = {},
): Promise<Program> {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  const before = process.listeners('uncaughtException');
  onTestFinished(() => {
    for (const added of process.listeners('uncaughtException')) {
      if (!before.includes(added)) process.off('uncaughtException', added);
    }
  });
  const program = new Program(
    settings instanceof MemoryDesktop ? settings : new MemoryDesktop({ userDataFolder: dataFolder(), ...settings }),
  );
  await start(program.desktop);
  await settle();
  return program;
}
