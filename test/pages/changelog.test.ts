/*
 * Opens the changelog pages in a real Chromium and compares what they show with the release data
 * they come from. The first test loads the finished HTML files from the out directory, so these
 * must have been built beforehand; the second renders made-up releases through documentOf. Both
 * share one browser, and each opens and closes its own page.
 */
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Browser } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { documentOf } from '../../pages/changelog/document.ts';
import { releases as en } from '../../pages/changelog/en.ts';
import { releases as zh } from '../../pages/changelog/zh.ts';
import { launchChromium } from '../chromium.ts';

let browser: Browser;
beforeAll(async () => {
  browser = await launchChromium();
});
afterAll(() => browser.close());

test.each([
  ['en', 'Changelog', en],
  ['zh', '更新日志', zh],
])('the "%s" release notes render as a self-contained document', async (name, heading, releases) => {
  const page = await browser.newPage({ deviceScaleFactor: 2 });
  const requested: string[] = [];
  // Keeps only what follows the last slash, the file name.
  page.on('request', (request) => requested.push(request.url().replace(/.*\//, '')));
  await page.goto(pathToFileURL(join(import.meta.dirname, `../../out/bundler/changelog/${name}.html`)).href);
  expect(await page.getByRole('heading', { level: 1 }).textContent()).toBe(heading);
  // The site's host is a reserved one, so the logo is not a link.
  expect(await page.getByRole('link').count()).toBe(0);
  expect(await page.locator('.log h2').allTextContents()).toEqual(releases.map(({ date }) => date));
  // A release may have no list and then adds nothing. The details must already be written the way
  // the browser serializes markup, or the comparison fails.
  expect(await page.locator('.detail-wrapper').evaluateAll((all) => all.map(({ innerHTML }) => innerHTML))).toEqual(
    releases.flatMap(({ list = [] }) => list.map(({ detail }) => detail)),
  );
  const images = requested.filter((file) => !file.startsWith('data:') && file !== `${name}.html`);
  expect(images.sort()).toEqual(['icon.png', 'logo@2x.png']);
  await page.close();
});

test('dates and labels are shown as text, details as markup, a release may be empty, and the logo links to a real site', async () => {
  const page = await browser.newPage();
  const releases = [
    { date: '<2026>' },
    { date: '2025-01-01', list: [{ label: ['New', '<i>Odd</i>'], detail: '<b>One</b><br>Two</script>' }] },
  ];
  const edition = { lang: 'en', heading: '', product: '', logo: '', site: 'lumari.internal', description: '' };
  await page.setContent(documentOf(releases, edition));
  expect(await page.getByRole('heading', { level: 2 }).allTextContents()).toEqual(['<2026>', '2025-01-01']);
  // The release without a list still gets its list element, but an empty one.
  expect(await page.locator('.log ul').first().innerHTML()).toBe('');
  // The tags are part of the text, which shows that labels are escaped.
  expect(await page.locator('.label').allTextContents()).toEqual(['New', '<i>Odd</i>']);
  // The HTML parser drops the stray closing script tag, while the other markup takes effect.
  expect(await page.locator('.detail-wrapper').innerHTML()).toBe('<b>One</b><br>Two');
  expect(await page.locator('header a').getAttribute('href')).toBe('https://lumari.internal/home');
  await page.close();
});
