/*
 * Opens the sign-in page in a browser with canned answers from its bridge. The defaults describe a
 * Chinese site without a server, and a test overrides single fields through `site`, `data` or
 * `type`. Because `site` is spread last, an explicit `hasServer` wins over the value derived from
 * the URL.
 */
import type { Browser } from 'playwright-core';
import type { PageInfo, SiteStatus } from '../../../shell/messages.ts';
import { OpenPage } from '../openPage.ts';

export const device = {
  platform: 'desktop',
  os: 'linux',
  device: 'Linux x64',
  name: '梅的电脑',
  version: '8010',
  id: '65a1b2c3d4e5f60718293a4b',
  channel: 'website',
  campaign: '',
  websocket: '',
};

export interface Login extends Partial<Omit<PageInfo, 'data'>> {
  data?: Partial<PageInfo['data']>;
  site?: Partial<SiteStatus>;
  /**
   * Appended to the file name unchanged, so it must bring its own "?".
   */
  query?: string;
  prepare?: Parameters<typeof OpenPage.open>[1]['prepare'];
}

/** Opens the sign-in page. A test that passes a `site` URL uses a local server, so the content policy is bypassed. */
export const openLogin = (browser: Browser, { type = 'signin', data, site, query = '', prepare }: Login = {}) =>
  OpenPage.open(browser, {
    file: `login/userSignBuild.html${query}`,
    bridge: 'login-bridge',
    answers: {
      'get-device-info': device,
      'prepare-login-info': {
        SiteStatus: {
          isCnSite: true,
          isProductMode: true,
          isPackageMode: false,
          cdn: 'https://cdn.lumari.example/web',
          language: 'en',
          site: 'https://lumari.example',
          hasServer: site?.site !== undefined,
          ...site,
        },
        pageInfo: { type, data: { username: '', ...data } },
      },
    },
    context: { bypassCSP: site?.site !== undefined },
    prepare,
  });
