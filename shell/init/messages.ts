import { spawnSync } from 'node:child_process';
import type { App } from '../App.ts';
import { lastSession, readSignInResult } from '../core/session.ts';
import { uploadLogs } from '../core/uploadLogs.ts';
import { chooseLanguage } from '../i18n/index.ts';
import type { MainInfo, Questions, SignInResult, SiteStatus, TitleBarTooltips, ToShell } from '../messages.ts';
import type { Sender, ShellWindow } from '../platform/DesktopPlatform.ts';
import { foreignFormats, withSystemRegion } from '../platform/locale.ts';
import { getCorrectLocaleMap, updateGlobalUserInfo } from '../utils/index.ts';
import { hasServer, siteUrl } from '../utils/site.ts';
import { openExtraWindow } from '../windows/extra.ts';
import { openLoginWindow } from '../windows/login.ts';
import { openMainWindow } from '../windows/main.ts';
import { handleNoticeChoice } from '../windows/notice.ts';
import { bringToFront, findWindow } from '../windows/openWindow.ts';
import { allowedSenders, isAllowedSender, validators } from './gate.ts';

type Answer<Value> = Value | undefined | Promise<Value>;
type Answers = { [message in keyof Questions]: (window: ShellWindow) => Answer<Questions[message]> };
type Handlers = { [message in keyof ToShell]: (window: ShellWindow, ...values: ToShell[message]) => unknown };

/** Registers the handlers of the pages' questions and one-way messages, each behind a check of the sender. */
export function installMessages(app: App): void {
  const isAllowed = (message: keyof typeof allowedSenders, from: Sender) =>
    isAllowedSender(app, message, from, allowedSenders[message]);

  for (const [message, reply] of Object.entries(answers(app)) as [
    keyof Questions,
    (window: ShellWindow) => unknown,
  ][]) {
    app.platform.answer(message, (from) => (isAllowed(message, from) ? reply(from.window) : undefined));
  }
  for (const [message, handle] of Object.entries(handlers(app)) as [
    keyof ToShell,
    (...values: unknown[]) => unknown,
  ][]) {
    app.platform.receive(message, async (from, ...values) => {
      if (!isAllowed(message, from)) return;
      if (!validators[message](...values)) return app.logger.warn('"%s" came in an unknown form', message);
      try {
        await handle(from.window, ...values);
      } catch (error) {
        app.logger.warn(error);
      }
    });
  }
}

const answers = (app: App): Answers => ({
  'get-title-bar-tooltip': () => tooltips(app),
  'get-device-info': () => app.deviceInfo,
  'prepare-login-info': async () => ({ SiteStatus: await siteStatus(app), pageInfo: app.pageInfo }),
  'get-main-info': () => mainInfo(app),
  'get-notice': (window) => app.windows.get(window)?.answers['get-notice'],
  'get-update-text': (window) => app.windows.get(window)?.answers['get-update-text'],
  'get-double-click-action': () => (app.isMac ? doubleClickAction() : ''),
});

const handlers = (app: App): Handlers => ({
  'login-with-token': (window, result) => completeSignIn(app, window, result),
  'sign-out': () => signOut(app),
  'set-matrix-rule'(_, rule) {
    app.storage.set('matrixRule', rule);
    app.mainWindow?.send('matrix-rule-changed', rule);
  },
  'upload-logs': (_, ticketId, note) => uploadLogs(app, ticketId, note),
  'close-update-window': (window) => window.close(),
  'cancel-update-window'(window, version) {
    if (version) app.updater?.skip(version);
    window.close();
  },
  'choose-in-notice': handleNoticeChoice,
  async 'show-notification'(window, notification) {
    window.send('notification-result', notification.tag, await app.notification.show(notification));
  },
  'close-notification': (_, tag) => app.notification.close(tag),
  'write-log': (_, level, text) => app.webLog[level](text),
  'open-window': (_, name) => openExtraWindow(app, name),
});

/** Stores the session and opens the main window, or tells the sign-in page that a verification step is needed. */
async function completeSignIn(app: App, window: ShellWindow, result: SignInResult): Promise<void> {
  const session = readSignInResult(result);
  if (session?.mode === 'verify') return window.send('redirect_to_verification_view', session.safetyInfo);
  if (app.mainWindow && session?.mode === 'local') {
    bringToFront(app.mainWindow);
    return window.close();
  }
  // The page of the local session must not change the account's tasks.
  if (app.mainWindow) keepOnlyLoginWindow(app);
  app.storage.set('session', session);
  await openMainWindow(app);
}

/**
 * Opens the sign-in window, which replaces all windows of an account. Without an account they stay open, because
 * reminders come from the main page, and the session stays stored until the user signs in to an account.
 */
function signOut(app: App): void {
  const openedEarlier = findWindow(app, 'login');
  if (openedEarlier) {
    bringToFront(openedEarlier);
    return;
  }
  const isLocal = lastSession(app)?.mode === 'local';
  if (!isLocal) app.storage.set('session', undefined);
  app.platform.clearCookies().catch((error) => app.logger.warn(error));
  openLoginWindow(app);
  if (!isLocal) keepOnlyLoginWindow(app);
}

function keepOnlyLoginWindow(app: App): void {
  // Closing the current window would quit the program.
  app.mainWindow = undefined;
  for (const window of app.windows.keys()) if (window !== app.loginWindow) window.close();
}

const tooltips = (app: App): TitleBarTooltips => ({
  minimize: app.t('titlebar_minimize'),
  maximize: app.t('titlebar_maximize'),
  restoreDown: app.t('titlebar_restoreDown'),
  close: app.t('titlebar_close'),
});

/** Reads the macOS setting for a double click on a title bar. An empty string means no action. */
const doubleClickAction = () =>
  spawnSync('defaults', ['read', '-g', 'AppleActionOnDoubleClick'], { encoding: 'utf8' }).stdout?.trim() ?? '';

async function siteStatus(app: App): Promise<SiteStatus> {
  const last = lastSession(app);
  const site = siteUrl(app.config).origin;
  const isOnline = hasServer(app.config);
  return {
    isCnSite: app.config.is_cn_site,
    isProductMode: app.config.product_mode,
    isPackageMode: app.config.package_mode,
    cdn: app.config.protocol + app.config.cdn_domain,
    language: chooseLanguage(app.locale),
    site,
    hasServer: isOnline,
    guardToken: isOnline ? await app.platform.cookie(site, '_csrf_token') : undefined,
    user: last?.mode === 'account' ? { username: last.user.username } : undefined,
  };
}

function mainInfo(app: App): MainInfo {
  // If the session expires while the window is open, the window still shows that user's data.
  const session = lastSession(app);
  return {
    mode: session?.mode ?? 'local',
    user: session?.mode === 'account' ? session.user : updateGlobalUserInfo({}),
    locale: getCorrectLocaleMap(app.locale),
    dateLocale: foreignFormats(app.locale) ?? withSystemRegion(app.locale),
    version: app.config.version,
    hasServer: hasServer(app.config),
    matrixRule: app.storage.get('matrixRule'),
  };
}
