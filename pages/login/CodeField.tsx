import { Component, type Ref } from 'preact/compat';
import { codeFault, Field } from './Field.tsx';
import { t } from './site.ts';

/** How long the user has to wait before requesting another code. */
const PAUSE = 60;

interface CodeFieldProps {
  field: Ref<Field>;
  /** Requests another code and resolves to whether it was sent. Omit it for codes from an authenticator app. */
  sendAgain?: () => Promise<boolean>;
}

/** The input for a verification code, with a resend button that is enabled after a countdown. */
export class CodeField extends Component<CodeFieldProps, { wait: number }> {
  override state = { wait: PAUSE };
  clock = 0;

  override componentDidMount() {
    if (!this.props.sendAgain) return;
    this.clock = window.setInterval(() => this.setState(({ wait }) => ({ wait: Math.max(0, wait - 1) })), 1000);
  }

  override componentWillUnmount() {
    clearInterval(this.clock);
  }

  send = async () => {
    this.setState({ wait: PAUSE });
    if (!(await this.props.sendAgain?.())) this.setState({ wait: 0 });
  };

  override render() {
    const { field, sendAgain } = this.props;
    const { wait } = this.state;
    return (
      <Field
        ref={field}
        name="code"
        label={t('code')}
        icon="code"
        autoComplete="one-time-code"
        inputMode="numeric"
        findFault={codeFault}
      >
        {sendAgain && (
          <button type="button" className="field-control" disabled={wait > 0} onClick={this.send}>
            {wait > 0 ? t('send_again_in', `${wait}`) : t('send_again')}
          </button>
        )}
      </Field>
    );
  }
}
