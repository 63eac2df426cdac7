/*
 * Drives the main page in a browser and checks what surrounds the task lists: the account menu,
 * dates while time and time zone change, logged errors, failed starts and the narrow layout. Where
 * a test needs stored tasks or a broken database, it prepares a TestStore first and hands it to
 * openMain, then works through the returned page. Messages that the page sends out are read from
 * main. Where time matters, the page's own clock is moved forward, so a test needn't wait for
 * midnight.
 */
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { dataFolder } from '../../shell/program.ts';
import { addTask, expectAccessible, focusedName, openTask, useMainPage } from './openMain.ts';
import { date } from './openWorkspace.ts';
import { TestStore } from './TestStore.ts';

const openMain = useMainPage();

test('the avatar’s menu names the user as text, and opens the release notes', async () => {
  const user = { inboxId: '', username: '<i>mei</i>@lumari.example', teamUser: false, ds: false, userId: '7' };
  const { page, main } = await openMain({ info: { mode: 'account', user } });
  await page.getByRole('button', { name: 'Account' }).click();
  expect(await page.getByText('Signed in as').textContent()).toBe('Signed in as <i>mei</i>@lumari.example');
  await expectAccessible(page);
  await page.getByRole('button', { name: 'What’s new' }).click();
  expect(await main.waitForMessage('open-window')).toEqual(['changelog']);
});

test('a user without an account can sign in, in Chinese too', async () => {
  const { page, main } = await openMain({ info: { locale: 'tw', dateLocale: 'zh-TW' } });
  expect(await page.getByRole('heading', { level: 1 }).textContent()).toBe('收集箱');
  await page.getByRole('button', { name: '账号' }).click();
  await page.getByRole('button', { name: '登录', exact: true }).click();
  expect(await main.waitForMessage('sign-out')).toEqual([]);
});

test('dates follow the clock past midnight', async () => {
  const store = new TestStore();
  await store.call('addTask', 1, { title: 'Pay rent', date: date('2025-01-15') });
  const { page } = await openMain({ store, now: '2025-01-15T23:58+08:00' });
  const shownDate = () => page.locator('.row-date').textContent();
  expect(await shownDate()).toBe('Today');
  // The argument is minutes and seconds: three minutes after 23:58 it is 00:01 on January 16, so
  // the task of the 15th is overdue.
  await page.clock.fastForward('03:00');
  await expect.poll(shownDate).toBe('Overdue Yesterday');
});

test('the open page follows a change of the system’s time zone', async () => {
  const store = new TestStore();
  await store.call('addTask', 1, { title: 'All day', date: date('2025-02-01'), reminder: 'armed' });
  await store.call('addTask', 1, { title: 'Timed', date: date('2025-02-01 08:00') });
  // The context sets no time zone, which leaves it to the override that is sent further down.
  const { page } = await openMain({ store, context: { timezoneId: undefined } });
  const detail = await openTask(page, 'All day');
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setTimezoneOverride', { timezoneId: 'America/St_Johns' });
  await page.clock.fastForward('00:03');
  // A timed task keeps its instant: 08:00 at +08:00 is midnight UTC, and that is 20:30 of the day
  // before at -03:30.
  await page.getByText(/Jan 31 8:30\sPM/).waitFor();
  // Switching the reminder saves the cached date again, which must be the moved one.
  await detail.getByLabel('Reminder').uncheck();
  // An all-day task keeps its calendar day instead, so its instant moves from midnight at +08:00
  // to midnight at -03:30, which is 11.5 hours later.
  await expect
    .poll(() => store.call('getTasks', [1]))
    .toMatchObject([{ reminder: 'off', date: { instant: Date.parse('2025-02-01T00:00-03:30') } }]);
});

test('errors that the library logs are written into the log files', async () => {
  const { page, main } = await openMain();
  await page.evaluate("common.com.orvane.task.util.Log.e('Repeat', 'No dates')");
  expect(await main.waitForMessage('write-log')).toEqual(['error', '[Repeat] No dates ']);
});

test('a damaged task file is named, and without a data folder the page says that nothing can be saved', async () => {
  const file = join(dataFolder(), 'tasks.sqlite');
  // The text must be in place before TestStore is given the path, so that it meets a file that
  // isn't a database.
  writeFileSync(file, 'This is not a database.');
  const { page } = await openMain({ store: new TestStore(file) });
  expect(await page.getByRole('alert').textContent()).toMatch(new RegExp(`damaged.*${file}`));
  await expectAccessible(page);

  const withoutFolder = await openMain({ store: new TestStore(null) });
  expect(await withoutFolder.page.getByRole('alert').textContent()).toContain('Nothing can be saved');
});

test('a read that fails at the start is reported, and can be tried again', async () => {
  const store = new TestStore();
  // The table disappears after the store has been set up, so it is the page's first read of the
  // smart lists that fails.
  store.store.database.run('ALTER TABLE smart_list RENAME TO missing');
  const { page } = await openMain({ store });
  expect(await page.getByRole('alert').textContent()).toContain('can’t be opened');
  await page.getByRole('button', { name: 'Try again' }).waitFor();
});

test('a narrow window shows one pane at a time, and the focus follows', async () => {
  const { page } = await openMain({ context: { viewport: { width: 480, height: 600 } } });
  const visiblePanes = () =>
    page
      .locator('nav:visible, main:visible, aside:visible')
      .evaluateAll((panes) => panes.map(({ localName }) => localName));
  await addTask(page, 'Call Mei');
  expect(await visiblePanes()).toEqual(['main']);

  await openTask(page, 'Call Mei');
  expect([await visiblePanes(), await focusedName(page)]).toEqual([['aside'], 'Details']);
  await page.keyboard.press('Escape');
  // Closing the details has to give the focus back to the row they were opened from, or the
  // keyboard user would lose the place in the list.
  expect([await visiblePanes(), await focusedName(page)]).toEqual([['main'], 'Call Mei']);

  await page.getByRole('button', { name: 'Show side bar' }).click();
  expect([await visiblePanes(), await focusedName(page)]).toEqual([['nav'], 'Inbox']);
  await page.keyboard.press('Enter');
  // Enter chooses the inbox, which hides the side bar together with the focused entry. The focus
  // goes to the button that had opened it.
  expect([await visiblePanes(), await focusedName(page)]).toEqual([['main'], 'Show side bar']);
});
