import type { App } from '../App.ts';
import { reporting } from '../config/settings.ts';
import { postJson } from '../core/http.ts';
import { currentSession } from '../core/session.ts';
import { isRecord } from './isRecord.ts';
import { hasServer, siteAddress } from './site.ts';

/** What several parts of the shell ask for. */
export interface ShellServices {
  /** Reports the device, and whether it is a new one, where the settings name somebody to report to. */
  analyticsDevice(isNew: boolean): void;
  /** The product's name as the user sees it. */
  getProductName(): string;
  /** Opens an address in the browser: signed in when it lies on the product's own site, plainly otherwise. */
  openWithAutoSign(address: string): Promise<void>;
}

export function installServices(app: App): void {
  app.util = {
    analyticsDevice(isNew) {
      if (!reporting.deviceAddress) return;
      const address = new URL(reporting.deviceAddress);
      postJson(app, address, { isNew, ...app.deviceInfo }).catch(() => {});
    },
    getProductName: () => app.config.product_name,
    openWithAutoSign: async (address) => app.platform.openOutside(await withSignIn(app, new URL(address))),
  };
}

/** The address with a one-time code that signs the browser in. The session's token itself never leaves for a browser. */
async function withSignIn(app: App, target: URL): Promise<string> {
  const site = siteAddress(app.config);
  const session = currentSession(app);
  if (target.origin !== site.origin || !hasServer(app.config) || session?.mode !== 'account') return target.href;
  try {
    const api = new URL('/user/signCode', app.config.protocol + app.config.api_domain);
    const answer = await postJson(app, api, {}, { Authorization: `Bearer ${session.token}` });
    const body: unknown = await answer.json();
    if (!isRecord(body) || typeof body.code !== 'string') return target.href;
    const entry = new URL('/sign/code', site);
    entry.search = `${new URLSearchParams({ code: body.code, dest: target.pathname + target.search + target.hash })}`;
    return entry.href;
  } catch {
    // The request has been logged; the page opens all the same and asks for the sign-in itself.
    return target.href;
  }
}
