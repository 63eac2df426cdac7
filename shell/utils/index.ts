import type { UserRecord } from '../messages.ts';

const byStart = ['fr', 'it', 'pt', 'de', 'es', 'hu', 'nl', 'sk', 'sv', 'cs'];
const exact = new Set(
  ('ca cy da de es fr hr it lv lt hu nl nb pl pt ru ro sk sl fi sv vi tr ' + 'cs el be bg uk th ta ms ja ko tw').split(
    ' ',
  ),
);

/** The main interface's own name for a language. */
export function getCorrectLocaleMap(locale: string): string {
  if (/^zh-(TW|HK)/i.test(locale)) return 'tw';
  if (/^zh/i.test(locale)) return 'zh_CN';
  if (/^en/i.test(locale)) return 'en_US';
  const start = locale.slice(0, 2).toLowerCase();
  if (byStart.includes(start)) return start;
  return exact.has(locale) ? locale : 'en_US';
}

/** Keeps what the shell knows of a user. A member that is there with null stays null. */
export function updateGlobalUserInfo(user: Partial<UserRecord>): UserRecord {
  const { inboxId = '', username = '', teamUser = false, ds = false, userId = '' } = user;
  return { inboxId, username, teamUser, ds, userId };
}
