import type { Config } from '../config/index.ts';

/** The product's web site, without a path. */
export const siteAddress = (config: Config): URL => new URL(config.protocol + config.site_domain);

/** Names under these endings are reserved and belong to nobody, so there is no server behind them. */
export const isRealHost = (address: URL): boolean => !/(^|\.)(example|invalid|test)$/.test(address.hostname);

export const hasServer = (config: Config): boolean => isRealHost(siteAddress(config));
