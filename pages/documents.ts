// Generates the pages' HTML files. This runs at build time only.
import { reporting, settings } from '../shell/config/settings.ts';
import { pageFiles } from '../shell/messages.ts';
import { changelogs } from './changelog/document.ts';
import sprite from './icons/sprite.svg?raw';
import login from './login/userSignBuild.html?raw';
import main from './main/index.html?raw';
import update from './update/index.html?raw';

const [site, api] = [settings.site_domain, settings.api_domain].map((host) => settings.protocol + host);
const reports = [reporting.eventUrl, ...Object.values(reporting.crashUrl)]
  .filter((url) => url !== '')
  .map((url) => new URL(url).origin);
const servers = [site, api, ...reports].join(' ');

/** Replaces the {placeholders} in an HTML template. */
const fill = (document: string, values: Record<string, string>): string =>
  document.replace(/\{([a-z]+)\}/g, (placeholder, name) => values[name] ?? placeholder);

/** The content policy: the page's own files plus `more`. `default-src` covers neither form targets nor `<base>`. */
const policy = (...more: string[]) =>
  [
    "default-src 'none'",
    "form-action 'none'",
    "base-uri 'none'",
    "script-src 'self'",
    "style-src 'self'",
    "font-src 'self'",
    ...more,
  ].join('; ');

const shared = { product: settings.product_name, sprite: sprite.replace('<svg', '<svg class="sprite"') };

/** The HTML of each page, by output path. */
export const documents: Record<string, string> = {
  [pageFiles.login]: fill(login, {
    ...shared,
    policy: policy(`img-src ${site}`, `frame-src ${site}`, `connect-src ${servers}`),
  }),
  [pageFiles.main]: fill(main, { ...shared, policy: policy("img-src 'self' data:", `connect-src ${servers}`) }),
  [pageFiles.update]: fill(update, { ...shared, policy: policy("img-src 'self'") }),
  ...changelogs,
};
