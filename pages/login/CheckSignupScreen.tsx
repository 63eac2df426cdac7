import { CodeForm } from './CodeForm.tsx';
import { SignFrame } from './SignFrame.tsx';
import { pageInfo, t } from './site.ts';

/** Verifies a new account's email address or phone number with a code. */
export function CheckSignupScreen() {
  const { username } = pageInfo.data;
  return (
    <SignFrame title={t('confirm_account')}>
      <CodeForm
        hint={t('code_sent_to', username)}
        path="/sign/checkSignup"
        params={{ username }}
        sendPath="/sign/checkSignup/send"
      />
    </SignFrame>
  );
}
