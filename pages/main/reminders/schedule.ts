import type { Task, TaskChanges, TaskDate } from '../../../shell/messages.ts';
import { calendarAt, localDay, now, today } from '../dates/days.ts';

const ALL_DAY_REMINDER_MINUTES = 9 * 60;

/** When the reminder of a date is due: at its time, or at 09:00 for an all-day date. */
export const reminderTime = (date: TaskDate): number =>
  date.minutes === null ? calendarAt(date.day, ALL_DAY_REMINDER_MINUTES).getTimeInMillis() : date.instant;

/**
 * Returns the state of a task's reminder after an edit. The edit arms it if it switches the reminder on, changes its time
 * or reopens the task. If that time has already passed, the reminder becomes "fired" instead: a user who has just chosen
 * a past time needs no notification.
 *
 * `isRepeat` means that the new date comes from completing a repeating task. The user hasn't chosen that date, so the
 * reminder is armed even if its time was earlier today, and then comes at once.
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
