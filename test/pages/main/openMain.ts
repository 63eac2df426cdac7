import { createRequire } from 'node:module';
import type { AxeResults } from 'axe-core';
import type { Browser, BrowserContextOptions, Locator, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, onTestFinished } from 'vitest';
import { installHost } from '../../../pages/main/host/index.ts';
import type { MainInfo } from '../../../shell/messages.ts';
import { launchChromium } from '../../chromium.ts';
import { OpenPage } from '../openPage.ts';
import { TestStore } from './TestStore.ts';

/** Where and when the page runs, unless a test says otherwise: a Wednesday morning. */
export const TIME_ZONE = 'Asia/Shanghai';
export const NOW = '2025-01-15T10:00+08:00';

interface Options {
  store?: TestStore;
  now?: string;
  info?: Partial<MainInfo>;
  context?: BrowserContextOptions;
}

const user = { inboxId: '', username: '', teamUser: false, ds: false, userId: '' };

/** Starts a browser for the test file. The returned function opens the built main page on a real store. */
export function useMainPage() {
  let browser: Browser;
  beforeAll(async () => {
    // For tests that build dates with the page's own helpers.
    installHost({ timeZone: TIME_ZONE, now: Date.parse(NOW) });
    browser = await launchChromium();
  });
  afterAll(() => browser.close());

  return async ({ store = new TestStore(), now = NOW, info, context }: Options = {}) => {
    const errors: Error[] = [];
    const main = await OpenPage.open(browser, {
      file: 'main/index.html',
      bridge: 'main-bridge',
      answers: {
        'get-main-info': {
          mode: 'local',
          user,
          locale: 'en_US',
          dateLocale: 'en-US',
          version: '8010',
          hasServer: false,
          ...info,
        },
      },
      call: store.callByName,
      context: { timezoneId: TIME_ZONE, viewport: { width: 1200, height: 760 }, ...context },
      prepare: (page) => page.on('pageerror', (error) => errors.push(error)).clock.install({ time: new Date(now) }),
    });
    onTestFinished(() => expect(errors).toEqual([]));
    await main.page.locator('#loading-view').waitFor({ state: 'detached' });
    return { main, page: main.page, store };
  };
}

export const rowTitles = (page: Page) => page.locator('.row-title').allTextContents();

export async function addTask(page: Page, title: string): Promise<void> {
  const box = page.getByRole('textbox', { name: 'Add a task' });
  await box.fill(title);
  await box.press('Enter');
  await page.getByRole('checkbox', { name: title, exact: true }).first().waitFor();
}

/** Clicks a task's row and returns the detail pane. */
export async function openTask(page: Page, title: string) {
  await page.getByRole('main').getByText(title, { exact: true }).first().click();
  const detail = page.getByRole('complementary');
  await expect.poll(() => detail.getByLabel('Title', { exact: true }).inputValue()).toBe(title);
  return detail;
}

/** Presses a control as assistive technology does: only the click has a `detail`. */
export const pressByScreenReader = (control: Locator) =>
  control.evaluate((element) => {
    const { x: screenX, y: screenY } = element.getBoundingClientRect();
    for (const [type, detail] of [
      ['mousedown', 0],
      ['click', 1],
    ] as const) {
      element.dispatchEvent(new MouseEvent(type, { bubbles: true, cancelable: true, detail, screenX, screenY }));
    }
  });

/** The accessible name of the focused control, or its text. */
export const focusedName = (page: Page) =>
  page.evaluate(() => document.activeElement?.ariaLabel ?? document.activeElement?.textContent);

/** Runs axe on what the page shows, in light and in dark, and looks for inputs that take US formats only. */
export async function expectAccessible(page: Page): Promise<void> {
  expect(await page.locator('input:is([type=date], [type=time], [type=number]):not([lang])').count()).toBe(0);
  if (!(await page.evaluate("'axe' in window"))) await page.evaluate(createRequire(import.meta.url)('axe-core').source);
  for (const colorScheme of ['dark', 'light'] as const) {
    // Without motion, no colour is measured in the middle of a transition.
    await page.emulateMedia({ colorScheme, reducedMotion: 'reduce' });
    const { violations } = await page.evaluate<AxeResults>("axe.run({ preload: false, resultTypes: ['violations'] })");
    const serious = violations.filter(({ impact }) => impact === 'serious' || impact === 'critical');
    expect(serious.flatMap(({ id, nodes }) => nodes.map(({ html }) => `${colorScheme}: ${id}: ${html}`))).toEqual([]);
  }
}
