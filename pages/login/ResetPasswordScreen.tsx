import { Component, createRef, type MouseEvent } from 'preact/compat';
import { checkFields, type Field } from './Field.tsx';
import { NewPasswordField } from './fields.tsx';
import { ResultScreen } from './ResultScreen.tsx';
import { SignFrame } from './SignFrame.tsx';
import { SubmitButton } from './SubmitButton.tsx';
import { type RequestState, submit } from './server.ts';
import { t } from './site.ts';
import { Tip } from './Tip.tsx';

/** Asks for a new password after the user has followed the link in a reset email. */
export class ResetPasswordScreen extends Component<object, RequestState & { isDone: boolean }> {
  override state: RequestState & { isDone: boolean } = { isSubmitting: false, isDone: false };
  passwordInput = createRef<Field>();

  override componentDidMount() {
    this.passwordInput.current?.setFocus();
  }

  save = async (event: MouseEvent) => {
    event.preventDefault();
    const password = this.passwordInput.current;
    if (!password || !checkFields(password)) return;
    const code = new URLSearchParams(location.search).get('code');
    const { response } = await submit(this, '/sign/resetPassword', { code, password: password.doGetValue() });
    if (response) this.setState({ isDone: true });
    else password.setFocus();
  };

  override render() {
    const { isSubmitting, failure, isDone } = this.state;
    if (isDone) return <ResultScreen type="resetPasswordSuccess" />;
    if (failure === 'link_invalid_info') return <ResultScreen type="resetPasswordFail" />;
    return (
      <SignFrame title={t('reset_password')}>
        <Tip failure={failure} />
        <form noValidate>
          <NewPasswordField field={this.passwordInput} />
          <SubmitButton isForm isSubmitting={isSubmitting} loadingText={t('sending')} onSubmit={this.save}>
            {t('reset_password_save')}
          </SubmitButton>
        </form>
      </SignFrame>
    );
  }
}
