import { useRef } from 'preact/hooks';
import type { Task } from '../../../shell/messages.ts';
import { DateInput, TimeInput } from '../components/DateInput.tsx';
import { IconButton } from '../components/IconButton.tsx';
import { currentZone, onDay, taskDate } from '../dates/days.ts';
import { formatTime, formatZoneName } from '../dates/format.ts';
import { reminderTime } from '../reminders/schedule.ts';
import { useWorkspace } from '../state/hooks.ts';
import { moveTask, setReminder } from './actions.ts';
import { Property } from './Property.tsx';
import { texts } from './texts.ts';

/** The date, the time and the reminder. Date and time are those of the task's own zone. */
export function DateFields({ task }: { task: Task }) {
  const { id, date, reminder } = task;
  const workspace = useWorkspace();
  const t = texts();
  const minutes = date?.minutes ?? null;
  // An all-day date has no zone of its own, so its first time of day is in the current one.
  const zone = date && minutes !== null ? date.timeZone : currentZone();
  // Typing and the picker's arrow keys save every date that they pass. Until something else changes the task, each is
  // applied to the task as it was before, so that a detour or an emptied field doesn't cost its rule, time or reminder.
  const lastMove = useRef<{ original: Task; result?: Task }>(null);
  const setDay = (day: number | null) => {
    const original = lastMove.current?.result === task ? lastMove.current.original : task;
    const moved = day === null ? null : original.date ? onDay(original.date, day) : taskDate(day);
    void moveTask(workspace, id, moved, original);
    lastMove.current = { original, result: workspace.tasks.get(id) };
  };
  const setTime = (time: number | null) =>
    moveTask(workspace, id, taskDate(date?.day ?? workspace.today.value, time, zone));
  return (
    <>
      <Property icon="calendar" label={t.date}>
        {(fieldId) => (
          <>
            <DateInput id={fieldId} value={date?.day ?? null} onChange={setDay} />
            {date && <IconButton icon="close" label={t.clearDate} onClick={() => moveTask(workspace, id, null)} />}
          </>
        )}
      </Property>
      <Property icon="clock" label={t.time}>
        {(fieldId) => (
          <>
            <TimeInput id={fieldId} value={minutes} onChange={setTime} />
            {minutes !== null && <IconButton icon="close" label={t.clearTime} onClick={() => setTime(null)} />}
            {date && zone !== currentZone() && <p class="property-hint">{formatZoneName(date)}</p>}
          </>
        )}
      </Property>
      <Property icon="bell" label={t.reminder}>
        {(fieldId) => (
          <>
            <input
              id={fieldId}
              type="checkbox"
              role="switch"
              class="switch"
              checked={reminder !== 'off'}
              aria-checked={reminder !== 'off'}
              onChange={({ currentTarget }) => setReminder(workspace, id, currentTarget.checked)}
            />
            {date && reminder !== 'off' && <span class="soft-text">{t.remindAt(formatTime(reminderTime(date)))}</span>}
          </>
        )}
      </Property>
    </>
  );
}
