// The parts of the repeat editor that choose the days.
import { useLayoutEffect, useState } from 'preact/hooks';
import { DateInput } from '../components/DateInput.tsx';
import { IconButton } from '../components/IconButton.tsx';
import { onEnter } from '../components/keys.ts';
import { Select } from '../components/Select.tsx';
import { formatDay } from '../dates/format.ts';
import { type FieldProps, optionsOf, Row, Toggles } from './controls.tsx';
import { dayName, isLunisolar, monthName, weekdayName } from './names.ts';
import {
  ADAR,
  dayKindsOf,
  daysOfMonthOf,
  GREGORIAN,
  hasMonthDays,
  LAST,
  monthsOf,
  type Repeat,
  toRule,
  usesOfficialDays,
  weekdaysInOrder,
} from './Repeat.ts';
import { repeatsInLeapMonth } from './series.ts';
import { texts } from './texts.ts';

/**
 * The buttons follow the user's week, but the stored numbers count from Sunday as 0. In a week
 * that starts on Monday, choosing Monday and Sunday therefore stores 0 and 1. Sorting without a
 * comparator compares strings, which is right only because these are single digits.
 */
export function Weekdays({ repeat, onChange }: FieldProps) {
  const t = texts();
  return (
    <Row label={t.on}>
      {() => (
        <Toggles
          label={t.weekday}
          class="repeat-weekdays"
          options={weekdaysInOrder().map((value) => ({ value, text: weekdayName(value, 'short') }))}
          values={repeat.weekdays}
          onChange={(weekdays) => onChange({ weekdays: weekdays.toSorted() })}
        />
      )}
    </Row>
  );
}

/** The day of a monthly or yearly rule. */
export function DayOfMonth({ repeat, onChange }: FieldProps) {
  const { kind, calendar, dayKind } = repeat;
  const t = texts();
  // With a single kind there is nothing to choose, so its selector is left out; this is the case
  // for every calendar but the Gregorian. Rules on the first or last working day show no further
  // day field, because the kind alone determines the day.
  const dayKinds = dayKindsOf(repeat);
  return (
    <Row label={t.on} hints={dayHints(repeat)}>
      {(id) => (
        <>
          {dayKinds.length > 1 && (
            <div class="repeat-line">
              <Select
                id={id}
                value={dayKind}
                options={optionsOf(t.dayKinds, dayKinds)}
                onChange={(dayKind) => onChange({ dayKind })}
              />
            </div>
          )}
          {kind === 'year' && (
            <Select
              label={t.month}
              value={repeat.month}
              options={monthsOf(calendar).map((month) => [month, monthName(calendar, month)])}
              onChange={(month) => onChange({ month })}
            />
          )}
          {dayKind === 'date' && <DayNumbers repeat={repeat} onChange={onChange} />}
          {dayKind === 'weekday' && <NthWeekday repeat={repeat} onChange={onChange} />}
        </>
      )}
    </Row>
  );
}

/** Hints on short months, leap months and the source of the working days. */
function dayHints(repeat: Repeat): (string | false)[] {
  // Entries that don't apply are `false`. The order of the checks matters, since each return
  // narrows the cases that the following lines have to consider.
  const { kind, calendar, month, monthDay } = repeat;
  const t = texts();
  // With no skip chosen, only the first and last working day depend on official days, so "the
  // second Sunday" gets no hint.
  if (repeat.dayKind !== 'date') return [repeat.skip === 'none' && usesOfficialDays(repeat) && t.officialDays];
  // Choosing 15 and 31 gives the hint because of the 31. `LAST` is -1 and never causes it, as each
  // month has a last day.
  if (hasMonthDays(repeat)) return [repeat.monthDays.some((day) => day > 28) && t.shortMonths];
  // Of the days offered for a yearly Gregorian rule, 29 February is the only one that some years
  // lack.
  if (calendar === GREGORIAN) return [month === 2 && monthDay === 29 && t.shortMonths];
  // In the Persian calendar only the last month, Esfand, can be shorter than 30 days, so day 30
  // gets a more exact hint than day 31.
  if (kind === 'month' && calendar === 'PERSIAN' && monthDay === 30) return [t.shortEsfand];
  // Months of the Indian calendar have 30 or 31 days, so only day 31 can be missing there. Lunar
  // months have 29 or 30, which makes day 30 the doubtful one.
  return [
    monthDay > (calendar === 'SHAKA' ? 30 : 29) && t.shortMonths,
    kind === 'year' && isLunisolar(calendar) && repeatsInLeapMonth(toRule(repeat)) && t.leapMonths,
    kind === 'year' && calendar === 'HEBCAL' && month === ADAR && t.bothAdars,
  ];
}

function DayNumbers({ repeat, onChange }: FieldProps) {
  const t = texts();
  const days = daysOfMonthOf(repeat);
  // A monthly Gregorian rule can have several days and edits `monthDays`; all other rules have one
  // and edit `monthDay`. The two fields are separate, so changing one leaves the other as it was.
  return hasMonthDays(repeat) ? (
    <Toggles
      label={t.day}
      class="repeat-month-days"
      options={days.map((value) => (value === LAST ? { value, text: t.lastDayShort } : { value, text: String(value) }))}
      values={repeat.monthDays}
      onChange={(monthDays) => onChange({ monthDays })}
    />
  ) : (
    <Select
      label={t.day}
      value={repeat.monthDay}
      options={days.map((day) => [day, day === LAST ? t.lastDay : dayName(repeat.calendar, day)])}
      onChange={(monthDay) => onChange({ monthDay })}
    />
  );
}

/**
 * The ordinals stop at 4 and continue with `LAST`, because not every month has a fifth Sunday but
 * each has a last one.
 */
function NthWeekday({ repeat, onChange }: FieldProps) {
  const t = texts();
  return (
    <>
      <Select
        label={t.weekOfMonth}
        value={repeat.ordinal}
        options={[1, 2, 3, 4, LAST].map((ordinal) => [ordinal, t.ordinals[ordinal]])}
        onChange={(ordinal) => onChange({ ordinal })}
      />
      <Select
        label={t.weekday}
        value={repeat.weekday}
        options={weekdaysInOrder().map((weekday) => [weekday, weekdayName(weekday)])}
        onChange={(weekday) => onChange({ weekday })}
      />
    </>
  );
}

/**
 * The date in the input already counts, so that saving without "Add" doesn't lose it. "Add" only frees the input for
 * the next one.
 */
export function ChosenDates({ repeat: { dates }, onChange }: FieldProps) {
  // The date now in the input, or null if the input is empty. `isNew` tells whether typing it
  // added it to `dates`, and so whether further typing may take it out again.
  const [typed, setTyped] = useState<{ day: number; isNew: boolean } | null>(null);
  const t = texts();
  // A date input has no selection API. Blurring and refocusing it moves the caret back to the first segment.
  useLayoutEffect(() => {
    // After Enter the input still has the focus and is reset. After a click on "Add" the focus may
    // be on the button, and then it is left there.
    const input = document.activeElement;
    if (typed !== null || !(input instanceof HTMLInputElement) || input.type !== 'date') return;
    input.blur();
    input.focus();
  }, [typed]);
  const type = (day: number | null) => {
    // Withdraws the previous typed date before adding the next. With dates 10 and 20, typing 15
    // gives 10, 15, 20. Changing it to 20 removes the 15 and adds nothing, and changing that to 25
    // keeps the 20, which was there before.
    const others = dates.filter((date) => !(typed?.isNew && date === typed.day));
    const isNew = day !== null && !others.includes(day);
    setTyped(day === null ? null : { day, isNew });
    // The comparator is needed because the default order is that of strings, which puts 10000
    // before 9999.
    onChange({ dates: isNew ? [...others, day].sort((a, b) => a - b) : others });
  };
  const remove = (day: number) => {
    // Empties the input if it shows the removed date. Otherwise it would go on showing a date that
    // no longer counts.
    if (day === typed?.day) setTyped(null);
    onChange({ dates: dates.filter((date) => date !== day) });
  };
  return (
    <Row label={t.dates}>
      {(id) => (
        <>
          <DateInput id={id} value={typed?.day ?? null} onChange={type} onKeyDown={onEnter(() => setTyped(null))} />
          <button type="button" class="button" onClick={() => setTyped(null)}>
            {t.addDate}
          </button>
          <ul class="repeat-dates" aria-label={t.kinds.dates} tabIndex={-1}>
            {dates.map((day) => {
              // The formatted date is also part of the button's label, so that the remove buttons
              // can be told apart without seeing them.
              const text = formatDay(day, { dateStyle: 'medium' });
              return (
                <li key={day} class="tag">
                  {text}
                  <IconButton icon="close" label={t.removeDate(text)} onClick={() => remove(day)} />
                </li>
              );
            })}
          </ul>
        </>
      )}
    </Row>
  );
}
