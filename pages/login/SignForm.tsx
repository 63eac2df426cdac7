import { Component, createRef, type MouseEvent } from 'preact/compat';
import type { SafetyInfo } from '../../shell/messages.ts';
import { trackBizEvent } from './analytics.ts';
import { Captcha } from './Captcha.tsx';
import { CaptchaMode } from './CaptchaMode.ts';
import { checkFields, type Field } from './Field.tsx';
import { AccountField, PasswordField } from './fields.tsx';
import { NoServerHint } from './NoServerHint.tsx';
import { OtherLoginsPopup } from './OtherLoginsPopup.tsx';
import { otherMethods } from './otherMethods.ts';
import { RiskNotice } from './RiskNotice.tsx';
import { getMfaSetting } from './requests.ts';
import { SubmitButton } from './SubmitButton.tsx';
import { failureOf, finishSignIn, parseRecord, type RequestState, type ResponseBody, submit } from './server.ts';
import { desktopApi, isWechatBinding, queryWith, SiteStatus, t, usernameInUrl } from './site.ts';
import { Tip } from './Tip.tsx';
import { type MfaSetting, VerificationView } from './VerificationView.tsx';

interface SignFormProps {
  /** Called when the verification view replaces the form. */
  redirectVerification?: (isVerifying: boolean) => void;
  /** Prefills the last user's account, unless the page's URL names one. */
  setDefaultValue?: boolean;
}

interface SignFormState extends RequestState {
  isShowCaptchaInput: boolean;
  safetyInfo?: SafetyInfo;
  mfaSetting?: MfaSetting;
}

const captchaMode = CaptchaMode('signin');

export class SignForm extends Component<SignFormProps, SignFormState> {
  override state: SignFormState = {
    isShowCaptchaInput: captchaMode.isShowCaptchaInput,
    isSubmitting: false,
  };
  emailOrPhoneInput = createRef<Field>();
  passwordInput = createRef<Field>();
  captchaInput = createRef<Captcha>();
  withoutAccountButton = createRef<HTMLButtonElement>();

  override componentDidMount() {
    setTimeout(() => {
      if (SiteStatus.hasServer) this.emailOrPhoneInput.current?.setFocus();
      else this.withoutAccountButton.current?.focus();
    });
    desktopApi.redirectToVerificationView(this.startVerification);
  }

  override componentDidUpdate(_: SignFormProps, before: SignFormState) {
    const { isShowCaptchaInput } = this.state;
    if (isShowCaptchaInput && !before.isShowCaptchaInput) setTimeout(() => this.captchaInput.current?.setFocus());
  }

  /** Loads the settings of the second verification step that the server requires, and shows it. */
  startVerification = (safetyInfo: SafetyInfo) => {
    const { authId } = safetyInfo;
    if (!authId) return this.signinSuccessCallback(safetyInfo);
    getMfaSetting(authId, (text, status) => {
      const mfaSetting = status === 200 ? parseRecord(text) : undefined;
      if (!mfaSetting) {
        console.warn(status === 200 ? 'response parse error' : 'err', status);
        return this.setState({ isSubmitting: false, failure: failureOf(text, status) });
      }
      this.props.redirectVerification?.(true);
      this.setState({ safetyInfo, mfaSetting, isSubmitting: false });
    });
  };

  signinSuccessCallback(response: ResponseBody) {
    trackBizEvent('sign', 'signin');
    finishSignIn(this, response);
  }

  /** Returns the page's query string, with the account that is currently entered. */
  getUrlQuery(): string {
    return queryWith(this.emailOrPhoneInput.current?.doGetValue());
  }

  signIn = async (event: MouseEvent) => {
    event.preventDefault();
    const [account, password, captcha] = [
      this.emailOrPhoneInput.current,
      this.passwordInput.current,
      this.captchaInput.current,
    ];
    if (!checkFields(account, password, captcha)) return;
    const { response, failure } = await submit(this, isWechatBinding ? `/wechat/bind${location.search}` : '/signin', {
      username: account?.doGetValue(),
      password: password?.doGetValue(),
      ...captcha?.doGetValue(),
    });
    if (response) return this.signinSuccessCallback(response);
    captcha?.renew();
    if (failure === 'enter_captcha') this.setState({ isShowCaptchaInput: true });
    (failure === 'wrong_captcha' ? captcha : password)?.setFocus();
  };

  closeNotice = () => this.setState({ failure: undefined }, () => this.passwordInput.current?.setFocus());

  override render() {
    const { isShowCaptchaInput, isSubmitting, failure, safetyInfo, mfaSetting } = this.state;
    if (safetyInfo?.authId && mfaSetting) return <VerificationView authId={safetyInfo.authId} setting={mfaSetting} />;
    const isAtRisk = failure === 'accout_at_risk';
    const lastUser = this.props.setDefaultValue ? SiteStatus.user?.username : '';
    return (
      <>
        <NoServerHint button={this.withoutAccountButton} />
        <Tip failure={isAtRisk ? undefined : failure} />
        <form noValidate>
          <AccountField field={this.emailOrPhoneInput} defaultValue={usernameInUrl || lastUser} />
          <PasswordField field={this.passwordInput} />
          <Captcha ref={this.captchaInput} {...captchaMode} isShowCaptchaInput={isShowCaptchaInput} />
          <SubmitButton isForm isSubmitting={isSubmitting} loadingText={t('signing_in')} onSubmit={this.signIn}>
            {t('sign_in')}
          </SubmitButton>
        </form>
        <nav className="sign-links">
          <a
            href={isWechatBinding ? '/wechat/bind/requestRestPassword' : '/sign/requestRestPassword'}
            onClick={({ currentTarget }) => {
              currentTarget.search = this.getUrlQuery();
            }}
          >
            {t('forgot_password')}
          </a>
          <OtherLoginsPopup otherMethods={otherMethods} />
        </nav>
        {isAtRisk && <RiskNotice closePopup={this.closeNotice} />}
      </>
    );
  }
}
