import type { App } from '../App.ts';
import { storeOperations } from '../store/index.ts';
import { type Operations, operation, withContext } from '../utils/operation.ts';
import { isWindowSize } from '../windows/main.ts';
import { isAllowedSender } from './gate.ts';
import { currentStore } from './store.ts';

/** What the main page can call with `desktopApi.call`. The page's types are derived from this table. */
export const mainCalls = {
  ...withContext(currentStore, storeOperations),
  rememberWindowSize: operation([isWindowSize], (app: App, size) => app.storage.set('mainWindowSize', size)),
} satisfies Operations<App>;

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
