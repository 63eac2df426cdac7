/*
 * Fills `app.deviceInfo` from the config, the operating system and the stored id. It needs
 * `config`, `storage` and `util`, so their installers must run first.
 */
import { hostname, type } from 'node:os';
import type { App } from '../App.ts';
import { makeObjectId } from '../utils/makeObjectId.ts';

/** Builds the device record for the server and the pages. Its id is generated once and stored. */
export function installDeviceInfo(app: App): void {
  const storedId = app.storage.getDeviceId();
  const id = storedId || makeObjectId();
  if (!storedId) app.storage.setDeviceId(id);
  const { product_name, brother_product_name, brother_site_domain, ...logged } = app.config;
  app.logger.info(logged);
  app.deviceInfo = {
    platform: 'desktop',
    os: app.platform.os,
    device: `${type()} ${process.arch}`,
    name: hostname(),
    version: app.config.version,
    id,
    channel: 'website',
    campaign: '',
    websocket: '',
  };
  app.logger.info(`timezone ${Intl.DateTimeFormat().resolvedOptions().timeZone}`);
  // Minutes, positive west of UTC: UTC+8 logs -480.
  app.logger.info(`date ${new Date().getTimezoneOffset()}`);
  // The argument is true when the id was generated just now.
  app.util.analyticsDevice(!storedId);
}
