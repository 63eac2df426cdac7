import { join } from 'node:path';
import type { App } from '../../App.ts';
import { Logger } from './Logger.ts';
import { sourceLocator } from './sourceLocations.ts';

/** Gives the application its three kinds of log. A development run keeps them in the working folder. */
export function installLoggers(app: App): void {
  const logDir = join(app.isDev ? process.cwd() : app.platform.userDataFolder, 'logs');
  const rewrite = sourceLocator(app.platform.programFolder);
  app.mainProcessLogger = () => new Logger({ name: 'desktop', symlinkName: 'app', logDir, rewrite });
  app.httpClientLogger = () => new Logger({ name: 'http-client', logDir });
  app.webLogger = () => new Logger({ name: 'web', logDir, rewrite });
}
