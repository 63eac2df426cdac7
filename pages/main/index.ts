/*
 * Draws a plain page with a logo, today's date, the user and two buttons that call the desktop
 * shell. User, mode and locale are read once from `desktopApi.info`, so the page doesn't follow
 * later changes to them. The host is installed and the logging connected before anything is drawn,
 * and the loading view goes last.
 */
import { DateTimeUtils } from '#core/utils/index.ts';
import { LogLevel } from '#task/index.ts';
import { Log } from '#task/util/index.ts';
import type { MainDesktopApi } from '../../shell/messages.ts';
import getDefaultAvatarUrl from './assets/base64img.ts';
import { installHost } from './host/index.ts';
import { textsIn } from './texts.ts';

declare const desktopApi: MainDesktopApi;

const { mode, user, locale } = desktopApi.info;
/**
 * Intl rejects tags with an underscore, so the shell's `en_US` has to become `en-US` first. A name
 * that isn't listed here is used as it is.
 */
const tags: Record<string, string> = { en_US: 'en-US', zh_CN: 'zh-CN', tw: 'zh-TW' };
const tag = tags[locale] ?? locale;
const texts = textsIn(locale);

installHost({ userId: user.userId });

// Nobody looks at this page's console: what goes wrong belongs into the log files.
addEventListener('error', ({ message, filename, lineno }) =>
  desktopApi.writeLog('error', `${message} (${filename}:${lineno})`),
);
Log.logArray.push({
  log(message, level) {
    if (level >= LogLevel.LOG_WARN) desktopApi.writeLog(level === LogLevel.LOG_WARN ? 'warn' : 'error', message);
  },
  sendErrorToServer() {},
});

/** Stands where the interface will be: who is here, and what day it is. */
function showFrame(root: HTMLElement): void {
  const date = document.createElement('h1');
  const avatar = document.createElement('img');
  const dark = matchMedia('(prefers-color-scheme: dark)');
  const showAvatar = () => {
    avatar.src = getDefaultAvatarUrl(dark.matches);
  };
  showAvatar();
  dark.addEventListener('change', showAvatar);
  avatar.alt = '';
  const name = document.createElement('p');
  // The replacement is a function because `replace` would interpret sequences such as `$&` in a
  // plain string, and a user name may contain them.
  name.textContent = mode === 'account' ? texts.signedIn.replace('{s}', () => user.username) : texts.local;
  const person = document.createElement('div');
  person.className = 'user';
  person.append(avatar, name);
  const ways = document.createElement('nav');
  ways.append(
    button(texts.news, () => desktopApi.openWindow('changelog')),
    button(mode === 'account' ? texts.signOut : texts.signIn, () => desktopApi.signOut()),
  );
  const logo = document.createElement('img');
  logo.src = '../icons/linux/128x128.png';
  logo.alt = '';
  const main = document.createElement('main');
  main.append(logo, date, person, ways);
  root.append(main);

  // A window may stay open for days, and a computer may sleep through midnight.
  const showDate = () => {
    const { year, month, day } = DateTimeUtils.getTodayDate();
    // The day is built as midnight UTC and also formatted in UTC. With the system's zone here,
    // places west of Greenwich would show the day before.
    const format = new Intl.DateTimeFormat(tag, { dateStyle: 'full', timeZone: 'UTC' });
    date.textContent = format.format(Date.UTC(year, month, day));
  };
  showDate();
  setInterval(showDate, 10_000);
  addEventListener('focus', showDate);
}

function button(label: string, run: () => void): HTMLButtonElement {
  const element = document.createElement('button');
  element.className = 'button';
  element.textContent = label;
  element.addEventListener('click', run);
  return element;
}

document.documentElement.lang = tag;
const root = document.getElementById('root');
// Without a root element nothing is drawn, but the loading view is still removed.
if (root) showFrame(root);
document.getElementById('loading-view')?.remove();
