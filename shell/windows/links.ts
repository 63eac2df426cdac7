import { fileURLToPath } from 'node:url';
import type { App } from '../App.ts';
import { resolvePath } from '../utils/pathUtil.ts';
import { siteUrl } from '../utils/site.ts';

/** Where a link leads, from the point of view of one of our pages. */
export type Link =
  /** The page itself, with any query and fragment. */
  | { to: 'page'; url?: undefined }
  /** The product's web site. `local` is true for a relative link, which the browser resolved to a file: URL. */
  | { to: 'site'; url: URL; local: boolean }
  | { to: 'external'; url: URL }
  /** An invalid URL, or a file: URL with a host. */
  | { to: 'invalid'; url?: undefined };

/** Classifies a link's target. `page` is the window's own page, relative to the main script. */
export function classifyLink(app: App, target: string, page: string): Link {
  if (!URL.canParse(target)) return { to: 'invalid' };
  const url = new URL(target);
  const site = siteUrl(app.config);
  if (url.origin === site.origin) return { to: 'site', url, local: false };
  if (url.protocol !== 'file:') return { to: 'external', url };
  if (isProgramFile(app, target, page)) return { to: 'page' };
  if (url.host) return { to: 'invalid' };
  // The parts are assigned separately so that a path can't be parsed as a host. On Windows the path starts with a drive
  // letter, which is removed.
  site.pathname = url.pathname.replace(/^\/[a-z]:(?=\/|$)/i, '') || '/';
  site.search = url.search;
  site.hash = url.hash;
  return { to: 'site', url: site, local: true };
}

/**
 * Whether a URL points to the given program file. Compares paths, because Chromium and Node escape URLs differently.
 */
export function isProgramFile(app: App, url: string, file: string): boolean {
  try {
    return fileURLToPath(url) === resolvePath(app, file);
  } catch {
    return false;
  }
}

/** Opens a URL in the browser, signed in if it is on the product's site. Failures are logged. */
export function openInBrowser(app: App, url: URL | undefined): void {
  if (url) app.util.openWithAutoSign(url.href).catch((error) => app.logger.warn(error));
}
