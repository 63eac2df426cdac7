// The real program: its own process, its own Chromium on a display, a database on disk, notifications over D-Bus.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createBroker, defineInterface, sessionBus } from 'dbus-native';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest';
import { RunningProgram } from '../../RunningProgram.ts';
import { Person } from '../../shell/platform/Person.ts';
import { addTask, openTask, rowTitles, TIME_ZONE } from './openMain.ts';

const TEST_TIMEOUT_MS = 120_000;

let person: Person;
beforeAll(async () => {
  person = await Person.sitDown();
});
afterAll(() => person.leave());

/** A computer on which the program has never run. The returned function starts it and waits for the main page. */
function newComputer(env: Record<string, string> = {}) {
  const home = mkdtempSync(join(tmpdir(), 'lumari-home-'));
  onTestFinished(() => rmSync(home, { recursive: true, force: true, maxRetries: 10 }));
  let isFirstStart = true;
  return async () => {
    const program = await RunningProgram.start(home, { TZ: TIME_ZONE, ...env });
    onTestFinished(() => program.end());
    if (isFirstStart)
      await (await program.page('login')).getByRole('button', { name: 'Use without an account' }).click();
    isFirstStart = false;
    const page = await program.page('main');
    await page.getByRole('navigation').waitFor();
    return { program, page };
  };
}

test('killing the program while it writes loses no task that it has shown', { timeout: TEST_TIMEOUT_MS }, async () => {
  const start = newComputer();
  const { program, page } = await start();
  const shown = new Set<string>();
  await page.exposeFunction('noteRows', (titles: string[]) => {
    for (const title of titles) shown.add(title);
    if (shown.size >= 15) program.process.kill('SIGKILL');
  });
  await page.evaluate(`{
    const titles = () => Array.from(document.querySelectorAll('.row-title'), (row) => row.textContent);
    new MutationObserver(() => noteRows(titles())).observe(document.body, { subtree: true, childList: true });
  }`);
  // Typing fails when the window disappears.
  await page.keyboard.type(Array.from({ length: 500 }, (_, number) => `${number}\n`).join('')).catch(() => {});
  await program.end('SIGKILL');

  expect(shown.size).toBeGreaterThanOrEqual(15);
  const again = (await start()).page;
  await expect.poll(() => rowTitles(again)).toEqual(expect.arrayContaining([...shown]));
});
