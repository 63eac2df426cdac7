import { Component, createRef, type MouseEvent } from 'preact/compat';
import { CodeField } from './CodeField.tsx';
import { checkFields, type Field } from './Field.tsx';
import { NewPasswordField } from './fields.tsx';
import { SubmitButton } from './SubmitButton.tsx';
import { finishSignIn, type RequestState, submit } from './server.ts';
import { t } from './site.ts';
import { Tip } from './Tip.tsx';

interface CodeFormProps {
  /** Tells the user where to find the code. */
  hint: string;
  /** The endpoint that verifies the code. `params` are sent with every request. */
  path: string;
  params: Record<string, string>;
  /** The endpoint that sends another code. */
  sendPath?: string;
  /** Also asks for a new password. */
  withNewPassword?: boolean;
  /** Called when the code is accepted. By default the response is treated as a sign-in. */
  onSuccess?: () => void;
}

/** A form that asks for a verification code. */
export class CodeForm extends Component<CodeFormProps, RequestState> {
  override state: RequestState = { isSubmitting: false };
  codeInput = createRef<Field>();
  passwordInput = createRef<Field>();

  override componentDidMount() {
    this.codeInput.current?.setFocus();
  }

  send = async (event: MouseEvent) => {
    event.preventDefault();
    const [code, password] = [this.codeInput.current, this.passwordInput.current];
    if (!checkFields(code, password)) return;
    const { path, params, onSuccess } = this.props;
    const { response } = await submit(this, path, {
      ...params,
      // Authenticator apps often show codes in groups separated by spaces.
      code: code?.doGetValue().replace(/\s/g, ''),
      password: password?.doGetValue(),
    });
    if (!response) code?.setFocus();
    else if (onSuccess) onSuccess();
    else finishSignIn(this, response);
  };

  sendAgain = async () => {
    this.codeInput.current?.setFocus();
    const { sendPath = '', params } = this.props;
    const { response } = await submit(this, sendPath, params);
    if (response) this.setState({ isSubmitting: false });
    return response !== undefined;
  };

  override render() {
    const { hint, sendPath, withNewPassword } = this.props;
    const { isSubmitting, failure } = this.state;
    return (
      <form noValidate>
        <p className="sign-message">{hint}</p>
        <Tip failure={failure} />
        <CodeField field={this.codeInput} sendAgain={sendPath ? this.sendAgain : undefined} />
        {withNewPassword && <NewPasswordField field={this.passwordInput} />}
        <SubmitButton isForm isSubmitting={isSubmitting} loadingText={t('sending')} onSubmit={this.send}>
          {t(withNewPassword ? 'reset_password_save' : 'confirm')}
        </SubmitButton>
      </form>
    );
  }
}
