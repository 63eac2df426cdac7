/*
 * Runs the main page in one Chromium shared by these tests, with fixed answers in place of the
 * shell's. `openMain` opens a page whose clock and time zone are set, and lets a test override
 * parts of `get-main-info`. The tests then compare what the page displays and which messages it
 * has sent over the bridge.
 */
import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import type { MainInfo } from '../../shell/messages.ts';
import { launchChromium } from '../chromium.ts';
import { OpenPage } from './openPage.ts';

let browser: Browser;
beforeAll(async () => {
  browser = await launchChromium();
});
afterAll(() => browser.close());

/**
 * The tags must appear as plain text: if the page parsed them as HTML, they would be gone from
 * `textContent`.
 */
const user = { inboxId: '', username: '<i>mei</i>@lumari.example', teamUser: false, ds: false, userId: '7' };

/** Late on a Friday in Tokyo, when it is still morning in Europe. */
const openMain = (info: Partial<MainInfo>) =>
  OpenPage.open(browser, {
    file: 'main/index.html',
    bridge: 'main-bridge',
    answers: {
      'get-main-info': { mode: 'account', user, locale: 'en_US', version: '8010', hasServer: false, ...info },
    },
    context: { timezoneId: 'Asia/Tokyo' },
    prepare: (page) => page.clock.install({ time: new Date('2024-03-01T23:59:30+09:00') }),
  });

test('the main page shows the user and the day, and follows it past midnight', async () => {
  const { page, told } = await openMain({});
  expect(await page.getByText('Signed in as').textContent()).toBe('Signed in as <i>mei</i>@lumari.example');
  expect(await page.getByRole('heading').textContent()).toBe('Friday, March 1, 2024');
  expect(await page.locator('#loading-view').count()).toBe(0);
  // 23:59:30 plus 60 seconds is 00:00:30 on Saturday, so exactly one midnight passes.
  await page.clock.runFor(60_000);
  expect(await page.getByRole('heading').textContent()).toBe('Saturday, March 2, 2024');
  expect(told).toEqual([]);
});

test('what goes wrong in the library or the page is written into the log files', async () => {
  const main = await openMain({});
  await main.page.evaluate("common.com.orvane.task.util.Log.e('Repeat', 'No dates')");
  await main.page.evaluate("reportError(new Error('Lost'))");
  // The whole list is compared, so an additional message or a different order fails too.
  await expect
    .poll(() => main.told)
    .toEqual([
      ['write-log', 'error', '[Repeat] No dates '],
      ['write-log', 'error', expect.stringContaining('Lost')],
    ]);
});

test('whoever works without an account can still sign in', async () => {
  const main = await openMain({ mode: 'local', locale: 'zh_CN' });
  expect(await main.page.getByRole('heading').textContent()).toBe('2024年3月1日星期五');
  await main.page.getByRole('button', { name: '登录' }).click();
  expect(await main.hear('sign-out')).toEqual([]);
});
