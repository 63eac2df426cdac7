// The real program: its own process, its own Chromium on a display, a database on disk, notifications over D-Bus.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest';
import { startNotificationService } from '../../notificationService.ts';
import { RunningProgram } from '../../RunningProgram.ts';
import { SimulatedUser } from '../../shell/platform/SimulatedUser.ts';
import { calendarText, serveFeed } from './FeedServer.ts';
import { addTask, openTask, rowTitles, TIME_ZONE } from './openMain.ts';

const TEST_TIMEOUT_MS = 120_000;

let user: SimulatedUser;
beforeAll(async () => {
  user = await SimulatedUser.start();
});
afterAll(() => user.stop());

function newHome(): string {
  const home = mkdtempSync(join(tmpdir(), 'lumari-home-'));
  onTestFinished(() => rmSync(home, { recursive: true, force: true, maxRetries: 10 }));
  return home;
}

/** A computer on which the program has never run. The returned function starts it and waits for the main page. */
function newComputer(env: Record<string, string> = {}) {
  const home = newHome();
  let isFirstStart = true;
  return async () => {
    const program = await RunningProgram.start(user, home, { TZ: TIME_ZONE, ...env });
    onTestFinished(() => program.end());
    if (isFirstStart)
      await (await program.page('login')).getByRole('button', { name: 'Use without an account' }).click();
    isFirstStart = false;
    const page = await program.page('main');
    await page.getByRole('navigation').waitFor();
    return { program, page };
  };
}

const click = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const field = (page: Page, label: string) => page.getByLabel(label, { exact: true });
const showView = (page: Page, name: string) =>
  page.getByRole('navigation').getByRole('button', { name, exact: true }).click();
const eventually = <Value>(read: () => Value) => expect.poll(read, { timeout: 20_000 });

test('a page is as high as its window', { timeout: TEST_TIMEOUT_MS }, async () => {
  const program = await RunningProgram.start(user, newHome());
  onTestFinished(() => program.end());
  for (const name of ['login', 'main'] as const) {
    const page = await program.page(name);
    // Chromium shows its warnings in a bar above the page.
    const barHeight = async () => {
      const [window] = await user.windows();
      return window && window.height - (await page.evaluate(() => innerHeight));
    };
    await eventually(barHeight).toBe(0);
    if (name === 'login') await click(page, 'Use without an account');
  }
});

test.each([
  ['an English desktop with German formats', { LANG: 'en_US.UTF-8', LC_TIME: 'de_DE.UTF-8' }],
  // LANGUAGE is American, which has the same effect on Chromium as missing language packs.
  ['a British desktop whose Chromium is American', { LANG: 'en_GB.UTF-8' }],
])('%s has English texts and European dates', { timeout: TEST_TIMEOUT_MS }, async (_, env) => {
  const { page } = await newComputer({ LC_ALL: '', ...env })();
  await addTask(page, 'Call Jo');
  await openTask(page, 'Call Jo');
  await field(page, 'Date').focus();
  await page.keyboard.type('05042027');
  await eventually(() => field(page, 'Date').inputValue()).toBe('2027-04-05');
  await page.getByRole('main').getByText('5 Apr 2027').waitFor();
  await showView(page, 'Calendar');
  await eventually(() => page.getByRole('columnheader').first().textContent()).toBe('Mon');
});

test('a day with the program, and the next start', { timeout: TEST_TIMEOUT_MS }, async () => {
  const notifications = await startNotificationService();
  onTestFinished(notifications.stop);
  const feed = await serveFeed(
    calendarText(['UID:1 | SUMMARY:Stand-up | DTSTART:20250102T020000Z | RRULE:FREQ=WEEKLY;BYDAY=TH']),
  );
  const start = newComputer({ DBUS_SESSION_BUS_ADDRESS: notifications.busAddress });
  const { program, page } = await start();
  await page.clock.install({ time: new Date('2025-01-15T08:00+08:00') });
  await page.reload();

  // A list with a lunar birthday, and a monthly task that gets through February.
  await click(page, 'Add list');
  await field(page, 'Name').fill('Family');
  await page.keyboard.press('Enter');
  await page.getByRole('heading', { name: 'Family' }).waitFor();
  await addTask(page, 'Grandma’s birthday');
  await openTask(page, 'Grandma’s birthday');
  await field(page, 'Date').fill('2025-10-06');
  await field(page, 'Repeat').selectOption('Custom');
  await field(page, 'Frequency').selectOption('Yearly');
  await page.getByRole('dialog').getByLabel('Calendar', { exact: true }).selectOption('Chinese lunar');
  await click(page, 'Save');
  await page.getByRole('checkbox', { name: 'Grandma’s birthday' }).click();
  await eventually(() => field(page, 'Date').inputValue()).toBe('2026-09-25');

  await addTask(page, 'Pay rent');
  await openTask(page, 'Pay rent');
  await field(page, 'Date').fill('2025-01-31');
  await field(page, 'Repeat').selectOption('Every month');
  await field(page, 'Reminder').check();
  for (const next of ['2025-02-28', '2025-03-31']) {
    await page.getByRole('checkbox', { name: 'Pay rent' }).click();
    await eventually(() => field(page, 'Date').inputValue()).toBe(next);
  }

  // A feed, and a smart list that gives a new task its date.
  await showView(page, 'Calendar');
  await click(page, 'Add calendar');
  await field(page, 'URL').fill(feed.url);
  await page.keyboard.press('Enter');
  await page.getByRole('gridcell', { name: 'January 16,' }).getByText('Stand-up').waitFor();
  await click(page, 'Add smart list');
  await field(page, 'Name').fill('Due today');
  await field(page, 'Property').first().selectOption('Date');
  await page.getByRole('dialog').getByRole('button', { name: 'Today' }).first().click();
  await click(page, 'Add');
  await page.getByRole('heading', { name: 'Due today' }).waitFor();
  await addTask(page, 'Call the dentist');

  // Its reminder comes while the window is hidden, and closes when the task is completed.
  await openTask(page, 'Call the dentist');
  await field(page, 'Reminder').check();
  await page.clock.fastForward('59:00');
  expect(notifications.showing()).toEqual([]);
  const [window] = await user.windows();
  user.click(window.width / 2, window.height - 50);
  user.press('Ctrl+W');
  await eventually(() => user.windows()).toEqual([]);
  await page.clock.fastForward('02:00');
  await eventually(notifications.showing).toEqual(['Call the dentist']);
  await page.getByRole('checkbox', { name: 'Call the dentist' }).dispatchEvent('click');
  await eventually(notifications.showing).toEqual([]);

  // After midnight the smart list shows the new day. The last thing typed is followed by a quit at once.
  await page.clock.fastForward('15:30:00');
  await eventually(() => rowTitles(page)).toEqual(['Stand-up']);
  await field(page, 'Add a task').fill('Half a thought');
  await program.end();

  // The next start is offline and on the real clock, so the reminder for 31 March 2025 has been missed. It waits
  // for the notification service, which starts after the program.
  feed.stop();
  await notifications.goDown();
  const again = (await start()).page;
  await again.getByRole('heading', { name: 'Due today' }).waitFor();
  expect(await field(again, 'Add a task').inputValue()).toBe('Half a thought');
  await showView(again, 'Family');
  await eventually(() => rowTitles(again)).toEqual(['Pay rent', 'Grandma’s birthday']);
  await showView(again, 'Calendar');
  await again.getByText('Not updated').waitFor();
  await again.getByRole('grid').getByText('Stand-up').first().waitFor();
  await notifications.comeUp();
  await eventually(notifications.showing).toEqual(['Pay rent']);
});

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
