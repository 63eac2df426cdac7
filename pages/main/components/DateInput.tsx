import { useLayoutEffect, useRef } from 'preact/hooks';
import { MS_PER_DAY } from '../dates/days.ts';
import { defineTexts, locale } from '../locale.ts';
import { useWorkspace } from '../state/hooks.ts';

const texts = defineTexts({
  en: {
    date: 'That date is incomplete or doesn’t exist, so it wasn’t changed.',
    time: 'That time is incomplete, so it wasn’t changed.',
  },
  zh: { date: '日期不完整或不存在，未作改动。', time: '时间不完整，未作改动。' },
});

const MS_PER_MINUTE = 60_000;

interface Props {
  /** The accessible name, unless a label element points to `id`. */
  label?: string;
  value: number | null;
  /** Called when the field gets the focus, and when something else changes `value` during the editing. */
  onEditStart?: () => void;
  /** Called for complete values only, and with null when the user has emptied the whole field. */
  onChange: (value: number | null) => void;
  /**
   * If given, emptying the field doesn't call `onChange`, since the user may be about to type another value. This is
   * called instead when the user leaves it empty or picks "Clear", and the field then shows `value` again.
   */
  onLeftEmpty?: () => void;
  id?: string;
  class?: string;
  onKeyDown?: (event: KeyboardEvent) => void;
}

/** A native date input whose value is a day number. The bounds keep a half-typed year such as 0020 from being saved. */
export const DateInput = (props: Props) => (
  <SegmentedInput {...props} type="date" unit={MS_PER_DAY} min="1900-01-01" max="9999-12-31" />
);

/** A native time input whose value is in minutes since midnight. */
export const TimeInput = (props: Props) => <SegmentedInput {...props} type="time" unit={MS_PER_MINUTE} />;

type SegmentedProps = Props & { type: 'date' | 'time'; unit: number; min?: string; max?: string };

/** Uncontrolled, because assigning a value resets the segment that the user is typing in. */
function SegmentedInput(props: SegmentedProps) {
  const { label, value, onEditStart, onChange, onLeftEmpty, unit, class: className = '', ...rest } = props;
  const workspace = useWorkspace();
  const ref = useRef<HTMLInputElement>(null);
  /** Undefined while the user isn't editing. */
  const valueAtStart = useRef<number | null>(undefined);
  const read = ({ valueAsNumber }: HTMLInputElement) => (Number.isNaN(valueAsNumber) ? null : valueAsNumber / unit);
  const startEditing = () => {
    valueAtStart.current = value;
    onEditStart?.();
  };
  /** Returns whether the field showed something else. */
  const showValue = (): boolean => {
    const input = ref.current;
    if (!input || (read(input) === value && input.validity.valid)) return false;
    if (value === null) input.value = '';
    else input.valueAsNumber = value * unit;
    return true;
  };
  // Other renders must leave a half-typed value alone.
  useLayoutEffect(() => {
    if (showValue() && valueAtStart.current !== undefined) startEditing();
  }, [value]);

  // Chromium mirrors the input in right-to-left languages. The attribute tells the stylesheets.
  useLayoutEffect(() => {
    if (ref.current) ref.current.dir = getComputedStyle(ref.current).direction;
  }, []);

  const commit = ({ type, currentTarget: input }: Event & { currentTarget: HTMLInputElement }) => {
    const typed = read(input);
    if (!input.validity.valid || typed === value) return;
    if (typed !== null || !onLeftEmpty) return onChange(typed);
    // Keys that empty the whole field end without an input event, so this is the picker's "Clear".
    if (type !== 'input') return;
    onLeftEmpty();
    showValue();
  };
  const finishEditing = ({ currentTarget: input }: { currentTarget: HTMLInputElement }) => {
    // The user has only switched to another window, perhaps to look up the date.
    if (!document.hasFocus()) return;
    const original = valueAtStart.current;
    valueAtStart.current = undefined;
    if (!input.validity.valid) {
      workspace.message.value = { text: texts()[rest.type] };
      // Typing 04/31 has saved 04/03 on the way, which must not stay.
      if (original !== undefined && original !== value) onChange(original);
    } else if (read(input) === null && value !== null) {
      onLeftEmpty?.();
    }
    showValue();
  };
  return (
    <input
      ref={ref}
      class={`field ${value === null ? 'is-empty' : ''} ${className}`}
      aria-label={label}
      lang={locale.formats}
      onInput={commit}
      // Emptying the last segment fires no input event: the value was already empty after the first.
      onKeyUp={commit}
      onFocus={() => valueAtStart.current === undefined && startEditing()}
      onBlur={finishEditing}
      {...rest}
    />
  );
}
