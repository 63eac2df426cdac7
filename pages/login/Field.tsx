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
  /** What is wrong with a value, if anything is. */
  findFault: (value: string) => TextKey | undefined;
  /** Stands at the end of the field. */
  children?: ReactNode;
}

interface FieldState {
  fault?: TextKey;
  /** A password can be looked at while it is typed. */
  isShown: boolean;
}

/** A row of a form: what to fill in, the input with its icon, and a line for what is wrong with it. */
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

  /** Says in the field what is wrong with it. */
  check(): boolean {
    const fault = this.props.findFault(this.doGetValue());
    this.setState({ fault });
    return fault === undefined;
  }

  override render() {
    const { label, icon, findFault, children, type = 'text', ...input } = this.props;
    const { fault, isShown } = this.state;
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
            // Preact's types know text fields and password fields, but none that may be one or the other.
            type={(isShown ? 'text' : type) as 'text'}
            aria-invalid={fault !== undefined}
            aria-describedby={`${id}-fault`}
            onInput={() => fault && this.setState({ fault: undefined })}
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
        <p id={`${id}-fault`} className="field-fault" role="alert">
          {fault && t(fault)}
        </p>
      </div>
    );
  }
}

/** Checks every field, and leads to the first one with a fault. */
export function checkFields(...fields: (Pick<Field, 'check' | 'setFocus'> | null)[]): boolean {
  const faulty = fields.filter((field) => field?.check() === false);
  faulty[0]?.setFocus();
  return faulty.length === 0;
}

export const isPhone = (account: string): boolean => /^\+?[\d\s()-]{5,20}$/.test(account);

/** The server has the last word on accounts: this only catches slips of the fingers. */
export const accountFault = (account: string): TextKey | undefined => {
  if (!account) return 'enter_account';
  return isPhone(account) || /^[^\s@]+@[^\s@]+$/.test(account) ? undefined : 'wrong_account';
};

export const passwordFault = (password: string): TextKey | undefined => (password ? undefined : 'enter_password');

export const newPasswordFault = (password: string): TextKey | undefined =>
  passwordFault(password) ?? (password.length < 8 ? 'short_password' : undefined);

export const codeFault = (code: string): TextKey | undefined => (code ? undefined : 'enter_code');
