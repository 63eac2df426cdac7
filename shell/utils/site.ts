import type { Config } from '../config/index.ts';

type SiteSettings = Pick<Config, 'protocol' | 'site_domain'>;

/** Returns the root URL of the product's web site. */
export const siteUrl = (config: SiteSettings): URL => new URL(config.protocol + config.site_domain);

/** False for the reserved top-level domains, which never have a server. */
export const isRealHost = (url: URL): boolean => !/(^|\.)(example|invalid|test)$/.test(url.hostname);

export const hasServer = (config: SiteSettings): boolean => isRealHost(siteUrl(config));
