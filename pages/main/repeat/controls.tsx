// The building blocks of the repeat editor's form.
import type { ComponentChildren } from 'preact';
import { useId, useState } from 'preact/hooks';
import { locale } from '../locale.ts';
import type { Repeat } from './Repeat.ts';

export interface FieldProps {
  /** Normalized. */
  repeat: Repeat;
  onChange: (changes: Partial<Repeat>) => void;
}

interface RowProps {
  label: string;
  hints?: (string | false)[];
  /** Gets the id for the control that the label names. */
  children: (id: string) => ComponentChildren;
}

/** One labelled line, with explanations below its controls. */
export function Row({ label, hints = [], children }: RowProps) {
  const id = useId();
  const hint = hints.filter(Boolean).join(' ');
  return (
    <div class="repeat-row">
      <label for={id}>{label}</label>
      <div>
        {children(id)}
        {hint && <p class="repeat-hint">{hint}</p>}
      </div>
    </div>
  );
}

interface NumberProps {
  label: string;
  value: number;
  max: number;
  /** Gets NaN for an empty field. */
  onChange: (value: number) => void;
}

export function NumberInput({ label, value, max, onChange }: NumberProps) {
  // Keeps what was typed, such as an empty field, which the number alone couldn't.
  const [text, setText] = useState(String(value));
  const onInput = ({ currentTarget }: { currentTarget: HTMLInputElement }) => {
    setText(currentTarget.value);
    onChange(currentTarget.valueAsNumber);
  };
  return (
    <input
      type="number"
      class="field"
      lang={locale.formats}
      min={1}
      aria-label={label}
      value={text}
      max={max}
      onInput={onInput}
    />
  );
}

interface TogglesProps {
  label: string;
  class: string;
  options: { value: number; text: string }[];
  values: readonly number[];
  /** Gets the values in the order of the options. */
  onChange: (values: number[]) => void;
}

/** A grid of checkboxes that look like buttons. */
export function Toggles({ label, class: className, options, values, onChange }: TogglesProps) {
  const toggle = (toggled: number) =>
    onChange(options.map(({ value }) => value).filter((value) => values.includes(value) !== (value === toggled)));
  return (
    <fieldset class={`repeat-toggles ${className}`} aria-label={label}>
      {options.map(({ value, text }) => (
        <label key={value}>
          <input type="checkbox" checked={values.includes(value)} onChange={() => toggle(value)} />
          {text}
        </label>
      ))}
    </fieldset>
  );
}

/** The options of a `Select`, named by a table of texts. */
export const optionsOf = <Value extends string>(
  names: Record<Value, string>,
  values = Object.keys(names) as Value[],
): [Value, string][] => values.map((value) => [value, names[value]]);
