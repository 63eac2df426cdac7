import { Component, createRef, type MouseEvent } from 'preact/compat';
import { trackBizEvent } from './analytics.ts';
import { Captcha } from './Captcha.tsx';
import { CaptchaMode } from './CaptchaMode.ts';
import { checkFields, type Field } from './Field.tsx';
import { AccountField, NewPasswordField } from './fields.tsx';
import { MarkedText } from './MarkedText.tsx';
import { NoServerHint } from './NoServerHint.tsx';
import { PageEventBus } from './PageEventBus.ts';
import { SubmitButton } from './SubmitButton.tsx';
import { finishSignIn, type RequestState, submit } from './server.ts';
import { SiteStatus, sitePath, t, usernameInUrl } from './site.ts';
import { TermsCheckbox } from './TermsCheckbox.tsx';
import { Tip } from './Tip.tsx';

interface SignUpFormState extends RequestState {
  isShowCaptchaInput: boolean;
  isTosConfirm: boolean;
}

const captchaMode = CaptchaMode('signup');

export class SignUpForm extends Component<object, SignUpFormState> {
  override state: SignUpFormState = {
    isShowCaptchaInput: captchaMode.isShowCaptchaInput,
    isTosConfirm: false,
    isSubmitting: false,
  };
  usernameInput = createRef<Field>();
  passwordInput = createRef<Field>();
  captchaInput = createRef<Captcha>();
  clickedElement?: Element;

  override componentDidMount() {
    setTimeout(() => this.usernameInput.current?.setFocus());
    document.addEventListener('mousedown', this.setClickedElement);
  }

  override componentWillUnmount() {
    document.removeEventListener('mousedown', this.setClickedElement);
  }

  setClickedElement = ({ target }: { target: EventTarget | null }) => {
    this.clickedElement = target instanceof Element ? target : undefined;
  };

  /**
   * Validates the account on blur, unless a link or button is being pressed: the error line would shift that element
   * and the click would miss it.
   */
  checkOnBlur = () => {
    const account = this.usernameInput.current;
    if (account?.doGetValue() && !this.clickedElement?.closest('a, button, label, [type=submit]')) account.check();
    this.clickedElement = undefined;
  };

  signUp = async (event: MouseEvent) => {
    event.preventDefault();
    const [account, password, captcha] = [
      this.usernameInput.current,
      this.passwordInput.current,
      this.captchaInput.current,
    ];
    if (!checkFields(account, password, captcha)) return;
    if (SiteStatus.isCnSite && !this.state.isTosConfirm) return PageEventBus.publish(undefined, 'showTosTooltip');
    const username = account?.doGetValue() ?? '';
    const { response, failure } = await submit(this, '/signup', {
      username,
      password: password?.doGetValue(),
      ...captcha?.doGetValue(),
    });
    if (!response) {
      captcha?.renew();
      if (failure === 'enter_captcha') {
        return this.setState({ isShowCaptchaInput: true }, () => captcha?.setFocus());
      }
      return (failure === 'wrong_captcha' ? captcha : account)?.setFocus();
    }
    trackBizEvent('sign', 'signup');
    // The server may first require verifying the email address or phone number.
    if (response.isCodeSent) location.assign(sitePath('/sign/checkSignup', username));
    else finishSignIn(this, response);
  };

  renderAgreePolicy() {
    if (SiteStatus.isCnSite) return null;
    return (
      <p className="agree-policy">
        <MarkedText>{t('agree_policy_new')}</MarkedText>
      </p>
    );
  }

  override render() {
    const { isShowCaptchaInput, isTosConfirm, isSubmitting, failure } = this.state;
    return (
      <>
        <NoServerHint />
        <Tip failure={failure} />
        <form noValidate>
          <AccountField field={this.usernameInput} defaultValue={usernameInUrl} onBlur={this.checkOnBlur} />
          <NewPasswordField field={this.passwordInput} label={t('password')} />
          <Captcha ref={this.captchaInput} {...captchaMode} isShowCaptchaInput={isShowCaptchaInput} />
          {SiteStatus.isCnSite && (
            <TermsCheckbox
              isTosConfirm={isTosConfirm}
              setTosConfirm={(isTosConfirm) => this.setState({ isTosConfirm })}
            />
          )}
          <SubmitButton isForm isSubmitting={isSubmitting} loadingText={t('sending')} onSubmit={this.signUp}>
            {t('sign_create_free_account')}
          </SubmitButton>
        </form>
        {this.renderAgreePolicy()}
      </>
    );
  }
}
