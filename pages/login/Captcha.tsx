import { Component, createRef } from 'react';
import type { CaptchaMode } from './CaptchaMode.ts';
import { Field } from './Field.tsx';
import { makeObjectId } from './makeObjectId.ts';
import { language, t, toLanguageTag } from './site.ts';

/** Asks for a proof that somebody is there: the characters of a picture, or what a widget finds out. */
export class Captcha extends Component<CaptchaMode, { id: string; isLoading: boolean }> {
  override state = { id: makeObjectId(), isLoading: true };
  field = createRef<Field>();
  frame = createRef<HTMLIFrameElement>();
  token = '';

  override componentDidMount() {
    addEventListener('message', this.takeToken);
  }

  override componentWillUnmount() {
    removeEventListener('message', this.takeToken);
  }

  takeToken = ({ origin, source, data }: MessageEvent) => {
    if (origin !== SiteStatus.site || source !== this.frame.current?.contentWindow) return;
    if (typeof data?.captchaToken === 'string') this.token = data.captchaToken;
  };

  setFocus() {
    this.field.current?.setFocus();
  }

  /** What goes along with the request. Nothing is asked for where there is no captcha. */
  doGetValue(): Record<string, string> {
    const { isRenderTurnstile, isRenderRecaptcha, isShowCaptchaInput } = this.props;
    if (isShowCaptchaInput) return { captcha: this.field.current?.doGetValue() ?? '', captchaId: this.state.id };
    return isRenderTurnstile || isRenderRecaptcha ? { captchaToken: this.token } : {};
  }

  isReady(): boolean {
    return Object.values(this.doGetValue()).every((value) => value !== '');
  }

  /** Each answer holds for one request. */
  renew = () => {
    this.token = '';
    this.field.current?.clear();
    this.setState({ id: makeObjectId(), isLoading: true });
  };

  finishLoading = () => this.setState({ isLoading: false });

  override render() {
    const { isRenderTurnstile, isRenderRecaptcha, isShowCaptchaInput } = this.props;
    const { id, isLoading } = this.state;
    const look = isLoading ? 'captcha-loading' : '';
    if (isShowCaptchaInput) {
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
            className={`captcha-picture ${look}`}
            aria-label={t('captcha_picture')}
            onClick={this.renew}
          >
            <img src={`${SiteStatus.site}/sign/captcha?id=${id}`} alt="" onLoad={this.finishLoading} />
          </button>
        </Field>
      );
    }
    if (!isRenderTurnstile && !isRenderRecaptcha) return null;
    // The widgets run only on pages of the site, which is also where their scripts belong.
    const widget = isRenderTurnstile ? 'turnstile' : 'recaptcha';
    return (
      <div className={`captcha-widget ${look}`}>
        <iframe
          key={id}
          ref={this.frame}
          title={t('enter_captcha')}
          src={`${SiteStatus.site}/sign/captcha/${widget}?lang=${toLanguageTag(language)}`}
          onLoad={this.finishLoading}
        />
      </div>
    );
  }
}
