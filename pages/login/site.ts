import { settings } from '../../shell/config/settings.ts';
import type { DeviceInfo, LoginDesktopApi, LoginInfo } from '../../shell/messages.ts';
import { en } from './texts/en.ts';
import { fr } from './texts/fr.ts';
import { ja } from './texts/ja.ts';
import { ko } from './texts/ko.ts';
import { pt } from './texts/pt.ts';
import { ru } from './texts/ru.ts';
import { tw } from './texts/tw.ts';
import { zh } from './texts/zh.ts';

/** The globals that the sign-in bridge publishes before any of the page's scripts run. */
interface BridgeGlobals extends LoginInfo {
  QeDeviceInfo: DeviceInfo;
  desktopApi: LoginDesktopApi;
}

export const { SiteStatus, pageInfo, QeDeviceInfo, desktopApi } = globalThis as unknown as BridgeGlobals;

/** `tag` is the BCP 47 language tag. The Chinese site offers only English and simplified Chinese. */
const languages = {
  en: { tag: 'en', texts: en, onCnSite: true },
  zh: { tag: 'zh-CN', texts: zh, onCnSite: true },
  ja: { tag: 'ja', texts: ja, onCnSite: false },
  fr: { tag: 'fr', texts: fr, onCnSite: false },
  ko: { tag: 'ko', texts: ko, onCnSite: false },
  ru: { tag: 'ru', texts: ru, onCnSite: false },
  tw: { tag: 'zh-TW', texts: tw, onCnSite: false },
  pt: { tag: 'pt-BR', texts: pt, onCnSite: false },
};

export type PageLanguage = keyof typeof languages;
export type TextKey = keyof typeof en;

const isPageLanguage = (code: string): code is PageLanguage => Object.hasOwn(languages, code);

export const normalizeLocale = (code: string): PageLanguage =>
  isPageLanguage(code) && (languages[code].onCnSite || !SiteStatus.isCnSite) ? code : 'en';

export const toLanguageTag = (code: string): string => (isPageLanguage(code) ? languages[code].tag : 'en');

export const language = normalizeLocale(SiteStatus.language);

/** Returns a text in the page's language, with `value` substituted for {s}. */
export const t = (key: TextKey, value = ''): string => languages[language].texts[key].replace('{s}', () => value);

const ownOrigins = new Set([
  SiteStatus.site,
  ...[settings.site_domain, settings.api_domain, settings.ex_api_domain, settings.support_api_domain].map(
    (host) => settings.protocol + host,
  ),
]);

/** Whether a URL is on one of the product's servers. Only those may receive identifying headers. */
export const isOwnUrl = (url: string): boolean => ownOrigins.has(new URL(url).origin);

/** The "username" query parameter of the page's URL. */
export const usernameInUrl = new URLSearchParams(location.search).get('username') ?? '';

/** True on the screens for linking a WeChat account. */
export const isWechatBinding = pageInfo.type.startsWith('wechatBind');

/** Returns the page's query string, with "username" replaced if one is given. */
export function queryWith(username?: string): string {
  const query = new URLSearchParams(location.search);
  if (username) query.set('username', username);
  return `${query}`;
}

/**
 * Builds a link to a path of the site. The shell shows sign-in screens in this window, and other paths in the browser.
 */
export function sitePath(path: string, username = ''): string {
  // Leave "@" unescaped, which keeps the URL readable.
  return username ? `${path}?username=${encodeURIComponent(username).replaceAll('%40', '@')}` : path;
}
