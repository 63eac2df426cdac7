/*
 * Runs the built update page in headless Chromium and checks what it displays and what it reports
 * back. The tests share one browser, but each opens its own page through `openUpdate`, whose
 * canned answer supplies the first texts. They then send a message or click, and read the outcome
 * from the page or from what `OpenPage` has recorded.
 */
import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { launchChromium } from '../chromium.ts';
import { OpenPage } from './openPage.ts';

let browser: Browser;
beforeAll(async () => {
  browser = await launchChromium();
});
afterAll(() => browser.close());

/**
 * If the page parsed `content` or `title` as HTML, the tags would be missing from `textContent`.
 */
const openUpdate = () =>
  OpenPage.open(browser, {
    file: 'update/index.html',
    bridge: 'update-bridge',
    answers: {
      'get-update-text': {
        releaseVersion: '8.1.0',
        texts: { content: '<img src=x onerror=alert(1)>\n<b>Faster</b>', title: '<News>', 'no-element': 'lost' },
      },
    },
  });

test('release notes show markup as plain text, and newer ones replace them', async () => {
  const update = await openUpdate();
  const notes = update.page.locator('[data-lang=content]');
  expect(await notes.textContent()).toBe('<img src=x onerror=alert(1)>\n<b>Faster</b>');
  // This message has no title, and the heading keeps the first one, so texts are replaced key by
  // key. The version does change: cancelling reports 8.2.0, not 8.1.0.
  await update.send('set-update-text', { releaseVersion: '8.2.0', texts: { content: 'Newer' } });
  expect(await notes.textContent()).toBe('Newer');
  expect(await update.page.getByRole('heading', { level: 1 }).textContent()).toBe('<News>');
  await update.page.locator('#cancel').click();
  expect(await update.waitForMessage('cancel-update-window')).toEqual(['8.2.0']);
});

test('the update window closes without skipping the version, and links to the download page', async () => {
  const update = await openUpdate();
  await update.page.getByRole('button', { name: 'Close' }).click();
  expect(await update.waitForMessage('close-update-window')).toEqual([]);
  await update.page.getByRole('link').click();
  expect((await update.waitForNavigation()).path).toBe('/about/download');
});
