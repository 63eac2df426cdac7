import type { ReactNode } from 'preact/compat';
import { BackLink } from './BackLink.tsx';
import { SignFrame } from './SignFrame.tsx';
import { SubmitButton } from './SubmitButton.tsx';
import { pageInfo, t } from './site.ts';

export const resultTypes = [
  'requestResetPasswordSuccess',
  'requestResetPasswordFail',
  'resetPasswordFail',
  'resetPasswordSuccess',
  'verifyEmailFail',
  'verifyEmailSuccess',
] as const;

interface Result {
  title: string;
  message: string;
  links?: ReactNode;
}

/** Shows the outcome of a password reset or an email confirmation. `username` is passed by a screen that knows it. */
export function ResultScreen({ type, username }: { type: (typeof resultTypes)[number]; username?: string }) {
  const { title, message, links } = results[type](username);
  return (
    <SignFrame title={title} isAutoSize>
      <p className="sign-message">{message}</p>
      {links && <nav className="sign-links">{links}</nav>}
    </SignFrame>
  );
}

/** When the web app embeds this page, it provides its own back navigation. */
const isInWebApp = new URLSearchParams(location.search).get('from') === 'webapp';

/** Hides the middle of a Chinese mobile number. */
const mask = (username: string) => username.replace(/^(\d{3})\d{4}(\d{4})$/, '$1****$2');

const results: Record<(typeof resultTypes)[number], (username?: string) => Result> = {
  requestResetPasswordSuccess: (username = pageInfo.data.username) => ({
    title: t('reset_password'),
    message: t('reset_password_send_email_info', username),
    links: !isInWebApp && <BackLink />,
  }),
  requestResetPasswordFail: () => ({
    title: t('reset_password'),
    message: `${t('no_user_info')} (${pageInfo.data.username})`,
    links: (
      <>
        <SubmitButton onSubmit={() => location.assign('/sign/requestRestPassword')}>{t('input_again')}</SubmitButton>
        <p>
          <BackLink />
          {'\xa0|\xa0'}
          <a href="/signup">{t('sign_create_free_account')}</a>
        </p>
      </>
    ),
  }),
  resetPasswordFail: () => ({
    title: t('reset_password'),
    message: t('link_invalid_info'),
    links: <BackLink />,
  }),
  resetPasswordSuccess: (username) => ({
    title: t('reset_password'),
    // After a reset through an email link the username may be unknown.
    message: t(
      'reset_password_success_info',
      (username === undefined ? pageInfo.data.username : mask(username)) || t('your_account'),
    ),
    links: <BackLink username={username ?? pageInfo.data.username} />,
  }),
  verifyEmailFail: () => ({ title: t('email_verifiy'), message: t('verify_failed') }),
  verifyEmailSuccess: () => ({ title: t('email_verifiy'), message: t('verify_success'), links: <BackLink /> }),
};
