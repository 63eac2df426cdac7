/*
 * Publishes the sign-in page's API and startup data, then adds the title bar and its CSS. The
 * token goes to the shell through `tell`, and the shell's redirect message comes back through
 * `on`.
 */
import type { LoginDesktopApi } from '../messages.ts';
import type { PageBridge } from '../platform/PageBridge.ts';
import { ask, on, tell } from './messages.ts';
import { belowTitleBar, commonStyleStr, onDOMContentLoaded, styleWhenInteractive } from './utils.ts';

declare const platform: PageBridge;

const desktopApi: LoginDesktopApi = {
  loginWithToken: (result) => tell('login-with-token', result),
  redirectToVerificationView: (callback) => on('redirect_to_verification_view', callback),
};
platform.publish('desktopApi', desktopApi);

/**
 * Undefined if the shell refused the page; both values taken from it are then undefined too.
 */
const info = ask('prepare-login-info');
platform.publish('SiteStatus', info?.SiteStatus);
platform.publish('QeDeviceInfo', ask('get-device-info'));
platform.publish('pageInfo', info?.pageInfo);

onDOMContentLoaded(true, true, ask('get-title-bar-tooltip'));
styleWhenInteractive(`:root { --desktopHeaderBarHeight: 20px; } ${belowTitleBar} ${commonStyleStr}`);
