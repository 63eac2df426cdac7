/*
 * Shows the user's avatar and name as a button that opens a small menu. What the menu says depends
 * on the mode and user in `desktop.info`, and its items call back into the `desktop` object it is
 * given. Opening and closing is left to the browser's popover attributes, so the component keeps
 * no state. The last item calls `signOut` in both modes and only its label differs.
 */
import type { MainDesktopApi } from '../../../shell/messages.ts';
import getDefaultAvatarUrl from '../assets/base64img.ts';
import { defineTexts } from '../locale.ts';

const texts = defineTexts({
  en: {
    account: 'Account',
    noAccount: 'No account',
    signedIn: (name: string) => `Signed in as ${name}`,
    local: 'Without an account: everything stays on this computer',
    news: 'What’s new',
    signIn: 'Sign in',
    signOut: 'Sign out',
  },
  zh: {
    account: '账号',
    noAccount: '未登录',
    signedIn: (name) => `已登录：${name}`,
    local: '未登录：所有内容都只保存在这台电脑上',
    news: '更新日志',
    signIn: '登录',
    signOut: '退出登录',
  },
});

export type AccountApi = Pick<MainDesktopApi, 'info' | 'openWindow' | 'signOut'>;

/**
 * Ties the buttons to the popover, and has to be unique in the document.
 */
const MENU_ID = 'account-menu';

/** The avatar, which opens a menu. */
export function AccountMenu({ desktop }: { desktop: AccountApi }) {
  const t = texts();
  const { mode, user } = desktop.info;
  // An empty user name also falls back to the general label, which `??` would not do.
  const name = mode === 'account' ? user.username || t.account : t.noAccount;
  // Spread onto the menu's items. A click inside an open popover doesn't close it by itself, so
  // without these attributes the menu would stay open after a choice.
  const closesMenu = { popovertarget: MENU_ID, popovertargetaction: 'hide' } as const;
  return (
    <>
      <button type="button" class="account" popovertarget={MENU_ID} aria-label={`${t.account}: ${name}`}>
        <picture>
          <source media="(prefers-color-scheme: dark)" srcset={getDefaultAvatarUrl(true)} />
          <img src={getDefaultAvatarUrl(false)} alt="" />
        </picture>
        <span>{name}</span>
      </button>
      <div id={MENU_ID} class="menu" popover="auto">
        <p>{mode === 'account' ? t.signedIn(name) : t.local}</p>
        <button type="button" {...closesMenu} onClick={() => desktop.openWindow('changelog')}>
          {t.news}
        </button>
        <button type="button" {...closesMenu} onClick={() => desktop.signOut()}>
          {mode === 'account' ? t.signOut : t.signIn}
        </button>
      </div>
    </>
  );
}
