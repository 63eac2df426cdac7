import type { App } from '../App.ts';
import { configUpdater } from '../core/auto-updator/config-updater.ts';
import { packageVersion, versionRecord } from '../version.ts';
import { settings } from './settings.ts';

/** Merges the built-in configuration into one object. Later sources override earlier ones. */
const merge = () => ({ ...configUpdater, apk_version: packageVersion, ...settings, ...versionRecord });

export type Config = ReturnType<typeof merge>;

export function installConfig(app: App): void {
  app.config = merge();
}
