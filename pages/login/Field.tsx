import { Component, createRef, type InputHTMLAttributes, type ReactNode } from 'preact/compat';
import { Icon } from './Icon.tsx';
import { type TextKey, t } from './site.ts';

type InputProps = Pick<
  InputHTMLAttributes<HTMLInputElement>,
  'name' | 'autoComplete' | 'inputMode' | 'defaultValue' | 'onBlur' | 'maxLength'
>;

interface FieldProps extends InputProps {
  name: string;
  label: string;
  icon: string;
  type?: 'text' | 'password';
  /** Returns the key of an error message, or undefined if the value is valid. */
  validate: (value: string) => TextKey | undefined;
  /** Rendered after the input, inside the field's border. */
  children?: ReactNode;
}

interface FieldState {
  error?: TextKey;
  /** True while a password is shown as plain text. */
  isShown: boolean;
}

/** A form field: a label, an input with an icon, and a line for the error message. */
export class Field extends Component<FieldProps, FieldState> {
  override state: FieldState = { isShown: false };
  input = createRef<HTMLInputElement>();

  setFocus() {
    this.input.current?.focus();
  }

  doGetValue(): string {
    const value = this.input.current?.value ?? '';
    return this.props.type === 'password' ? value : value.trim();
  }

  clear() {
    if (this.input.current) this.input.current.value = '';
  }

  /** Validates the value, shows any error, and returns whether the value is valid. */
  check(): boolean {
    const error = this.props.validate(this.doGetValue());
    this.setState({ error });
    return error === undefined;
  }

  override render() {
    const { label, icon, validate, children, type = 'text', ...input } = this.props;
    const { error, isShown } = this.state;
    const id = `field-${input.name}`;
    return (
      <div className="field">
        <label htmlFor={id}>{label}</label>
        <div className="field-box">
          <Icon name={icon} />
          <input
            {...input}
            id={id}
            ref={this.input}
            // Preact's types accept "text" or "password" here, but not their union.
            type={(isShown ? 'text' : type) as 'text'}
            aria-invalid={error !== undefined}
            aria-describedby={`${id}-error`}
            onInput={() => error && this.setState({ error: undefined })}
            spellcheck={false}
            autoCapitalize="off"
          />
          {type === 'password' && (
            <button
              type="button"
              className="field-control"
              aria-label={`${t(isShown ? 'hide' : 'show')}: ${label}`}
              onClick={() => this.setState({ isShown: !isShown })}
            >
              {t(isShown ? 'hide' : 'show')}
            </button>
          )}
          {children}
        </div>
        <p id={`${id}-error`} className="field-error" role="alert">
          {error && t(error)}
        </p>
      </div>
    );
  }
}

/** Validates all fields, focuses the first invalid one, and returns whether all are valid. */
export function checkFields(...fields: (Pick<Field, 'check' | 'setFocus'> | null)[]): boolean {
  const invalid = fields.filter((field) => field?.check() === false);
  invalid[0]?.setFocus();
  return invalid.length === 0;
}

export const isPhone = (account: string): boolean => /^\+?[\d\s()-]{5,20}$/.test(account);

/** Catches only obvious typos. The server does the real validation. */
export const validateAccount = (account: string): TextKey | undefined => {
  if (!account) return 'enter_account';
  return isPhone(account) || /^[^\s@]+@[^\s@]+$/.test(account) ? undefined : 'wrong_account';
};

export const validatePassword = (password: string): TextKey | undefined => (password ? undefined : 'enter_password');

export const validateNewPassword = (password: string): TextKey | undefined =>
  validatePassword(password) ?? (password.length < 8 ? 'short_password' : undefined);

export const validateCode = (code: string): TextKey | undefined => (code ? undefined : 'enter_code');
