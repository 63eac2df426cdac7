import { join } from 'node:path';
import type { App } from '../../App.ts';
import { Logger } from './Logger.ts';
import { sourceLocator } from './sourceLocations.ts';

/** Adds the factories of the three loggers. In development the logs go to the working directory. */
export function installLoggers(app: App): void {
  const logDir = join(app.isDev ? process.cwd() : app.platform.userDataFolder, 'logs');
  const rewrite = sourceLocator(app.platform.programFolder);
  app.mainProcessLogger = () => new Logger({ name: 'desktop', symlinkName: 'app', logDir, rewrite });
  app.httpClientLogger = () => new Logger({ name: 'http-client', logDir });
  app.webLogger = () => new Logger({ name: 'web', logDir, rewrite });
}
