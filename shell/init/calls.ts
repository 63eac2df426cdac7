import type { App } from '../App.ts';
import type { Operations } from '../utils/operation.ts';
import { isAllowedSender } from './gate.ts';

/** What the main page can call with `desktopApi.call`. The page's types are derived from this table. */
export const mainCalls = {} satisfies Operations<App>;

/** Runs the main page's calls. A refused or failed call is logged, and rejects in the page. */
export function installCalls(app: App, operations: Operations<App> = mainCalls): void {
  for (const [name, operation] of Object.entries(operations)) {
    app.platform.handle(name, async (from, ...args) => {
      if (!isAllowedSender(app, name, from, ['main'])) throw new Error(`"${name}" is not allowed from this page.`);
      try {
        if (!operation.validate(args)) throw new Error(`"${name}" was called with invalid arguments.`);
        return await operation.handle(app, ...args);
      } catch (error) {
        app.logger.warn('The call "%s" failed: %s', name, error);
        throw error;
      }
    });
  }
}
