import { Component, createRef } from 'preact/compat';
import type { CaptchaMode } from './CaptchaMode.ts';
import { Field } from './Field.tsx';
import { makeObjectId } from './makeObjectId.ts';
import { language, SiteStatus, type TextKey, t, toLanguageTag } from './site.ts';

interface CaptchaState {
  /** Changes after each request, because a captcha image or token can be used only once. */
  id: string;
  isLoading: boolean;
  /** The error message for the widget. The text field shows its own. */
  error?: TextKey;
}

/** A captcha: either an image with a text field, or a widget in a frame. */
export class Captcha extends Component<CaptchaMode, CaptchaState> {
  override state: CaptchaState = { id: makeObjectId(), isLoading: true };
  field = createRef<Field>();
  frame = createRef<HTMLIFrameElement>();
  token = '';

  override componentDidMount() {
    addEventListener('message', this.onWidgetMessage);
  }

  override componentWillUnmount() {
    removeEventListener('message', this.onWidgetMessage);
  }

  /** Receives the widget's token. The widget first sends an empty one to signal that it has loaded. */
  onWidgetMessage = ({ origin, source, data }: MessageEvent) => {
    if (origin !== SiteStatus.site || source !== this.frame.current?.contentWindow) return;
    if (typeof data?.captchaToken !== 'string') return;
    const token = data.captchaToken;
    this.token = token;
    // If the form was submitted before the widget had loaded, now ask the user to complete it.
    this.setState(({ error }) => ({ isLoading: false, error: token || !error ? undefined : 'enter_captcha' }));
  };

  setFocus() {
    this.field.current?.setFocus();
    this.frame.current?.focus();
  }

  check(): boolean {
    if (this.field.current) return this.field.current.check();
    if (!this.frame.current || this.token) return true;
    this.setState({ error: this.state.isLoading ? 'offline' : 'enter_captcha' });
    return false;
  }

  /** Returns the fields to add to the form's request. */
  doGetValue(): Record<string, string> {
    if (this.field.current) return { captcha: this.field.current.doGetValue(), captchaId: this.state.id };
    return this.frame.current ? { captchaToken: this.token } : {};
  }

  renew = () => {
    this.token = '';
    this.field.current?.clear();
    this.setState({ id: makeObjectId(), isLoading: true, error: undefined });
  };

  renderInput() {
    return (
      <Field
        ref={this.field}
        name="captcha"
        label={t('captcha')}
        icon="captcha"
        autoComplete="off"
        validate={(value) => (value ? undefined : 'enter_captcha')}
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

  /** The widget is framed from the web site: it works only on that origin, and its scripts stay out of this page. */
  renderWidget(name: string) {
    const { id, isLoading, error } = this.state;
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
        <p className="field-error" role="alert">
          {error && t(error)}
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
