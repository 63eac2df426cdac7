import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Browser, BrowserContextOptions, Page } from 'playwright-core';
import { onTestFinished } from 'vitest';
import type { Questions, ToPage, ToShell } from '../../shell/messages.ts';

const program = join(import.meta.dirname, '../../out/bundler');

interface PageOptions {
  /** The page's path relative to the main script, including any query. */
  file: string;
  bridge: string;
  answers: Partial<Questions>;
  /** Handles `desktopApi.call` in place of the main process. Without it every call rejects. */
  call?: (name: string, ...args: unknown[]) => unknown;
  context?: BrowserContextOptions;
  /** Runs before the page loads. */
  prepare?: (page: Page) => Promise<unknown>;
}

/** One of the program's built pages in a headless browser, with its real bridge on a fake platform. */
export class OpenPage {
  /** The messages that the page has sent to the main process, oldest first. Each starts with its name. */
  readonly messages: unknown[][] = [];
  /** The URLs that the page has tried to navigate to. */
  readonly navigations: URL[] = [];
  private onRecorded = () => {};

  private constructor(readonly page: Page) {}

  static async open(
    browser: Browser,
    { file, bridge, answers, call, context, prepare }: PageOptions,
  ): Promise<OpenPage> {
    const opened = new OpenPage(await browser.newPage(context));
    const { page } = opened;
    onTestFinished(() => page.context().close());
    await page.exposeFunction('toShell', (...values: unknown[]) => opened.record(opened.messages, values));
    if (call) await page.exposeFunction('callShell', call);
    await page.addInitScript({
      content: `{
        const answers = ${JSON.stringify(answers)};
        const listeners = [];
        window.fromShell = (message, values) => {
          for (const [name, listener] of listeners) if (name === message) listener(...values);
        };
        const platform = {
          os: 'linux',
          ask: (message) => answers[message],
          tell: (...values) => void window.toShell(...values),
          call: async (...values) => window.callShell(...JSON.parse(JSON.stringify(values))),
          on: (...listener) => void listeners.push(listener),
          publish: (name, value) => void Object.defineProperty(window, name, { value }),
        };
        ${readFileSync(join(program, 'bridges', `${bridge}.js`), 'utf8')}
      }`,
    });
    await prepare?.(page);
    await page.goto(`${pathToFileURL(program).href}/${file}`);
    // Record and cancel further navigations, as the shell's navigation guard would.
    await page.route(/^file:/, (route) => {
      if (!route.request().isNavigationRequest()) return route.continue();
      opened.record(opened.navigations, new URL(route.request().url()));
      return route.abort();
    });
    return opened;
  }

  private record<Value>(list: Value[], value: Value): void {
    list.push(value);
    this.onRecorded();
  }

  private async waitFor<Value>(list: Value[], isWanted: (value: Value) => boolean): Promise<Value> {
    for (;;) {
      const found = list.find(isWanted);
      if (found) return found;
      await new Promise<void>((resolve) => (this.onRecorded = resolve));
    }
  }

  /** Waits for the page to send a message, and returns its arguments. */
  async waitForMessage<Name extends keyof ToShell>(message: Name): Promise<ToShell[Name]> {
    const [, ...values] = await this.waitFor(this.messages, ([name]) => name === message);
    return values as ToShell[Name];
  }

  /** Waits for the page's first navigation, and returns its path and decoded query. */
  async waitForNavigation(): Promise<{ path: string; query: Record<string, string> }> {
    const { pathname, searchParams } = await this.waitFor(this.navigations, () => true);
    return { path: pathname, query: Object.fromEntries(searchParams) };
  }

  send<Name extends keyof ToPage>(message: Name, ...values: ToPage[Name]): Promise<void> {
    return this.page.evaluate(`fromShell(${JSON.stringify(message)}, ${JSON.stringify(values)})`);
  }
}
