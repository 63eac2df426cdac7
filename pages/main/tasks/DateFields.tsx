import { useRef, useState } from 'preact/hooks';
import type { Task, TaskDate } from '../../../shell/messages.ts';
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

/** The date, the time and the reminder. Date and time are those of the task's own zone. */
export function DateFields({ task }: { task: Task }) {
  const { id, date, reminder } = task;
  const workspace = useWorkspace();
  const t = texts();
  const minutes = date?.minutes ?? null;
  const remindAt = date && reminder !== 'off' ? reminderTime(date) : null;
  const hasPassed = useSelection(workspace.clockTicks, () => remindAt !== null && remindAt <= now());
  const [isAskingToUnschedule, setIsAskingToUnschedule] = useState(false);
  const [moveByDate, moveByTime] = [useStepwiseMove(task), useStepwiseMove(task)];
  const setDay = (day: number | null) => {
    // A repeating task keeps its date while the field is empty, until the user has confirmed that the rule may go.
    if (day === null && task.repeatRule) return;
    moveByDate((original) => (day === null ? null : original ? onDay(original, day) : taskDate(day)));
  };
  // An all-day date belongs to the current zone, so its first time of day does too.
  const setTime = (time: number | null) =>
    moveByTime((original) => taskDate(date?.day ?? workspace.today.value, time, original?.timeZone));
  const unschedule = () => moveTask(workspace, id, null);
  const askToUnschedule = () => setIsAskingToUnschedule(true);
  return (
    <>
      <Property icon="calendar" label={t.date}>
        {(fieldId) => (
          <>
            <DateInput id={fieldId} value={date?.day ?? null} onChange={setDay} onLeftEmpty={askToUnschedule} />
            {date && (
              <IconButton icon="close" label={t.clearDate} onClick={task.repeatRule ? askToUnschedule : unschedule} />
            )}
          </>
        )}
      </Property>
      <Property icon="clock" label={t.time}>
        {(fieldId) => (
          <>
            <TimeInput id={fieldId} value={minutes} onChange={setTime} />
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
      {isAskingToUnschedule && (
        <Dialog
          title={t.unscheduleQuestion(titleOf(task))}
          submitLabel={t.clearDate}
          isDestructive
          onSubmit={unschedule}
          onClose={() => setIsAskingToUnschedule(false)}
        >
          <p class="soft-text">{t.unscheduleWarning}</p>
        </Dialog>
      )}
    </>
  );
}

/**
 * Returns the function with which one input field moves the task. Typing and the picker's arrow keys save every value
 * that they pass. Until something else changes the task, each is applied to the task as it was before the first, so
 * that an intermediate value or an emptied field doesn't lose the rule, time, zone or reminder.
 */
function useStepwiseMove(task: Task) {
  const workspace = useWorkspace();
  const lastMove = useRef<{ original: Task; result?: Task }>(null);
  return (newDate: (original: TaskDate | null) => TaskDate | null) => {
    const original = lastMove.current?.result === task ? lastMove.current.original : task;
    void moveTask(workspace, task.id, newDate(original.date), original);
    lastMove.current = { original, result: workspace.tasks.get(task.id) };
  };
}
