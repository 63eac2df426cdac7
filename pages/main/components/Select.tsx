interface Props<Value> {
  value: Value;
  options: readonly (readonly [value: Value, text: string])[];
  onChange: (value: Value) => void;
  /** The accessible name, unless a label element points to `id` or wraps the control. */
  label?: string;
  id?: string;
}

/** A native `<select>` whose values keep their type. */
export function Select<const Value extends string | number>({ value, options, onChange, label, id }: Props<Value>) {
  return (
    <select
      id={id}
      class="field"
      aria-label={label}
      value={value}
      onChange={({ currentTarget }) => onChange(options[currentTarget.selectedIndex][0])}
    >
      {options.map(([option, text]) => (
        <option key={option} value={option}>
          {text}
        </option>
      ))}
    </select>
  );
}
