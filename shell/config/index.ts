import type { App } from '../App.ts';
import { configUpdater } from '../core/auto-updator/config-updater.ts';
import { packageVersion, versionRecord } from '../version.ts';
import { settings } from './settings.ts';

/** What ships with the program, in one record. A later source replaces a key of an earlier one. */
const merge = () => ({ ...configUpdater, apk_version: packageVersion, ...settings, ...versionRecord });

export type Config = ReturnType<typeof merge>;

export function installConfig(app: App): void {
  app.config = merge();
}
