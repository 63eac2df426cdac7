/*
 * Checks the files that `Logger` writes: the format of a line, one file per day, the rollover by
 * size and the recovery from a failed write. Tests work in a fresh temporary folder, mostly with a
 * logger named `web`, and `lines` reads its newest file through the `web.log` symlink. Only `Date`
 * is faked, so a test can choose the day while real timers keep running.
 */
import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  readlinkSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Logger } from '../../shell/core/logger/Logger.ts';
import { MemoryDesktop } from '../../shell/platform/memory/MemoryDesktop.ts';
import { startProgram } from './program.ts';

let logDir: string;
let logger: Logger;
const lines = () => readFileSync(join(logDir, 'web/web.log'), 'utf8').trimEnd().split('\n');

beforeEach(() => {
  logDir = mkdtempSync(join(tmpdir(), 'lumari-logs-'));
  logger = new Logger({ name: 'web', logDir });
  vi.spyOn(console, 'log').mockImplementation(() => {});
  // The logger already exists when the clock is faked, yet its lines must carry the fake time. It
  // therefore has to read the clock for each line, not once on construction.
  vi.useFakeTimers({ now: new Date(2024, 1, 29, 8, 5, 9), toFake: ['Date'] });
});

afterEach(() => {
  vi.useRealTimers();
  rmSync(logDir, { recursive: true, force: true });
});

/**
 * `JSON.stringify` throws on a BigInt and on a cycle. The expected text is the form that Node's
 * `inspect` gives.
 */
const circular: Record<string, unknown> = { size: 10n };
circular.self = circular;

test.each([
  ['a string', ['init tray'], '"init tray"'],
  ['a format string with values', ['%s failed: %s', 'Upload', 'no network'], '"Upload failed: no network"'],
  ['a placeholder without a value', ['at 100%s'], '"at 100%s"'],
  ['an object', [{ version: '8010', pages: [1] }], '{"version":"8010","pages":[1]}'],
  ['an error', [new Error('No "tray"')], '"No \\"tray\\""'],
  ['a value that JSON cannot represent', [undefined], '"undefined"'],
  ['a circular reference with a BigInt', [circular], '"<ref *1> { size: 10n, self: [Circular *1] }"'],
  [
    'a URL with a query and a fragment',
    ['to https://lumari.example/in?code=s3cret&next=%2Fa#token=abc, then mailto:a@b.example?s3cret'],
    '"to https://lumari.example/in?code=***&next=***#token=*** then mailto:a@b.example?***"',
  ],
  ['a URL with credentials', ['webcal://ann:p@ss@a.example/@ann'], '"webcal://***@a.example/@ann"'],
  ['a URL inside an object', [{ at: 'https://a.example/?code=s3cret' }], '{"at":"https://a.example/?code=***"}'],
])('%s is logged as one line', (_, [message, ...values], written) => {
  logger.warn(message, ...values);
  expect(lines()).toEqual([`2024-02-29 08:05:09 WARN [web]   ${written}`]);
  expect(console.log).toHaveBeenCalledWith(lines()[0]);
});

test('each day has its own file, seven are kept, and the symlink points to the newest', () => {
  for (let day = 1; day <= 9; day++) {
    vi.setSystemTime(new Date(2024, 2, day));
    logger.info(`day ${day}`);
  }
  // Nine days are logged and seven kept, so days 1 and 2 are gone.
  const days = [3, 4, 5, 6, 7, 8, 9].map((day) => `web-2024-03-0${day}.log`);
  expect(readdirSync(join(logDir, 'web')).sort()).toEqual([...days, 'web.log']);
  expect(readlinkSync(join(logDir, 'web/web.log'))).toBe('web-2024-03-09.log');
});

test('a full file rolls over to the next part, and a new process appends to the last part', () => {
  // Throws if the folder exists, so this relies on the logger creating nothing before its first
  // line.
  mkdirSync(join(logDir, 'web'));
  // The file is 10 bytes short of 15 MiB, so the next line goes to part 10. As text, `.10` sorts
  // before `.9`, so the second logger finds the last part only if it compares the numbers.
  writeFileSync(join(logDir, 'web/web-2024-02-29.9.log'), Buffer.alloc(15 * 1024 * 1024 - 10));
  logger.info('one');
  new Logger({ name: 'web', logDir }).info('two');
  expect(readlinkSync(join(logDir, 'web/web.log'))).toBe('web-2024-02-29.10.log');
  expect(lines()).toHaveLength(2);
});

test('a write failure does not throw, and the next line retries', () => {
  // An empty file in place of the folder makes the write fail. Once it is removed, the logger must
  // create the folder itself, and the lost line is not written later.
  writeFileSync(join(logDir, 'web'), '');
  logger.error('lost');
  expect(console.log).toHaveBeenLastCalledWith(expect.stringContaining('lost'));
  rmSync(join(logDir, 'web'));
  logger.error('kept');
  expect(lines()).toHaveLength(1);
});

test('in development the logs go to the working directory', async () => {
  // Keeps the development logs inside the temporary folder, which is deleted after the test.
  vi.spyOn(process, 'cwd').mockReturnValue(logDir);
  const desktop = new MemoryDesktop({ development: true });
  await startProgram(desktop);
  expect(existsSync(join(logDir, 'logs/desktop/app.log'))).toBe(true);
  expect(existsSync(join(desktop.userDataFolder, 'logs'))).toBe(false);
});
