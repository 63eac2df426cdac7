import { isWechatBinding, queryWith, sitePath, t } from './site.ts';

/** Leads back to where somebody signs in, or links their WeChat account if they came for that. */
export function BackLink({ username }: { username?: string }) {
  if (!isWechatBinding) return <a href={sitePath('/signin', username)}>{t('back_login')}</a>;
  const query = queryWith();
  return <a href={query ? `/wechat/bind?${query}` : '/wechat/bind'}>{t('back_bind')}</a>;
}
