import { Component, createRef } from 'preact/compat';
import type { CaptchaMode } from './CaptchaMode.ts';
import { Field } from './Field.tsx';
import { makeObjectId } from './makeObjectId.ts';
import { language, SiteStatus, type TextKey, t, toLanguageTag } from './site.ts';

interface CaptchaState {
  /** Each picture and each widget serves one request. */
  id: string;
  isLoading: boolean;
  /** What is wrong with the widget; the field has a line of its own. */
  fault?: TextKey;
}

/** Asks for a proof that somebody is there: the characters of a picture, or what a widget finds out. */
export class Captcha extends Component<CaptchaMode, CaptchaState> {
  override state: CaptchaState = { id: makeObjectId(), isLoading: true };
  field = createRef<Field>();
  frame = createRef<HTMLIFrameElement>();
  token = '';

  override componentDidMount() {
    addEventListener('message', this.takeToken);
  }

  override componentWillUnmount() {
    removeEventListener('message', this.takeToken);
  }

  /** The widget first sends an empty token, which says that it is there. */
  takeToken = ({ origin, source, data }: MessageEvent) => {
    if (origin !== SiteStatus.site || source !== this.frame.current?.contentWindow) return;
    if (typeof data?.captchaToken !== 'string') return;
    const token = data.captchaToken;
    this.token = token;
    // Whoever was too fast for the widget still has to use it.
    this.setState(({ fault }) => ({ isLoading: false, fault: token || !fault ? undefined : 'enter_captcha' }));
  };

  setFocus() {
    this.field.current?.setFocus();
    this.frame.current?.focus();
  }

  check(): boolean {
    if (this.field.current) return this.field.current.check();
    if (!this.frame.current || this.token) return true;
    this.setState({ fault: this.state.isLoading ? 'offline' : 'enter_captcha' });
    return false;
  }

  /** What goes along with the request. */
  doGetValue(): Record<string, string> {
    if (this.field.current) return { captcha: this.field.current.doGetValue(), captchaId: this.state.id };
    return this.frame.current ? { captchaToken: this.token } : {};
  }

  renew = () => {
    this.token = '';
    this.field.current?.clear();
    this.setState({ id: makeObjectId(), isLoading: true, fault: undefined });
  };

  renderInput() {
    return (
      <Field
        ref={this.field}
        name="captcha"
        label={t('captcha')}
        icon="captcha"
        autoComplete="off"
        findFault={(value) => (value ? undefined : 'enter_captcha')}
      >
        <button
          type="button"
          className={this.state.isLoading ? 'captcha-picture captcha-loading' : 'captcha-picture'}
          aria-label={t('captcha_picture')}
          onClick={this.renew}
        >
          <img
            src={`${SiteStatus.site}/sign/captcha?id=${this.state.id}`}
            alt=""
            onLoad={() => this.setState({ isLoading: false })}
          />
        </button>
      </Field>
    );
  }

  /** The widgets run only on pages of the site, which is also where their scripts belong. */
  renderWidget(name: string) {
    const { id, isLoading, fault } = this.state;
    return (
      <div className="field">
        <div className={isLoading ? 'captcha-widget captcha-loading' : 'captcha-widget'}>
          <iframe
            key={id}
            ref={this.frame}
            title={t('enter_captcha')}
            src={`${SiteStatus.site}/sign/captcha/${name}?lang=${toLanguageTag(language)}`}
          />
        </div>
        <p className="field-fault" role="alert">
          {fault && t(fault)}
        </p>
      </div>
    );
  }

  override render() {
    const { isRenderTurnstile, isRenderRecaptcha, isShowCaptchaInput } = this.props;
    if (isShowCaptchaInput) return this.renderInput();
    if (isRenderTurnstile) return this.renderWidget('turnstile');
    return isRenderRecaptcha && this.renderWidget('recaptcha');
  }
}
