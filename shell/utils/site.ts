import type { Config } from '../config/index.ts';

type SiteSettings = Pick<Config, 'protocol' | 'site_domain'>;

/** Returns the root URL of the product's web site. */
export const siteAddress = (config: SiteSettings): URL => new URL(config.protocol + config.site_domain);

/** False for the reserved top-level domains, which never have a server. */
export const isRealHost = (address: URL): boolean => !/(^|\.)(example|invalid|test)$/.test(address.hostname);

export const hasServer = (config: SiteSettings): boolean => isRealHost(siteAddress(config));
