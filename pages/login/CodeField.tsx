import { Component, type Ref } from 'preact/compat';
import { Field, validateCode } from './Field.tsx';
import { t } from './site.ts';

/** How long the user has to wait before requesting another code. */
const RESEND_DELAY_SECONDS = 60;

interface CodeFieldProps {
  field: Ref<Field>;
  /** Requests another code and resolves to whether it was sent. Omit it for codes from an authenticator app. */
  sendAgain?: () => Promise<boolean>;
}

/** The input for a verification code, with a resend button that is enabled after a countdown. */
export class CodeField extends Component<CodeFieldProps, { secondsLeft: number }> {
  override state = { secondsLeft: RESEND_DELAY_SECONDS };
  timer = 0;

  override componentDidMount() {
    if (!this.props.sendAgain) return;
    this.timer = window.setInterval(
      () => this.setState(({ secondsLeft }) => ({ secondsLeft: Math.max(0, secondsLeft - 1) })),
      1000,
    );
  }

  override componentWillUnmount() {
    clearInterval(this.timer);
  }

  send = async () => {
    this.setState({ secondsLeft: RESEND_DELAY_SECONDS });
    if (!(await this.props.sendAgain?.())) this.setState({ secondsLeft: 0 });
  };

  override render() {
    const { field, sendAgain } = this.props;
    const { secondsLeft } = this.state;
    return (
      <Field
        ref={field}
        name="code"
        label={t('code')}
        icon="code"
        autoComplete="one-time-code"
        inputMode="numeric"
        validate={validateCode}
      >
        {sendAgain && (
          <button type="button" className="field-control" disabled={secondsLeft > 0} onClick={this.send}>
            {secondsLeft > 0 ? t('send_again_in', `${secondsLeft}`) : t('send_again')}
          </button>
        )}
      </Field>
    );
  }
}
