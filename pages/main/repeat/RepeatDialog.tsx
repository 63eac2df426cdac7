/*
 * Edits a task's repeat rule in a form and shows live what saving it would do. One state object
 * holds the draft; each render normalizes it, plans it with `planRepeat` and hands the normalized
 * repeat to the field groups, which send back partial changes. The plan is either a schedule with
 * a preview or the name of a problem, and that one value decides whether the dialog can be
 * submitted, what is saved and what the summary below the form says. The task stays as it is until
 * the form is submitted.
 */
import { useState } from 'preact/hooks';
import type { TaskDate } from '../../../shell/messages.ts';
import { DateInput } from '../components/DateInput.tsx';
import { Dialog } from '../components/Dialog.tsx';
import { Select } from '../components/Select.tsx';
import { taskDate } from '../dates/days.ts';
import { formatDay } from '../dates/format.ts';
import { useCell, useWorkspace } from '../state/hooks.ts';
import { type FieldProps, NumberInput, optionsOf, Row } from './controls.tsx';
import { ChosenDates, DayOfMonth, Weekdays } from './DayFields.tsx';
import { isLunisolar } from './names.ts';
import { MAX_COUNT, MAX_INTERVAL, type Plan, PREVIEW_LENGTH, planRepeat, type Schedule } from './plan.ts';
import {
  hasCalendar,
  hasDays,
  hasUnit,
  inCalendar,
  normalize,
  type Repeat,
  skipsOf,
  startingPointsOf,
  usesOfficialDays,
} from './Repeat.ts';
import { REPEAT_FROM } from './repeatFrom.ts';
import { describeRepeat } from './sentence.ts';
import { texts } from './texts.ts';

interface Props {
  /**
   * Only seeds the draft. A later change of this prop doesn't reset a form that is already open.
   */
  initial: Repeat;
  /** The task's date. Without one, the rule starts today. */
  date: TaskDate | null;
  /**
   * Gets the planned schedule, whose date differs from `date` if the rule starts on another day.
   */
  onSave: (schedule: Schedule) => Promise<void>;
  onClose: () => void;
}

export function RepeatDialog({ initial, date, onSave, onClose }: Props) {
  const today = useCell(useWorkspace().today);
  // Holds the raw input, even values that can't be saved, such as NaN from an emptied number
  // field. Changes are merged into this draft and not into the normalized repeat, so what
  // `normalize` alters for one kind is still here when the user switches back.
  const [draft, setDraft] = useState(initial);
  const t = texts();
  // The plan needs a day to start from, so today stands in for a missing date. `date` itself stays
  // null for the summary, which then has no move to report.
  const start = date ?? taskDate(today);
  const repeat = normalize(draft);
  // A string is a key of `t.problems`, an object is a plan. An interval that is still 0 after
  // normalizing gives 'interval', so saving is disabled and that problem's text replaces the
  // summary. The submit handler repeats the type check because `plan.schedule` exists only on the
  // object.
  const plan = planRepeat(repeat, start);
  // Month and day depend on the calendar, so changing it converts them from the task's date again.
  const onChange = (changes: Partial<Repeat>) =>
    setDraft({ ...draft, ...changes, ...(changes.calendar && inCalendar(changes.calendar, start.day)) });
  const fields = { repeat, onChange };
  return (
    <Dialog
      class="repeat-dialog"
      title={t.editorTitle}
      submitLabel={t.save}
      canSubmit={typeof plan !== 'string'}
      onSubmit={async () => typeof plan !== 'string' && onSave(plan.schedule)}
      onClose={onClose}
    >
      <div class="repeat-form">
        <FrequencyFields {...fields} />
        {hasDays(repeat) && (repeat.kind === 'week' ? <Weekdays {...fields} /> : <DayOfMonth {...fields} />)}
        {repeat.kind === 'dates' && <ChosenDates {...fields} />}
        <SkipField {...fields} />
        {repeat.kind !== 'dates' && <StartAndEndFields {...fields} />}
      </div>
      <div class="repeat-summary" role="status">
        {typeof plan === 'string' ? (
          <p class="error-text">{t.problems[plan]}</p>
        ) : (
          <Summary repeat={repeat} plan={plan} date={date} />
        )}
      </div>
    </Dialog>
  );
}

/**
 * Choosing a kind sends only `kind`. The interval and the calendar appear when the new kind has
 * them, with the values that the draft kept. Conditions that fail put `false` in the hints, which
 * `Row` filters out.
 */
function FrequencyFields({ repeat, onChange }: FieldProps) {
  const t = texts();
  // A rule with a chosen day has this hint below that day.
  const needsLeapMonthHint = repeat.kind === 'year' && isLunisolar(repeat.calendar) && !hasDays(repeat);
  return (
    <>
      <Row label={t.frequency} hints={[repeat.kind === 'curve' && t.curveDays]}>
        {(id) => (
          <>
            <Select id={id} value={repeat.kind} options={optionsOf(t.kinds)} onChange={(kind) => onChange({ kind })} />
            {hasUnit(repeat) && (
              <>
                <span>{t.every}</span>
                <NumberInput
                  label={t.interval}
                  value={repeat.interval}
                  max={MAX_INTERVAL}
                  onChange={(interval) => onChange({ interval })}
                />
                <span class="repeat-unit">{t.unit(repeat.kind, repeat.interval)}</span>
              </>
            )}
          </>
        )}
      </Row>
      {hasCalendar(repeat) && (
        <Row label={t.calendar} hints={[needsLeapMonthHint && t.leapMonths]}>
          {(id) => (
            <Select
              id={id}
              value={repeat.calendar}
              options={optionsOf(t.calendars)}
              onChange={(calendar) => onChange({ calendar })}
            />
          )}
        </Row>
      )}
    </>
  );
}

function SkipField({ repeat, onChange }: FieldProps) {
  const t = texts();
  const skips = skipsOf(repeat);
  // With a single way to skip there is nothing to choose, so the whole row goes.
  if (skips.length === 1) return null;
  return (
    <Row label={t.skip} hints={[usesOfficialDays(repeat) && t.officialDays]}>
      {(id) => (
        <Select
          id={id}
          value={repeat.skip}
          options={optionsOf(t.skips, skips)}
          onChange={(skip) => onChange({ skip })}
        />
      )}
    </Row>
  );
}

function StartAndEndFields({ repeat, onChange }: FieldProps) {
  const t = texts();
  const points = startingPointsOf(repeat);
  // If plain `dueDate` isn't offered, `dueDateSkippingMissed` needs no name that tells the two
  // apart and is called `t.dueDate`. The spread makes a copy, so the shared table of texts stays
  // unchanged.
  const names = points.includes(REPEAT_FROM.dueDate)
    ? t.startingPoints
    : { ...t.startingPoints, [REPEAT_FROM.dueDateSkippingMissed]: t.dueDate };
  // The date and the count each show only for their own kind of end. Choosing another end sends
  // just `end`, so the draft keeps what was entered before.
  return (
    <>
      <Row label={t.from}>
        {(id) => (
          <Select
            id={id}
            value={repeat.from}
            options={points.map((from) => [from, names[from]])}
            onChange={(from) => onChange({ from })}
          />
        )}
      </Row>
      <Row label={t.ends}>
        {(id) => (
          <>
            <Select id={id} value={repeat.end} options={optionsOf(t.endKinds)} onChange={(end) => onChange({ end })} />
            {repeat.end === 'until' && (
              <DateInput label={t.until} value={repeat.until} onChange={(until) => onChange({ until })} />
            )}
            {repeat.end === 'count' && (
              <NumberInput
                label={t.count}
                value={repeat.count}
                max={MAX_COUNT}
                onChange={(count) => onChange({ count })}
              />
            )}
          </>
        )}
      </Row>
    </>
  );
}

/**
 * The preview begins with the schedule's own date and has at most `PREVIEW_LENGTH` entries. A
 * shorter one means that the series ends: two dates are fewer than three, so the hint about the
 * end follows them. Dates counted from completion hold only if each task is done on time, which
 * matters from the second date on. The last hint tells that saving moves the task, and compares
 * days only, not times.
 */
function Summary({ repeat, plan: { schedule, preview }, date }: { repeat: Repeat; plan: Plan; date: TaskDate | null }) {
  const t = texts();
  const format = ({ day }: TaskDate) => formatDay(day, { dateStyle: 'medium' });
  return (
    <>
      <p class="repeat-sentence">{describeRepeat(repeat)}</p>
      <ol aria-label={t.upcoming}>
        {preview.map((next) => (
          <li key={next.day}>
            <span>{formatDay(next.day, { weekday: 'long' })}</span> <time>{format(next)}</time>
          </li>
        ))}
      </ol>
      {preview.length < PREVIEW_LENGTH && <p class="repeat-hint">{t.thenEnds}</p>}
      {preview.length > 1 && repeat.from === REPEAT_FROM.completion && <p class="repeat-hint">{t.ifOnTime}</p>}
      {date && date.day !== schedule.date.day && (
        <p class="repeat-hint">{t.moves(format(date), format(schedule.date))}</p>
      )}
    </>
  );
}
