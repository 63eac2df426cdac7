import { type ChildProcess, type SpawnOptions, spawn, spawnSync } from 'node:child_process';
import { copyFileSync, cpSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/** Tests and benchmarks run in the project's folder. */
const project = process.cwd();
const script = 'out/bundler/index.js';
/** What the script needs beside it: the build leaves SQLite out. */
const packages = ['node_modules/@photostructure/sqlite', 'node_modules/node-gyp-build'];

/** "nobody". For root, Chromium runs without its sandbox, so root wouldn't see what users see. */
const ids = process.getuid?.() === 0 ? { uid: 65534, gid: 65534 } : undefined;

/** Runs the built program as an ordinary user, also when root runs the tests. */
export class UserAccount {
  /** A copy of the program for "nobody", who may be unable to read the project's folder. */
  #copy?: string;
  #node = process.execPath;

  /** Everything in the home folder `home` then belongs to this user. */
  startProgram(
    home: string,
    env: NodeJS.ProcessEnv,
    stdio: SpawnOptions['stdio'],
    nodeOptions: string[] = [],
  ): ChildProcess {
    if (ids && !this.#copy) this.#installCopy();
    this.#own(home);
    // The developer's shell may contain the settings of a development run.
    const cleared = { NODE_ENV: undefined, LUMARI_DEV_DATA_FOLDER: undefined };
    return spawn(this.#node, [...nodeOptions, join(this.#copy ?? project, script)], {
      ...ids,
      cwd: home,
      env: { ...process.env, ...cleared, HOME: home, ...env },
      stdio,
    });
  }

  remove() {
    if (this.#copy) rmSync(this.#copy, { recursive: true });
  }

  #installCopy() {
    const folder = mkdtempSync(join(tmpdir(), 'lumari-program-'));
    this.#copy = folder;
    for (const path of ['package.json', 'out/bundler', ...packages]) {
      cpSync(join(project, path), join(folder, path), { recursive: true });
    }
    // A version manager installs Node in root's home folder, which is closed to others.
    if (spawnSync(this.#node, ['--version'], ids).error) {
      this.#node = join(folder, 'node');
      copyFileSync(process.execPath, this.#node);
    }
    this.#own(folder);
  }

  #own(folder: string) {
    // A Chromium that is still ending may delete some files meanwhile, so errors are ignored.
    if (ids) spawnSync('chown', ['-hR', `${ids.uid}:${ids.gid}`, folder]);
  }
}
