import type { Config } from '../config/index.ts';

type SiteSettings = Pick<Config, 'protocol' | 'site_domain'>;

/** The product's web site, without a path. */
export const siteAddress = (config: SiteSettings): URL => new URL(config.protocol + config.site_domain);

/** Names under these endings are reserved and belong to nobody, so there is no server behind them. */
export const isRealHost = (address: URL): boolean => !/(^|\.)(example|invalid|test)$/.test(address.hostname);

export const hasServer = (config: SiteSettings): boolean => isRealHost(siteAddress(config));
