/*
 * Bundles single bridge scripts from their source and runs each in a real Chromium page, to check
 * the title bar and the functions that they add. `open` puts a fake `platform` in the bridge's
 * scope, and what the bridge tells it or does to the window lands in `window.calls`. The tests
 * click or run a script in the page and then read that list back. They share one browser, and each
 * page is closed when its test finishes.
 */
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Browser, Page } from 'playwright-core';
import { build, type Rolldown } from 'vite';
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest';
import { launchChromium } from '../chromium.ts';

const root = join(import.meta.dirname, '../..');
let browser: Browser;

beforeAll(async () => {
  browser = await launchChromium();
});
afterAll(() => browser.close());

/** Opens a page with a bridge on a fake platform, which gives the listed answers and records the bridge's calls. */
async function open(bridge: string, url: string, desktop: { os: string; frameless: boolean; answers: object }) {
  // With `write: false` the bundle stays in memory. A library build returns an array with one
  // output per format, here only `iife`, and the code of its first chunk is inlined below.
  const [{ output }] = (await build({
    root,
    configFile: false,
    logLevel: 'warn',
    build: { write: false, lib: { entry: `shell/bridges/${bridge}.ts`, formats: ['iife'], name: 'bridge' } },
  })) as Rolldown.RolldownOutput[];
  const page = await browser.newPage({ screen: { width: 1920, height: 1080 } });
  onTestFinished(() => page.close());
  // An init script runs before the page's own scripts. The block around it lets the inlined bridge
  // see `platform` without making it a global. `frameless` comes after the spread and so replaces
  // the boolean: true becomes the object of window functions, and false stays false.
  await page.addInitScript({
    content: `{
      window.calls = [];
      const record = (what) => (...values) => void window.calls.push([what, ...values]);
      const platform = {
        ...${JSON.stringify(desktop)},
        ask(message) { return this.answers[message]; },
        tell: (...values) => window.calls.push(values),
        on() {},
        publish: (name, value) => { window[name] = value; },
        frameless: ${desktop.frameless} && { minimize: record('minimize'), toggleMaximize: record('toggleMaximize'), hide: record('hide'), close: record('close') },
      };
      ${output[0].code}
    }`,
  });
  await page.goto(url);
  return page;
}

/**
 * Objects are dropped from each call, so `['minimize', {}]` compares equal to `['minimize']`. The
 * script is a string because `calls` exists only in the page.
 */
const recordedCalls = (page: Page) =>
  page.evaluate('calls.map((call) => call.filter((value) => typeof value !== "object"))');
const tooltips = { minimize: 'Minimize', maximize: 'Maximize', restoreDown: 'Restore Down', close: 'Close' };
const answers = { 'get-title-bar-tooltip': tooltips };
/** A page with a content policy as strict as ours, and a positioned element at its top. */
const strictPage = `data:text/html,${encodeURIComponent(
  `<meta http-equiv="Content-Security-Policy" content="default-src 'none'">
  <main id="root"></main><dialog open>Top</dialog>`,
)}`;

test.each([
  ['login-bridge', 'hide'],
  ['common-bridge', 'close'],
])('%s draws the title bar of a frameless window, above the page', async (bridge, closing) => {
  const page = await open(bridge, strictPage, { os: 'linux', frameless: true, answers });
  // Playwright clicks only once the button itself would receive the click, so this times out if
  // the open dialog covers the title bar.
  for (const name of ['Minimize', 'Maximize', 'Close']) await page.getByTitle(name, { exact: true }).click();
  expect(await recordedCalls(page)).toEqual([['minimize'], ['toggleMaximize'], [closing]]);
  // The body starts 24 pixels down, which leaves the page's content clear of the bar.
  expect(await page.evaluate('document.body.getBoundingClientRect().top')).toBe(24);
  expect(await page.locator('#root').getAttribute('class')).toBe('desktop-container');
});

test.each([
  ['matrix-bridge', "external.setDefaultMatrixRule({ id: 'urgent' })", ['set-matrix-rule', { id: 'urgent' }]],
  [
    'ticket-bridge',
    "external.uploadLogsForTicketWithID('42', external.getXDeviceInfoForTicket())",
    ['upload-logs', '42', '{"id":"device"}'],
  ],
])('%s gives the page its functions on `external`, and a title bar', async (bridge, script, message) => {
  const withDevice = { ...answers, 'get-device-info': { id: 'device' } };
  const page = await open(bridge, strictPage, { os: 'linux', frameless: true, answers: withDevice });
  await page.evaluate(script);
  await page.getByTitle('Close').click();
  // The first call is compared whole, which shows that the device information `{ id: 'device' }`
  // reaches the shell as a JSON string. Of the second only the name counts, whatever arguments
  // come with it.
  expect(await page.evaluate('[calls[0], calls[1][0]]')).toEqual([message, 'close']);
});

test('a window with a native frame gets no title bar or extra styles', async () => {
  const page = await open('login-bridge', strictPage, { os: 'linux', frameless: false, answers });
  expect(await page.locator('button').count()).toBe(0);
  // Adopted style sheets have no element in the document, so they have to be counted separately.
  expect(await page.evaluate('document.adoptedStyleSheets.length')).toBe(0);
});

test('on macOS a double click on the drag strip follows the system setting', async () => {
  const withSetting = { ...answers, 'get-double-click-action': 'Minimize' };
  const page = await open('login-bridge', strictPage, { os: 'darwin', frameless: true, answers: withSetting });
  // The point is 10 pixels below the top edge. The exact list also rules out a `toggleMaximize`
  // alongside the configured action.
  await page.mouse.dblclick(200, 10);
  expect(await recordedCalls(page)).toEqual([['minimize']]);
});

test('a notice shows markup as plain text and reports the clicked button', async () => {
  const notice = { lang: 'en', title: '<b>Busy</b>', text: 'Try again?', buttons: ['Reload', 'Close'] };
  const url = pathToFileURL(join(root, 'pages/notice/index.html')).href;
  const page = await open('notice-bridge', url, {
    os: 'linux',
    frameless: false,
    answers: { 'get-notice': notice },
  });
  expect(await page.getByRole('heading').textContent()).toBe('<b>Busy</b>');
  await page.getByRole('button', { name: 'Close' }).click();
  // A button is reported by its index in `buttons`: "Close" is the second, hence 1.
  expect(await recordedCalls(page)).toEqual([['choose-in-notice', 1]]);
});
