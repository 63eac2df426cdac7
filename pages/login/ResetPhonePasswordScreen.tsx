import { Component } from 'preact/compat';
import { CodeForm } from './CodeForm.tsx';
import { ResultScreen } from './ResultScreen.tsx';
import { SignFrame } from './SignFrame.tsx';
import { pageInfo, t } from './site.ts';

/** Asks for the code sent by SMS, and for a new password. */
export class ResetPhonePasswordScreen extends Component<object, { isDone: boolean }> {
  override state = { isDone: false };

  override render() {
    const { username } = pageInfo.data;
    if (this.state.isDone) return <ResultScreen type="resetPasswordSuccess" username={username} />;
    return (
      <SignFrame title={t('reset_password')}>
        <CodeForm
          hint={t('code_sent_to', username)}
          path="/sign/resetPhonePassword"
          params={{ username }}
          sendPath="/sign/requestRestPassword"
          withNewPassword
          onSuccess={() => this.setState({ isDone: true })}
        />
      </SignFrame>
    );
  }
}
