/*
 * Edits a single condition of a smart list: its kind, how it compares, and its values. The
 * condition belongs to the parent; a change builds a new one and hands it up through `onChange`,
 * then comes back as a prop. Local state is limited to the values that were there at first and the
 * text being typed as a day count.
 */
import { useState } from 'preact/hooks';
import { IconButton } from '../components/IconButton.tsx';
import { Select } from '../components/Select.tsx';
import { locale } from '../locale.ts';
import { useWorkspace } from '../state/hooks.ts';
import { type Choice, choicesFor, dayCountIn, nextDaysValue } from './choices.ts';
import { type Condition, KIND_NAMES, KINDS } from './rows.ts';
import { texts } from './texts.ts';

const MAX_DAY_COUNT = 999;

interface Props {
  /** Counts from 1. */
  number: number;
  /**
   * Undefined until a kind is chosen; the comparison and the values are hidden until then.
   */
  condition: Condition | undefined;
  onChange: (condition: Condition) => void;
  /**
   * Left out when the condition may not be removed, which hides the button.
   */
  onRemove?: () => void;
}

/** One condition as a sentence: "Date", "is", and its values. */
export function ConditionFields({ number, condition, onChange, onRemove }: Props) {
  const t = texts();
  // The empty choice is offered only while there is no condition, so a chosen kind can be changed
  // but not cleared. Choosing a kind starts over with "OR" and no values, since values of one kind
  // mean nothing to another. `Values` is keyed by kind for the same reason: its remembered values
  // must be dropped too.
  const kinds = KIND_NAMES.map((kind) => [kind, t.kinds[kind]] as const);
  return (
    <fieldset class="condition" aria-label={t.condition(number)}>
      <div class="condition-line">
        <Select
          label={t.kind}
          value={condition?.kind ?? ''}
          options={condition ? kinds : [['', t.chooseKind], ...kinds]}
          onChange={(kind) => kind && onChange({ kind, logic: 'OR', values: [] })}
        />
        {condition && <Comparison condition={condition} onChange={onChange} />}
        {onRemove && <IconButton icon="close" label={t.removeCondition(number)} onClick={onRemove} />}
      </div>
      {condition && <Values key={condition.kind} condition={condition} onChange={onChange} />}
    </fieldset>
  );
}

type ChosenProps = Pick<Props, 'onChange'> & { condition: Condition };

function Comparison({ condition, onChange }: ChosenProps) {
  const t = texts();
  const { kind, logic } = condition;
  if (kind === 'keywords') return <span>{t.contains}</span>;
  // Tags have their own wording for the same choice, hence the separate table of texts.
  const options =
    kind === 'tag'
      ? KINDS.tag.logics.map((option) => [option, t.tagLogics[option]] as const)
      : KINDS[kind].logics.map((option) => [option, t.logics[option]] as const);
  // A single possible logic is shown as plain text, as there is nothing to choose.
  if (options.length === 1) return <span>{options[0][1]}</span>;
  return (
    <Select label={t.logic} value={logic} options={options} onChange={(logic) => onChange({ ...condition, logic })} />
  );
}

function Values({ condition, onChange }: ChosenProps) {
  const workspace = useWorkspace();
  const { kind, values } = condition;
  // A deleted list or an unused tag stays on offer after it is switched off, so that its toggle keeps the focus.
  const [initialValues] = useState(values);
  const setValues = (values: string[]) => onChange({ ...condition, values });
  if (kind === 'keywords') {
    return (
      <input
        class="field"
        aria-label={texts().keywords}
        placeholder={texts().keywordsPlaceholder}
        autocomplete="off"
        value={values[0] ?? ''}
        onInput={({ currentTarget }) => setValues([currentTarget.value])}
      />
    );
  }
  // The number field appears only while a "next N days" value is among the chosen dates. A new
  // count replaces that value in place and leaves the others alone. This relies on `nextDaysValue`
  // giving back the exact string the count was read from: otherwise `indexOf` would return -1, and
  // `with` would overwrite the last value.
  const dayCount = kind === 'date' ? dayCountIn(values) : undefined;
  return (
    <div class="toggles">
      <Toggles
        choices={choicesFor(workspace, kind, [...new Set([...values, ...initialValues])])}
        chosen={values}
        onChange={setValues}
      />
      {dayCount !== undefined && (
        <DayCountInput
          count={dayCount}
          onChange={(count) => setValues(values.with(values.indexOf(nextDaysValue(dayCount)), nextDaysValue(count)))}
        />
      )}
    </div>
  );
}

function Toggles({
  choices,
  chosen,
  onChange,
}: {
  choices: Choice[];
  chosen: string[];
  onChange: (chosen: string[]) => void;
}) {
  // Switching on appends and switching off filters out, so `chosen` is in the order of clicking:
  // with a and b chosen, switching a off and on again gives b, a.
  return choices.map(([value, text], index) => {
    const isChosen = chosen.includes(value);
    return (
      <button
        // Not keyed by value, which for "next N days" changes while the toggle has the focus.
        key={index}
        type="button"
        class="toggle"
        aria-pressed={isChosen}
        onClick={() => onChange(isChosen ? chosen.filter((other) => other !== value) : [...chosen, value])}
      >
        {text}
      </button>
    );
  });
}

function DayCountInput({ count, onChange }: { count: number; onChange: (count: number) => void }) {
  /** What the user is typing, which needn't be a valid count yet. */
  const [text, setText] = useState<string>();
  return (
    <input
      type="number"
      class="field"
      lang={locale.formats}
      aria-label={texts().dayCount}
      title={texts().dayCount}
      required
      min={1}
      max={MAX_DAY_COUNT}
      value={text ?? count}
      onInput={({ currentTarget }) => {
        // The text is kept even when invalid, so that the field can be emptied or pass through 0
        // while typing. The condition changes only for a whole number from 1 to 999. Leaving the
        // field drops the text and shows the last valid count again.
        setText(currentTarget.value);
        if (currentTarget.validity.valid) onChange(currentTarget.valueAsNumber);
      }}
      onBlur={() => setText(undefined)}
    />
  );
}
