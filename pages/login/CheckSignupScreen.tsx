import { CodeForm } from './CodeForm.tsx';
import { SignFrame } from './SignFrame.tsx';
import { pageInfo, t } from './site.ts';

/** Makes sure that a new account's address belongs to whoever signed up with it. */
export function CheckSignupScreen() {
  const { username } = pageInfo.data;
  return (
    <SignFrame title={t('confirm_account')}>
      <CodeForm
        hint={t('code_sent_to', username)}
        path="/sign/checkSignup"
        about={{ username }}
        sendPath="/sign/checkSignup/send"
      />
    </SignFrame>
  );
}
