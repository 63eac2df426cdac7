import { useRef } from 'preact/hooks';
import type { Task, TaskDate } from '../../../shell/messages.ts';
import { openAfterClick } from '../components/clicks.ts';
import { DateInput, TimeInput } from '../components/DateInput.tsx';
import { Dialog } from '../components/Dialog.tsx';
import { IconButton } from '../components/IconButton.tsx';
import { currentZone, now, onDay, taskDate } from '../dates/days.ts';
import { formatTime, formatZoneName } from '../dates/format.ts';
import { reminderTime } from '../reminders/schedule.ts';
import { useSelection, useWorkspace } from '../state/hooks.ts';
import { moveTask, setReminder } from './actions.ts';
import { Property } from './Property.tsx';
import { texts, titleOf } from './texts.ts';

interface Props {
  task: Task;
  /** Asks whether a repeating task may lose its date, and its rule with it. */
  onUnschedule: () => void;
}

/** The date, the time and the reminder. Date and time are those of the task's own zone. */
export function DateFields({ task, onUnschedule }: Props) {
  const { id, date, reminder } = task;
  const workspace = useWorkspace();
  const t = texts();
  const minutes = date?.minutes ?? null;
  const remindAt = date && reminder !== 'off' ? reminderTime(date) : null;
  const hasPassed = useSelection(workspace.clockTicks, () => remindAt !== null && remindAt <= now());
  // Typing and the picker's arrow keys save every value that they pass. Each is applied to the task as it was before,
  // so that an intermediate value or an emptied field doesn't lose the rule, time, zone or reminder.
  const original = useRef(task);
  const onEditStart = () => {
    original.current = task;
  };
  const move = (newDate: TaskDate | null) => moveTask(workspace, id, newDate, original.current);
  const setDay = (day: number | null) => {
    const before = original.current.date;
    void move(day === null ? null : before ? onDay(before, day) : taskDate(day));
  };
  // All-day dates are in the current zone, and so is a time that is added to one. A changed time stays in its zone.
  const setTime = (time: number | null) =>
    move(taskDate(date?.day ?? workspace.today.value, time, original.current.date?.timeZone));
  return (
    <>
      <Property icon="calendar" label={t.date}>
        {(fieldId) => (
          <>
            <DateInput
              id={fieldId}
              value={date?.day ?? null}
              onEditStart={onEditStart}
              onChange={setDay}
              onLeftEmpty={task.repeatRule ? () => openAfterClick(onUnschedule) : undefined}
            />
            {date && (
              <IconButton
                icon="close"
                label={t.clearDate}
                onClick={task.repeatRule ? onUnschedule : () => moveTask(workspace, id, null)}
              />
            )}
          </>
        )}
      </Property>
      <Property icon="clock" label={t.time}>
        {(fieldId) => (
          <>
            <TimeInput id={fieldId} value={minutes} onEditStart={onEditStart} onChange={setTime} />
            {date && minutes !== null && (
              <>
                <IconButton
                  icon="close"
                  label={t.clearTime}
                  onClick={() => moveTask(workspace, id, taskDate(date.day))}
                />
                {date.timeZone !== currentZone() && <p class="property-hint">{formatZoneName(date)}</p>}
              </>
            )}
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
            {remindAt !== null && <span class="soft-text">{t.remindAt(formatTime(remindAt))}</span>}
            {hasPassed && <p class="property-hint">{t.reminderHasPassed}</p>}
          </>
        )}
      </Property>
    </>
  );
}

/** Asks before a repeating task loses its date, since its rule goes too. */
export function UnscheduleDialog({ task, onClose }: { task: Task; onClose: () => void }) {
  const workspace = useWorkspace();
  const t = texts();
  return (
    <Dialog
      title={t.unscheduleQuestion(titleOf(task))}
      submitLabel={t.clearDate}
      isDestructive
      onSubmit={() => moveTask(workspace, task.id, null)}
      onClose={onClose}
    >
      <p class="soft-text">{t.unscheduleWarning}</p>
    </Dialog>
  );
}
