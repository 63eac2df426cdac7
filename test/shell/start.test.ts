import { type ChildProcess, spawn } from 'node:child_process';
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { afterAll, beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { Person } from './platform/Person.ts';

const program = join(import.meta.dirname, '../../out/bundler/index.js');
const patience = { timeout: 20_000 };
let person: Person;
/** The home of one test. */
let home: string;

beforeAll(async () => {
  person = await Person.sitDown();
});
afterAll(() => person.leave());
beforeEach(() => {
  home = mkdtempSync(join(tmpdir(), 'lumari-home-'));
  onTestFinished(() => rmSync(home, { recursive: true, force: true }));
});

interface Run {
  process: ChildProcess;
  said: () => string;
  ended: Promise<number | null>;
}

function start(env: Record<string, string> = {}): Run {
  const own = { HOME: home, XDG_CONFIG_HOME: join(home, '.config'), TMPDIR: home, ...env };
  const child = spawn(process.execPath, [program], {
    env: { ...process.env, ...own },
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  child.stdout.resume();
  onTestFinished(() => void child.kill('SIGKILL'));
  let said = '';
  child.stderr.on('data', (text) => {
    said += text;
  });
  return { process: child, said: () => said, ended: new Promise((resolve) => child.once('close', resolve)) };
}

const log = () => readFileSync(join(home, '.config/lumari/logs/desktop/app.log'), 'utf8');

/** Waits for the window of a run, when it is the only one that can be seen. */
const windowOf = ({ process }: Run) =>
  vi.waitUntil(async () => {
    const seen = await person.windows();
    return seen.length === 1 && seen[0].owner === process.pid;
  }, patience);

/** Every process that has something to do with this test's home. */
const running = () =>
  readdirSync('/proc').filter((id) => {
    try {
      return /^\d+$/.test(id) && readFileSync(`/proc/${id}/cmdline`, 'utf8').includes(home);
    } catch {
      return false;
    }
  });

test.each([
  ['no display', { DISPLAY: '', WAYLAND_DISPLAY: '' }, /display/],
  ['a display that is not there', { DISPLAY: ':9999' }, /:9999/],
  ['no browser where one is named', { CHROMIUM_PATH: '/nowhere/chromium' }, /\/nowhere\/chromium/],
  ['no browser at all', { CHROMIUM_PATH: '', PATH: '/nowhere' }, /CHROMIUM_PATH/],
])('with %s it says so in one line and fails', async (_, env, reason) => {
  const run = start(env);
  expect(await run.ended).toBe(1);
  expect(run.said()).toMatch(reason);
  expect(run.said().trimEnd().split('\n')).toHaveLength(1);
});

test('a second start brings the hidden window back, and leaves one program', async () => {
  const first = start();
  await windowOf(first);
  // Until the page has the keyboard, Ctrl+W is Chromium's own and closes.
  await wait(1000);
  await vi.waitUntil(async () => {
    person.click(640, 450);
    person.press('Ctrl+W');
    return (await person.windows()).length === 0;
  }, patience);
  const second = start();
  expect(await second.ended).toBe(0);
  await windowOf(first);
  expect(first.process.exitCode).toBeNull();

  first.process.kill('SIGTERM');
  expect(await first.ended).toBe(0);
  expect(running()).toEqual([]);
});

test('a closed output pipe is ignored', async () => {
  const run = start();
  run.process.stdout?.destroy();
  await windowOf(run);
  run.process.kill('SIGTERM');
  expect(await run.ended).toBe(0);
  expect(log()).not.toContain('EPIPE');
});

test('after a crash the next start opens at once, and nothing of the first is left', async () => {
  const first = start();
  await windowOf(first);
  first.process.kill('SIGKILL');
  await first.ended;
  const next = start();
  await windowOf(next);
  next.process.kill('SIGTERM');
  expect(await next.ended).toBe(0);
  expect(running()).toEqual([]);
});

test('with an unusable data folder it works in a temporary one, never in the profile of the own browser', async () => {
  const file = join(home, 'file');
  writeFileSync(file, '');
  const run = start({ XDG_CONFIG_HOME: join(file, 'config') });
  // Beside the sign-in window stands a warning.
  await vi.waitUntil(async () => (await person.windows()).length === 2, patience);
  expect(run.said()).toContain(file);
  run.process.kill('SIGTERM');
  expect(await run.ended).toBe(0);
  expect(readdirSync(home).filter((name) => name !== '.cache' && name !== '.pki')).toEqual(['file']);
});

test('whoever goes on without an account comes to the main window, and straight there at the next start', async () => {
  const width = async () => (await person.windows())[0]?.width;
  const first = start();
  await windowOf(first);
  const narrow = await width();
  const signIn = async () => {
    if ((await width()) !== narrow) return true;
    // "Use without an account" has the focus.
    person.press('Enter');
  };
  await vi.waitUntil(signIn, { ...patience, interval: 2000 });
  first.process.kill('SIGTERM');
  await first.ended;

  const next = start();
  await windowOf(next);
  expect(await width()).toBeGreaterThan(narrow);
  next.process.kill('SIGTERM');
  await next.ended;
});
