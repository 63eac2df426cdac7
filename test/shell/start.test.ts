/*
 * Starts the real program in child processes and observes it from outside, through its exit code,
 * error output, log, visible windows and entries in /proc. All tests share one SimulatedUser,
 * which owns the display and the input, but each gets its own home folder. A typical test calls
 * start, waits with waitForWindow until the window of that run is the only one, and ends with
 * stop, which also requires a clean exit.
 */
import type { ChildProcess } from 'node:child_process';
import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  readlinkSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { afterAll, beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { SimulatedUser } from './platform/SimulatedUser.ts';

/**
 * This limits each wait for a window, not a whole test.
 */
const timeout = { timeout: 20_000 };
let user: SimulatedUser;
/** The current test's home folder. */
let home: string;

beforeAll(async () => {
  user = await SimulatedUser.start();
});
afterAll(() => user.stop());
beforeEach(() => {
  home = mkdtempSync(join(tmpdir(), 'lumari-home-'));
  // Processes that are still exiting may write to the folder while it is being deleted, hence the
  // retries.
  onTestFinished(() => rmSync(home, { recursive: true, force: true, maxRetries: 10 }));
});

interface Run {
  process: ChildProcess;
  stderr: () => string;
  /**
   * The exit code, or null if a signal ended the process. It resolves on "close", when the error
   * output has been read completely.
   */
  ended: Promise<number | null>;
}

/** `preload` is a module's source that runs in the main process before the program. */
function start(env: Record<string, string> = {}, preload = ''): Run {
  // These come before the caller's variables, so a test can override them.
  const ownEnv = { XDG_CONFIG_HOME: join(home, '.config'), TMPDIR: home };
  const preloading = ['--import', `data:text/javascript,${encodeURIComponent(preload)}`];
  const child = user.account.startProgram(home, { ...ownEnv, ...env }, ['ignore', 'pipe', 'pipe'], preloading);
  // Unread output would fill the pipe and block the program.
  child.stdout?.resume();
  onTestFinished(() => void child.kill('SIGKILL'));
  let stderr = '';
  child.stderr?.on('data', (text) => {
    stderr += text;
  });
  return { process: child, stderr: () => stderr, ended: new Promise((resolve) => child.once('close', resolve)) };
}

const log = () => readFileSync(join(home, '.config/lumari/logs/desktop/app.log'), 'utf8');

/** Writes a shell script to run in place of Chromium. */
function chromiumScript(commands: string) {
  const path = join(home, 'chromium');
  writeFileSync(path, `#!/bin/sh\n${commands}`, { mode: 0o755 });
  return { CHROMIUM_PATH: path };
}

async function stop(run: Run) {
  run.process.kill('SIGTERM');
  // A process that the signal itself killed would give null; 0 shows that the program handled it
  // and quit.
  expect(await run.ended).toBe(0);
}

/** Waits until the only visible window belongs to this run. */
const waitForWindow = ({ process }: Run) =>
  vi.waitUntil(async () => {
    const visible = await user.windows();
    // `process` is the child here, not the test's own process.
    return visible.length === 1 && visible[0].owner === process.pid;
  }, timeout);

/**
 * Returns the pids of the processes whose command line mentions the test's home folder. Chromium's sandboxed helpers
 * exit some time after it.
 */
const runningPids = () =>
  readdirSync('/proc').filter((id) => {
    try {
      // /proc also has entries that aren't processes. The home folder's unique name ties a command
      // line to this test.
      return /^\d+$/.test(id) && readFileSync(`/proc/${id}/cmdline`, 'utf8').includes(home);
    } catch {
      // A process can end between the listing and the reading.
      return false;
    }
  });

test.each([
  ['no display', { DISPLAY: '', WAYLAND_DISPLAY: '' }, /display/],
  ['an unreachable display', { DISPLAY: ':9999' }, /:9999/],
  ['a CHROMIUM_PATH that does not exist', { CHROMIUM_PATH: '/nowhere/chromium' }, /\/nowhere\/chromium/],
  ['a CHROMIUM_PATH that names a folder', { CHROMIUM_PATH: '/usr/lib' }, /can't run \/usr\/lib/],
  ['no browser at all', { CHROMIUM_PATH: '', PATH: '/nowhere' }, /CHROMIUM_PATH/],
])('with %s the program prints a one-line error and exits with 1', async (_, env, reason) => {
  const run = start(env);
  expect(await run.ended).toBe(1);
  expect(run.stderr()).toMatch(reason);
  expect(run.stderr().trimEnd().split('\n')).toHaveLength(1);
});

test('a development run leaves the real data folder alone', async () => {
  await start({ LUMARI_DEV_DATA_FOLDER: join(home, 'dev'), DISPLAY: '', WAYLAND_DISPLAY: '' }).ended;
  // Even a start that fails for lack of a display must not have created .config.
  expect(readdirSync(home)).toEqual(['dev']);
});

test('when Chromium fails, its exit code and output go to the terminal and the log', async () => {
  const run = start(chromiumScript('echo "libnss3.so is missing" >&2; exit 127'));
  expect(await run.ended).toBe(1);
  // The s flag lets the dot match line breaks, since the exit code and the output may be on
  // different lines.
  for (const text of [run.stderr(), log()]) expect(text).toMatch(/exit code 127.*libnss3.so is missing/s);
});

test('a Chromium that never answers is killed after a timeout', async () => {
  // Only timers of exactly 30000 ms are shortened, to 100 ms; the others keep their time. If the
  // program's limit changes, this number must change with it.
  const shortenTimeouts = `
    const real = setTimeout;
    globalThis.setTimeout = (run, ms, ...args) => real(run, ms === 30000 ? 100 : ms, ...args);`;
  // With exec, sleep takes the place of the shell, so killing the started process leaves no child
  // behind.
  const run = start(chromiumScript('exec sleep 60'), shortenTimeouts);
  expect(await run.ended).toBe(1);
  expect(log()).toContain('Chromium opened no window within 30 seconds.');
});

test('Chromium makes no network requests', async () => {
  const netLog = join(home, 'net.json');
  const real = process.env.CHROMIUM_PATH ?? '/usr/bin/chromium';
  // The wrapper passes on the program's own arguments and adds a network log.
  const run = start(chromiumScript(`exec "${real}" --log-net-log="${netLog}" "$@"`));
  await waitForWindow(run);
  // Chromium completes the JSON when it exits, so the program has to stop before the file is read.
  await stop(run);
  const { events } = JSON.parse(readFileSync(netLog, 'utf8')) as { events: { params?: { url?: string } }[] };
  const urls = events.map(({ params }) => params?.url ?? '');
  // Port 1 of localhost is the only web destination that is let through.
  expect(urls.filter((url) => /^https?:\/\/(?!localhost:1\/)/.test(url))).toEqual([]);
});

test('a second start shows the hidden window and exits', async () => {
  const first = start();
  await waitForWindow(first);
  // Until the page's script is listening for keys, Chromium handles Ctrl+W itself and closes the window.
  await wait(1000);
  // Clicking gives the page the focus. Both steps are repeated until the window is hidden, because
  // an early key press may have no effect.
  await vi.waitUntil(async () => {
    user.click(640, 450);
    user.press('Ctrl+W');
    return (await user.windows()).length === 0;
  }, timeout);
  const second = start();
  expect(await second.ended).toBe(0);
  await waitForWindow(first);
  // Null means that the first process is still running, so the window is its own and not a new
  // program's.
  expect(first.process.exitCode).toBeNull();

  await stop(first);
  await expect.poll(runningPids).toEqual([]);
});

test('a closed output pipe is ignored', async () => {
  const run = start();
  // Once the reading end is gone, writing to the pipe fails with EPIPE.
  run.process.stdout?.destroy();
  await waitForWindow(run);
  await stop(run);
  expect(log()).not.toContain('EPIPE');
});

test('after a crash the next start opens a window, and no old process is left', async () => {
  const first = start();
  await waitForWindow(first);
  // SIGKILL can't be handled, so the program neither closes Chromium nor tidies up its files.
  first.process.kill('SIGKILL');
  await first.ended;
  const next = start();
  await waitForWindow(next);
  await stop(next);
  await expect.poll(runningPids).toEqual([]);
});

test('a Chromium that hangs after a crash is killed by the next start', async () => {
  const first = start();
  await waitForWindow(first);
  // The lock is a link whose target is the host name, a dash and the pid. The host name may
  // contain dashes itself, so the last part counts: "old-laptop-4242" would give 4242.
  const hung = Number(readlinkSync(join(home, '.config/lumari/browser/SingletonLock')).split('-').at(-1));
  // A stopped process stays alive but can't react to anything, not even to the end of the program.
  process.kill(hung, 'SIGSTOP');
  // Checking the command line first avoids killing a process that isn't this test's.
  onTestFinished(() => void (runningPids().includes(`${hung}`) && process.kill(hung, 'SIGKILL')));
  first.process.kill('SIGKILL');
  await first.ended;
  // Use a fake Chromium: the real one would kill the hung process itself after 20 seconds.
  await start(chromiumScript('exit 1')).ended;
  expect(runningPids()).not.toContain(`${hung}`);
});

test("a profile lock from another host doesn't block the start", async () => {
  const profile = join(home, '.config/lumari/browser');
  mkdirSync(profile, { recursive: true });
  // On this machine the pid 4242 says nothing about whether the lock's owner is alive.
  symlinkSync('old-laptop-4242', join(profile, 'SingletonLock'));
  const run = start();
  await waitForWindow(run);
  await stop(run);
});

test('on a full disk a window opens, and the real data folder stays in use', async () => {
  // Writes below the home folder fail as on a full disk, while others go through. The final sync
  // is needed for modules that import writeFileSync by name.
  const fillDisk = `
    import fs from 'node:fs';
    import { syncBuiltinESMExports } from 'node:module';
    const write = fs.writeFileSync;
    fs.writeFileSync = (path, ...rest) => {
      if (path.startsWith(process.env.HOME)) throw Object.assign(new Error('Full'), { code: 'ENOSPC' });
      write(path, ...rest);
    };
    syncBuiltinESMExports();`;
  const run = start({}, fillDisk);
  await waitForWindow(run);
  // The socket shows that the program didn't switch to a temporary data folder.
  expect(existsSync(join(home, '.config/lumari/instance.sock'))).toBe(true);
  await stop(run);
});

test("an unusable data folder is replaced by a temporary one, never by the user's browser profile", async () => {
  const file = join(home, 'file');
  writeFileSync(file, '');
  // The path leads through a regular file, so the folder can't be created.
  const run = start({ XDG_CONFIG_HOME: join(file, 'config') });
  // The sign-in window and a warning.
  await vi.waitUntil(async () => (await user.windows()).length === 2, timeout);
  expect(run.stderr()).toContain(`${file}/config/lumari, so nothing will be saved. A file is in its way.`);
  await stop(run);
  // Apart from two folders that are ignored here, nothing may appear in the home folder, not even
  // a .config with a browser profile.
  expect(readdirSync(home).filter((name) => name !== '.cache' && name !== '.pki')).toEqual(['file']);
});

test('continuing without an account opens the main window, now and at the next start', async () => {
  const width = async () => (await user.windows())[0]?.width;
  const first = start();
  await waitForWindow(first);
  // The sign-in window is narrower than the main window, which is how the test tells them apart.
  const narrow = await width();
  const signIn = async () => {
    if ((await width()) !== narrow) return true;
    // "Use without an account" has the focus.
    user.press('Enter');
  };
  // The long interval gives the main window time to open before Enter is pressed again.
  await vi.waitUntil(signIn, { ...timeout, interval: 2000 });
  first.process.kill('SIGTERM');
  await first.ended;

  const next = start();
  await waitForWindow(next);
  expect(await width()).toBeGreaterThan(narrow);
  await stop(next);
  // A folder of this name would mean that Chromium had used its default profile.
  expect(readdirSync(join(home, '.config'))).not.toContain('chromium');
});
