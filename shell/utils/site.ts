import type { Config } from '../config/index.ts';
import { isRealHost } from '../config/settings.ts';

type SiteSettings = Pick<Config, 'protocol' | 'site_domain'>;

/** Returns the root URL of the product's web site. */
export const siteUrl = (config: SiteSettings): URL => new URL(config.protocol + config.site_domain);

export const hasServer = (config: SiteSettings): boolean => isRealHost(siteUrl(config));
