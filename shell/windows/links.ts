import { fileURLToPath } from 'node:url';
import type { App } from '../App.ts';
import { resolvePath } from '../utils/pathUtil.ts';
import { siteAddress } from '../utils/site.ts';

/** What a target means to one of our pages. */
export type Link =
  /** The page itself, with any query and fragment. */
  | { to: 'page'; address?: undefined }
  /** A place on the product's web site. `local`: written without the site, so that it resolved to a file address. */
  | { to: 'site'; address: URL; local: boolean }
  | { to: 'elsewhere'; address: URL }
  /** No address, or one that names another computer's files. */
  | { to: 'nowhere'; address?: undefined };

/** `page` is the file that the window shows, seen from the main script. */
export function readLink(app: App, target: string, page: string): Link {
  if (!URL.canParse(target)) return { to: 'nowhere' };
  const address = new URL(target);
  const site = siteAddress(app.config);
  if (address.origin === site.origin) return { to: 'site', address, local: false };
  if (address.protocol !== 'file:') return { to: 'elsewhere', address };
  if (showsFile(app, target, page)) return { to: 'page' };
  if (address.host) return { to: 'nowhere' };
  // Assigned part by part, so that nothing in the path can become a host. Windows puts the drive in front.
  site.pathname = address.pathname.replace(/^\/[a-z]:(?=\/|$)/i, '') || '/';
  site.search = address.search;
  site.hash = address.hash;
  return { to: 'site', address: site, local: true };
}

/** Whether an address is one of the program's own files. As paths: browsers and we escape some signs differently. */
export function showsFile(app: App, address: string, file: string): boolean {
  try {
    return fileURLToPath(address) === resolvePath(app, file);
  } catch {
    return false;
  }
}

/** Opens an address in the browser, signed in where it lies on the product's own site. */
export function leaveFor(app: App, address: URL | undefined): void {
  if (address) app.util.openWithAutoSign(address.href).catch((error) => app.logger.warn(error));
}
