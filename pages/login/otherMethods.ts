import type { SignMethod } from './OtherLoginsPopup.tsx';
import { desktopApi, t } from './site.ts';

/** Enters local mode. All data stays on this computer, and later starts skip the sign-in page. */
export const useWithoutAccount = () => desktopApi.loginWithToken({ mode: 'local' });

export const otherMethods: SignMethod[] = [
  { key: 'local', icon: 'computer', title: t('use_without_account'), onClick: useWithoutAccount },
];
