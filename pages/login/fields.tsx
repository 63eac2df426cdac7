/*
 * Presets the shared `Field` for an account, an existing password and a new one, so that forms
 * agree on name, icon, autofill hint and validator. The form passes a ref as `field`, through
 * which it reaches the `Field` instance.
 */
import type { FocusEventHandler, Ref } from 'preact/compat';
import { Field, validateAccount, validateNewPassword, validatePassword } from './Field.tsx';
import { t } from './site.ts';

interface AccountFieldProps {
  field: Ref<Field>;
  defaultValue?: string;
  onBlur?: FocusEventHandler<HTMLInputElement>;
}

export const AccountField = ({ field, ...input }: AccountFieldProps) => (
  <Field
    ref={field}
    name="username"
    label={t('account')}
    icon="email"
    autoComplete="username"
    validate={validateAccount}
    {...input}
  />
);

export const PasswordField = ({ field }: { field: Ref<Field> }) => (
  <Field
    ref={field}
    name="password"
    type="password"
    label={t('password')}
    icon="password"
    autoComplete="current-password"
    validate={validatePassword}
  />
);

/**
 * Takes a `label` so that a form can word it differently. The `new-password` hint tells password
 * managers not to fill in the saved one.
 */
export const NewPasswordField = ({ field, label = t('new_password') }: { field: Ref<Field>; label?: string }) => (
  <Field
    ref={field}
    name="password"
    type="password"
    label={label}
    icon="password"
    autoComplete="new-password"
    validate={validateNewPassword}
  />
);
