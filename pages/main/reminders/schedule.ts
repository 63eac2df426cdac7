import type { Task, TaskChanges, TaskDate } from '../../../shell/messages.ts';
import { calendarAt, localDay, now, today } from '../dates/days.ts';

const ALL_DAY_REMINDER_MINUTES = 9 * 60;

/** When the reminder of a date is due: at its time, or at 09:00 for an all-day date. */
export const reminderTime = (date: TaskDate): number =>
  date.minutes === null ? calendarAt(date.day, ALL_DAY_REMINDER_MINUTES).getTimeInMillis() : date.instant;

/**
 * The state of a task's reminder after an edit. Switching it on, a new time and reopening the task arm it, unless its
 * time has passed: the user has just chosen that time. Set `isRepeat` if the new date comes from completing a repeating
 * task. The user didn't choose that one, so it is armed for any time of today or later.
 */
export function reminderAfter(before: Task, changes: TaskChanges, isRepeat = false): Task['reminder'] {
  const { date, reminder, completedTime } = { ...before, ...changes };
  if (reminder === 'off' || !date) return 'off';
  const time = reminderTime(date);
  const hasSameTime = before.reminder !== 'off' && before.date !== null && reminderTime(before.date) === time;
  const isReopened = before.completedTime !== null && completedTime === null;
  if (hasSameTime && !isReopened) return before.reminder;
  return (isRepeat ? localDay(date) >= today() : time > now()) ? 'armed' : 'fired';
}
