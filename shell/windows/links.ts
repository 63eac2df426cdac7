import { fileURLToPath } from 'node:url';
import type { App } from '../App.ts';
import { resolvePath } from '../utils/pathUtil.ts';
import { siteAddress } from '../utils/site.ts';

/** Where a link leads, from the point of view of one of our pages. */
export type Link =
  /** The page itself, with any query and fragment. */
  | { to: 'page'; address?: undefined }
  /** The product's web site. `local` is true for a relative link, which the browser resolved to a file: URL. */
  | { to: 'site'; address: URL; local: boolean }
  | { to: 'elsewhere'; address: URL }
  /** An invalid URL, or a file: URL with a host. */
  | { to: 'nowhere'; address?: undefined };

/** Classifies a link's target. `page` is the window's own page, relative to the main script. */
export function readLink(app: App, target: string, page: string): Link {
  if (!URL.canParse(target)) return { to: 'nowhere' };
  const address = new URL(target);
  const site = siteAddress(app.config);
  if (address.origin === site.origin) return { to: 'site', address, local: false };
  if (address.protocol !== 'file:') return { to: 'elsewhere', address };
  if (showsFile(app, target, page)) return { to: 'page' };
  if (address.host) return { to: 'nowhere' };
  // The parts are assigned separately so that a path can't be parsed as a host. On Windows the path starts with a drive
  // letter, which is removed.
  site.pathname = address.pathname.replace(/^\/[a-z]:(?=\/|$)/i, '') || '/';
  site.search = address.search;
  site.hash = address.hash;
  return { to: 'site', address: site, local: true };
}

/**
 * Whether a URL points to the given program file. Compares paths, because Chromium and Node escape URLs differently.
 */
export function showsFile(app: App, address: string, file: string): boolean {
  try {
    return fileURLToPath(address) === resolvePath(app, file);
  } catch {
    return false;
  }
}

/** Opens a URL in the browser, signed in if it is on the product's site. Failures are logged. */
export function leaveFor(app: App, address: URL | undefined): void {
  if (address) app.util.openWithAutoSign(address.href).catch((error) => app.logger.warn(error));
}
