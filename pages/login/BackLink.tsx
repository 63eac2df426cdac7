import { isWechatBinding, queryWith, sitePath, t } from './site.ts';

/** A link back to the sign-in screen, or to the WeChat linking screen if the user came from there. */
export function BackLink({ username }: { username?: string }) {
  if (!isWechatBinding) return <a href={sitePath('/signin', username)}>{t('back_login')}</a>;
  const query = queryWith();
  return <a href={query ? `/wechat/bind?${query}` : '/wechat/bind'}>{t('back_bind')}</a>;
}
