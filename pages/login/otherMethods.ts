import type { SignMethod } from './OtherLoginsPopup.tsx';
import { desktopApi, t } from './site.ts';

/** Everything stays on this computer; the next start goes straight on. */
export const useWithoutAccount = () => desktopApi.loginWithToken({ mode: 'local' });

export const otherMethods: SignMethod[] = [
  { key: 'local', icon: 'computer', title: t('use_without_account'), onClick: useWithoutAccount },
];
