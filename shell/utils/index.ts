import type { UserRecord } from '../messages.ts';

/** Languages that are recognised by the first two letters of a tag, as in "de-AT". */
const languagesByPrefix = ['fr', 'it', 'pt', 'de', 'es', 'hu', 'nl', 'sk', 'sv', 'cs'];

// biome-ignore format: one code per line would take 34 lines.
const supportedLanguages = [
  'ca', 'cy', 'da', 'de', 'es', 'fr', 'hr', 'it', 'lv', 'lt', 'hu', 'nl', 'nb', 'pl', 'pt', 'ru', 'ro',
  'sk', 'sl', 'fi', 'sv', 'vi', 'tr', 'cs', 'el', 'be', 'bg', 'uk', 'th', 'ta', 'ms', 'ja', 'ko', 'tw',
];

/** Maps a language tag to the main page's locale code. */
export function getCorrectLocaleMap(locale: string): string {
  if (/^zh-(TW|HK)/i.test(locale)) return 'tw';
  if (/^zh/i.test(locale)) return 'zh_CN';
  if (/^en/i.test(locale)) return 'en_US';
  const prefix = locale.slice(0, 2).toLowerCase();
  if (languagesByPrefix.includes(prefix)) return prefix;
  return supportedLanguages.includes(locale) ? locale : 'en_US';
}

/** Picks the user fields that the shell needs, with defaults for missing ones. A null field stays null. */
export function updateGlobalUserInfo(user: Partial<UserRecord>): UserRecord {
  const { inboxId = '', username = '', teamUser = false, ds = false, userId = '' } = user;
  return { inboxId, username, teamUser, ds, userId };
}
