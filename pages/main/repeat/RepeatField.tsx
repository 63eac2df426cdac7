/*
 * Shows a task's repeat as a select of ready-made rules plus an entry for the full editor, and
 * describes the current rule and its next date. The task's rule, starting point and date form a
 * schedule, and a key made from it finds the matching option. Choosing an option and saving the
 * dialog both pass a whole schedule to `setSchedule`, and the changed task then selects the
 * option. The options are kept between renders for as long as one of them matches the task.
 */
import { useMemo, useRef, useState } from 'preact/hooks';
import type { Task, TaskDate } from '../../../shell/messages.ts';
import { IconButton } from '../components/IconButton.tsx';
import { localDay, taskDate } from '../dates/days.ts';
import { formatTaskDate } from '../dates/format.ts';
import { useCell, useWorkspace } from '../state/hooks.ts';
import { Property } from '../tasks/Property.tsx';
import { setSchedule } from './actions.ts';
import { planRepeat, type Schedule, upcomingDates } from './plan.ts';
import { PRESETS, presetOf, presetOn } from './presets.ts';
import { fromRule, repeatOn, usesOfficialDays } from './Repeat.ts';
import { RepeatDialog } from './RepeatDialog.tsx';
import { REPEAT_FROM } from './repeatFrom.ts';
import { describeRepeat } from './sentence.ts';
import { texts } from './texts.ts';

/**
 * Carries everything that choosing the option saves. The date is part of it, because a preset can
 * move the task to the first day that fits its rule.
 */
interface Choice {
  /**
   * 'never', the preset or 'own'. It must differ from `CUSTOM`, which the select recognizes by
   * finding no choice for it.
   */
  key: string;
  text: string;
  schedule: Schedule;
}

const CUSTOM = 'custom';

/**
 * Schedules count as equal if these strings are. A new time or time zone therefore gives another
 * key, even if the rule and the day stay the same.
 */
const keyOf = ({ repeatRule, repeatFrom, date }: Schedule) =>
  [repeatRule, repeatFrom, date.day, date.minutes, date.timeZone].join();
/**
 * Null means either no rule or one that `fromRule` can't turn into a repeat. Callers that must
 * tell these apart check `repeatRule`, as `sentenceOf` does.
 */
const repeatOf = ({ repeatRule, repeatFrom, date }: Schedule) =>
  repeatRule === null ? null : fromRule(repeatRule, repeatFrom, date.day);

function sentenceOf(schedule: Schedule): string {
  const repeat = repeatOf(schedule);
  if (repeat) return describeRepeat(repeat);
  return schedule.repeatRule === null ? texts().never : texts().unknownRule;
}

/** The options for a task with this schedule. One of them is the schedule itself. */
function choicesFor(schedule: Schedule): Choice[] {
  const t = texts();
  const repeat = repeatOf(schedule);
  const ownPreset = repeat && presetOf(repeat);
  // "Never" comes first because the field falls back to the first option if none matches the task.
  const choices: Choice[] = [
    {
      key: 'never',
      text: t.never,
      schedule: { ...schedule, repeatRule: null, repeatFrom: REPEAT_FROM.dueDateSkippingMissed },
    },
  ];
  for (const preset of PRESETS) {
    // The preset that the task already follows keeps its schedule untouched. Planning it again
    // could change the date or the rule's text, and then no option would have the task's key. The
    // other presets are planned from the task's date.
    const plan = preset === ownPreset ? { schedule } : planRepeat(presetOn(preset, schedule.date.day), schedule.date);
    // A string is a problem, such as no date that fits, and such a preset isn't offered.
    if (typeof plan !== 'string') choices.push({ key: preset, text: t.presets[preset], schedule: plan.schedule });
  }
  // A rule outside the presets gets its own option, even if it can't be read, so that the select
  // can show it as the current one.
  if (schedule.repeatRule !== null && !ownPreset) choices.push({ key: 'own', text: sentenceOf(schedule), schedule });
  return choices;
}

export function RepeatField({ task }: { task: Task }) {
  const workspace = useWorkspace();
  const today = useCell(workspace.today);
  const [isEditing, setIsEditing] = useState(false);
  const t = texts();
  // A task without a date is treated as due today, and choosing an option saves that option's date
  // with the rule.
  const schedule = { repeatRule: task.repeatRule, repeatFrom: task.repeatFrom, date: task.date ?? taskDate(today) };
  const key = keyOf(schedule);

  // Arrow keys save every option that they pass. The options therefore stay as they were until something else changes
  // the schedule, so that going back restores the rule and the date.
  const kept = useRef<Choice[]>([]);
  const isCurrent = (choice: Choice) => keyOf(choice.schedule) === key;
  // If a preset moves the task from the 15th to the 17th, the new key matches that preset and the
  // list stays. "Never" in it still holds the 15th, so going back restores that day. A date set
  // elsewhere matches no option and rebuilds the list.
  if (!kept.current.some(isCurrent)) kept.current = choicesFor(schedule);
  const choices = kept.current;

  // `schedule` is a new object on each render, so its key stands for it in the dependencies.
  // `today` is there because an overdue task is simulated as completed now. The two dates are the
  // task's own and the next one.
  const { repeat, sentence, upcoming } = useMemo(
    () => ({ repeat: repeatOf(schedule), sentence: sentenceOf(schedule), upcoming: upcomingDates(schedule, 2) }),
    [key, today],
  );
  // A completed task has no coming completion to describe. For an open one, null in `upcoming`
  // means that a simulated completion failed, while a missing second date means that the series
  // ends.
  const isOpenRepeat = task.repeatRule !== null && task.completedTime === null;
  return (
    <Property icon="repeat" label={t.repeat}>
      {(id) => (
        <>
          <RepeatSelect
            id={id}
            choices={choices}
            value={(choices.find(isCurrent) ?? choices[0]).key}
            sentence={sentence}
            onChoose={(choice) => setSchedule(workspace, task.id, choice.schedule)}
            onCustom={() => setIsEditing(true)}
          />
          {task.repeatRule !== null && <IconButton icon="edit" label={t.editRule} onClick={() => setIsEditing(true)} />}
          {isOpenRepeat && !upcoming && <p class="property-hint error-text">{t.noNextDate}</p>}
          {isOpenRepeat && upcoming && <p class="property-hint">{describeNext(schedule, upcoming[1], today)}</p>}
          {repeat && usesOfficialDays(repeat) && <p class="property-hint">{t.officialDays}</p>}
          {isEditing && (
            <RepeatDialog
              initial={repeat ?? repeatOn(schedule.date.day)}
              date={task.date}
              onSave={(planned) => setSchedule(workspace, task.id, planned)}
              onClose={() => setIsEditing(false)}
            />
          )}
        </>
      )}
    </Property>
  );
}

function describeNext({ repeatFrom, date }: Schedule, next: TaskDate | undefined, today: number): string {
  const t = texts();
  if (!next) return t.lastTime;
  const text = t.next(formatTaskDate(next, today));
  if (repeatFrom !== REPEAT_FROM.completion) return text;
  // `upcomingDates` assumes completion on the task's date or now, whichever is later. The text
  // names the same assumption: a task due tomorrow is completed on its day, an overdue one today.
  return localDay(date) > today ? t.ifCompletedOnItsDay(text) : t.ifCompletedToday(text);
}

interface SelectProps {
  id: string;
  choices: Choice[];
  value: string;
  sentence: string;
  onChoose: (choice: Choice) => void;
  onCustom: () => void;
}

/** The options have short names. The closed select shows the whole sentence instead, on as many lines as it needs. */
function RepeatSelect({ id, choices, value, sentence, onChoose, onCustom }: SelectProps) {
  const t = texts();
  // Picking "Custom" from the open list starts the editor. Reaching it with a key waits for Enter.
  const [isOnCustom, setIsOnCustom] = useState(false);
  // A ref and not state, because the change handler must read it at once and nothing on screen
  // depends on it.
  const isKeyDown = useRef(false);

  const onChange = ({ currentTarget: select }: { currentTarget: HTMLSelectElement }) => {
    // Only the custom entry finds no choice here.
    const choice = choices.find(({ key }) => key === select.value);
    setIsOnCustom(!choice && isKeyDown.current);
    if (choice) onChoose(choice);
    else if (!isKeyDown.current) onCustom();
  };
  const onKeyDown = (event: KeyboardEvent) => {
    if (isOnCustom && (event.key === 'Enter' || event.key === ' ')) {
      // Keeps the browser from also handling the key, which could open the list behind the editor.
      event.preventDefault();
      // Puts the select back on the current rule, so that closing the editor without saving
      // doesn't leave it on the custom entry.
      setIsOnCustom(false);
      onCustom();
    }
    // A timer clears the flag, because a key that opens the list sends no keyup. The key's change event comes first.
    isKeyDown.current = true;
    setTimeout(() => (isKeyDown.current = false));
  };

  // While the custom entry waits for Enter, the select shows it although the task's rule hasn't
  // changed. A press of the pointer or the loss of focus ends that state. The span is hidden from
  // screen readers as content but still describes the select through its id.
  return (
    <div class="repeat-select">
      <select
        id={id}
        class="field"
        value={isOnCustom ? CUSTOM : value}
        aria-describedby={`${id}-sentence`}
        onChange={onChange}
        onKeyDown={onKeyDown}
        onPointerDown={() => setIsOnCustom(false)}
        onBlur={() => setIsOnCustom(false)}
      >
        {[...choices, { key: CUSTOM, text: t.custom }].map(({ key, text }) => (
          <option key={key} value={key}>
            {text}
          </option>
        ))}
      </select>
      <span id={`${id}-sentence`} aria-hidden="true">
        {isOnCustom ? t.custom : sentence}
        {isOnCustom && <small>{t.pressEnter}</small>}
      </span>
    </div>
  );
}
