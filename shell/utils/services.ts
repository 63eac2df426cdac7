import type { App } from '../App.ts';
import { isRealHost, reporting } from '../config/settings.ts';
import { postJson } from '../core/http.ts';
import { currentSession } from '../core/session.ts';
import { isRecord } from './isRecord.ts';
import { siteUrl } from './site.ts';

/** Utility functions shared by several parts of the shell. */
export interface ShellServices {
  /** Reports the device record and whether the device is new, if an endpoint is configured. */
  analyticsDevice(isNew: boolean): void;
  /** The product's name as the user sees it. */
  getProductName(): string;
  /**
   * Opens a URL in the browser, unless its host is a reserved one. If it is on the product's site, the browser is
   * signed in to the current account.
   */
  openWithAutoSign(address: string): Promise<void>;
}

export function installServices(app: App): void {
  app.util = {
    analyticsDevice(isNew) {
      if (!reporting.deviceUrl) return;
      const url = new URL(reporting.deviceUrl);
      postJson(app, url, { isNew, ...app.deviceInfo }).catch(() => {});
    },
    getProductName: () => app.config.product_name,
    async openWithAutoSign(address) {
      const url = new URL(address);
      if (isRealHost(url)) await app.platform.openExternal(await withSignIn(app, url));
      else app.logger.info('Not opening the reserved host %s', url.host);
    },
  };
}

/** Wraps a site URL in one with a one-time sign-in code, so that the session token is never passed to a browser. */
async function withSignIn(app: App, target: URL): Promise<string> {
  const site = siteUrl(app.config);
  const session = currentSession(app);
  if (target.origin !== site.origin || session?.mode !== 'account') return target.href;
  try {
    const api = new URL('/user/signCode', app.config.protocol + app.config.api_domain);
    const response = await postJson(app, api, {}, { Authorization: `Bearer ${session.token}` });
    const body: unknown = await response.json();
    if (!isRecord(body) || typeof body.code !== 'string') return target.href;
    const entry = new URL('/sign/code', site);
    entry.search = `${new URLSearchParams({ code: body.code, dest: target.pathname + target.search + target.hash })}`;
    return entry.href;
  } catch {
    // The failure is already logged. The page still opens, and asks the user to sign in.
    return target.href;
  }
}
