/*
 * Asks for an account name and has the server start a password reset, then chooses the next step
 * by the reply and the kind of account. Phone users go to a page for entering a code, while others
 * see a result screen rendered in place of the form. `submit` receives the component itself along
 * with the endpoint and the fields.
 */
import { Component, createRef, type MouseEvent } from 'preact/compat';
import { BackLink } from './BackLink.tsx';
import { checkFields, type Field, isPhone } from './Field.tsx';
import { AccountField } from './fields.tsx';
import { NoServerHint } from './NoServerHint.tsx';
import { ResultScreen } from './ResultScreen.tsx';
import { SignFrame } from './SignFrame.tsx';
import { SubmitButton } from './SubmitButton.tsx';
import { type RequestState, submit } from './server.ts';
import { isWechatBinding, queryWith, t, usernameInUrl } from './site.ts';
import { Tip } from './Tip.tsx';

/** Requests a password reset link or code from the server. */
export class ForgetPasswordScreen extends Component<object, RequestState & { sentTo?: string }> {
  /**
   * `sentTo` stays unset until a request for a non-phone account succeeds. Setting it switches
   * `render` to the result screen.
   */
  override state: RequestState & { sentTo?: string } = { isSubmitting: false };
  accountInput = createRef<Field>();

  override componentDidMount() {
    this.accountInput.current?.setFocus();
  }

  send = async (event: MouseEvent) => {
    // Keeps the browser from submitting the form itself, which would load a new page and interrupt
    // the request.
    event.preventDefault();
    const account = this.accountInput.current;
    // `checkFields` has already shown the error and focused the field when it returns false.
    if (!account || !checkFields(account)) return;
    const username = account.doGetValue();
    const { response, failure } = await submit(this, '/sign/requestRestPassword', { username });
    // Someone linking a WeChat account stays under "/wechat/bind" for the code step.
    const codePath = isWechatBinding ? '/wechat/bind/resetPhonePassword' : '/sign/resetPhonePassword';
    if (failure === 'no_user_info') location.assign(`/sign/requestRestPassword/fail?${queryWith(username)}`);
    else if (response && isPhone(username)) location.assign(`${codePath}?${queryWith(username)}`);
    else if (response) this.setState({ sentTo: username });
    else account.setFocus();
  };

  override render() {
    const { isSubmitting, failure, sentTo } = this.state;
    if (sentTo) return <ResultScreen type="requestResetPasswordSuccess" username={sentTo} />;
    return (
      <SignFrame title={t('reset_password')}>
        <NoServerHint />
        <p className="sign-message">{t('reset_password_hint')}</p>
        <Tip failure={failure} />
        <form noValidate>
          <AccountField field={this.accountInput} defaultValue={usernameInUrl} />
          <SubmitButton isForm isSubmitting={isSubmitting} loadingText={t('sending')} onSubmit={this.send}>
            {t('reset_password_send')}
          </SubmitButton>
        </form>
        <nav className="sign-links">
          <BackLink username={usernameInUrl} />
        </nav>
      </SignFrame>
    );
  }
}
